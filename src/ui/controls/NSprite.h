#pragma once

#include "ui/components/NGroup.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"

// A sprite of an atlas.
class NSprite : public NComponent {
public:
    template <class T>
    Ref<T> SetWidget() {
        if constexpr (std::is_base_of_v<UISprite, T>)
            return NComponent::SetWidget<T>();
        Logger.FatalError("Widget set to NSprite has to be UISprite.", this);
        return nullptr;
    }

protected:
    void CreateContent() override;

private:
    static const NLogger Logger;

    REFLECTED(NSprite);
};

// A picture that belongs to no atlas.
class NTexture : public NComponent {
public:
    template <class T>
    Ref<T> SetWidget() {
        if constexpr (std::is_base_of_v<UITexture, T>)
            return NComponent::SetWidget<T>();
        Logger.FatalError("Widget set to NTexture has to be UITexture.", this);
        return nullptr;
    }

protected:
    void CreateContent() override;

private:
    static const NLogger Logger;

    REFLECTED(NTexture);
};

class NPanel : public NGroup {
    REFLECTED(NPanel);
};

// For widgets that have none.
class FallbackPanel {
public:
    static Ref<PanelAddon> Panel();
};

// A window onto a strip of three segments that is as wide as its parent. Its layout is horizontal.
class NThreeSegmentComponent : public NGroup {
public:
    const Ref<NComponent>& FirstSegment() const { return firstSegment; }
    const Ref<NComponent>& SecondSegment() const { return secondSegment; }
    const Ref<NComponent>& ThirdSegment() const { return thirdSegment; }
    void ResizeSegments();

protected:
    void OnStart() override;
    void WidthChanged() override;
    void SizeChanged() override;

private:
    Ref<NComponent> firstSegment;
    Ref<NComponent> secondSegment;
    Ref<NComponent> thirdSegment;
    bool isResizing = false;

    REFLECTED(NThreeSegmentComponent);
};
