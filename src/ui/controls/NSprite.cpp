#include "ui/controls/NSprite.h"

#include "platform/base/Temporarily.h"
#include "ui/addons/PanelAddon.h"
#include "ui/layout/NHorizontalLayout.h"
#include "ui/layout/NLayoutSettings.h"

const NLogger NSprite::Logger("NSprite");
const NLogger NTexture::Logger("NTexture");

DESCRIBE(NSprite) { type.Base<NComponent>(); }
DESCRIBE(NTexture) { type.Base<NComponent>(); }
DESCRIBE(NPanel) { type.Base<NGroup>(); }
DESCRIBE(NThreeSegmentComponent) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(NThreeSegmentComponent, firstSegment, secondSegment, thirdSegment);
}

void NSprite::CreateContent() {
    NComponent::CreateContent();
    SetWidget<UISprite>();
}

void NTexture::CreateContent() {
    NComponent::CreateContent();
    SetWidget<UITexture>();
}

Ref<PanelAddon> FallbackPanel::Panel() {
    static auto& panel = *new Ref<PanelAddon>;
    if (!panel) {
        const Ref<NGroup> group = SceneObject::Create("FallbackPanel")->AddComponent<NGroup>();
        group->SetHasPanelAddon(true);
        panel = group->GetPanelAddon();
    }
    return panel;
}

void NThreeSegmentComponent::OnStart() {
    NGroup::OnStart();
    ResizeSegments();
}

void NThreeSegmentComponent::WidthChanged() {
    NGroup::WidthChanged();
    ResizeSegments();
}

void NThreeSegmentComponent::SizeChanged() {
    NGroup::SizeChanged();
    ResizeSegments();
}

void NThreeSegmentComponent::ResizeSegments() {
    const Ref<NHorizontalLayout> row = Layout().As<NHorizontalLayout>();
    if (!Parent() || !row || !firstSegment || !secondSegment || !thirdSegment || isResizing)
        return;
    const Temporarily resizing(isResizing, true);
    const float left = X();
    const float right = left + Width();
    const float room = Parent()->Width();
    const float gap = row->HorizontalGap();
    const bool isSeen = !Approximately(Width(), 0);
    SetContentPaddingLeft(-left);
    SetContentPaddingRight(right - room);
    firstSegment->SetVisible(isSeen && left <= firstSegment->Width());
    secondSegment->SetVisible(isSeen && firstSegment->Width() < right);
    thirdSegment->SetVisible(isSeen && thirdSegment->Width() >= room - right - gap);
    if (const Ref<NLayoutSettings> settings = secondSegment->LayoutSettings()) {
        settings->LeftOffset.SetAbsolute(std::max(left - firstSegment->Width(), 0.0f));
        settings->RightOffset.SetAbsolute(
            firstSegment->Width() <= right ? std::max(room - thirdSegment->Width() - right - gap, 0.0f) : 0);
    }
    NGroup::Resize();
}
