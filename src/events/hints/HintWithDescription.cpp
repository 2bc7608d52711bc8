#include "events/hints/HintWithDescription.h"

#include "ui/layout/AutofitUtil.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(HintWithDescription) {
    type.Base<HintRenderer>()
        PRIVATE_FIELDS(HintWithDescription, descriptionLabel, minHeight);
}
DESCRIBE(HintRendererWithTitle) {
    type.Base<HintWithDescription>()
        PRIVATE_FIELDS(HintRendererWithTitle, titleLabel, titleHolder);
}

void HintWithDescription::DataChanged() {
    HintRenderer::DataChanged();
    const auto& content = Content<DescriptionData>();
    if (descriptionLabel)
        descriptionLabel->Label()->SetText(content.DescriptionText);
    ResizeComponent();
}

void HintWithDescription::ResizeComponent() {
    if (descriptionLabel) {
        descriptionLabel->Label()->ProcessTextImmediately();
        const Ref<NGroup> holder = descriptionLabel->Parent();
        AutofitUtil::FitToVerticalLayout(holder);
        if (holder->Height() < minHeight)
            holder->SetHeight(minHeight);
    }
    ForceResize();
}

Ptr<HintWithDescription::DescriptionData> HintRendererWithTitle::MakeData(const std::optional<std::string>& title,
                                                                          const std::string& description) {
    const auto data = MakePtr<RendererData>();
    data->TitleText = title;
    data->DescriptionText = description;
    return data;
}

void HintRendererWithTitle::DataChanged() {
    if (titleLabel) {
        const auto& content = Content<RendererData>();
        const Ref<NGroup> holder = titleHolder ? titleHolder : Ref<NGroup>(this);
        holder->SetVisibleEnabledAndIncludeInLayout(content.TitleText.has_value());
        if (content.TitleText) {
            titleLabel->Label()->SetText(*content.TitleText);
            OnTitleSet();
        } else if (DescriptionLabel()) {
            DescriptionLabel()->Label()->SetPivot(Pivot::Center);
            DescriptionLabel()->Parent()->Parent()->ForceResize(); // into the title's room
        }
    }
    HintWithDescription::DataChanged();
}
