#pragma once

#include "events/hints/HintRenderer.h"

// A hint with a text. Its item is a Ptr<HintWithDescription::DescriptionData>.
class HintWithDescription : public HintRenderer {
public:
    struct DescriptionData {
        virtual ~DescriptionData() = default;
        std::string DescriptionText;
    };

protected:
    void DataChanged() override;
    // To the text.
    virtual void ResizeComponent();

    // Throws when it is something else.
    template <class T>
    const T& Content() const {
        const auto* const content = dynamic_cast<const T*>(Data().As<Ptr<DescriptionData>>().Get());
        if (!content)
            throw InvalidCastException(Name() + " shows another kind of text");
        return *content;
    }
    const Ref<NComponent>& DescriptionLabel() const { return descriptionLabel; }

private:
    Ref<NComponent> descriptionLabel;
    Dimension minHeight;

    REFLECTED(HintWithDescription);
};

// With a title above it, which may be missing.
class HintRendererWithTitle : public HintWithDescription {
public:
    struct RendererData : DescriptionData {
        std::optional<std::string> TitleText;
    };

    static Ptr<DescriptionData> MakeData(const std::optional<std::string>& title, const std::string& description);

protected:
    void DataChanged() override;
    virtual void OnTitleSet() {}

    const Ref<NComponent>& TitleLabel() const { return titleLabel; }
    const Ref<NGroup>& TitleHolder() const { return titleHolder; }

private:
    Ref<NComponent> titleLabel;
    Ref<NGroup> titleHolder;

    REFLECTED(HintRendererWithTitle);
};
