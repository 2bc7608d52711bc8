#pragma once

#include "core/logger/NLog.h"
#include "platform/math/Rect.h"
#include "ui/components/AddonEventDispatcher.h"
#include "ui/components/NRenderer.h"
#include "ui/components/NRoot.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

class HintComponent;
class NLabel;

// A box with a text, or with a renderer, whose arrow points at something on the screen. It looks for a side where it fits,
// and goes when the player taps elsewhere, drags something or a popup comes. Areas are pixels from the upper left corner
// of the screen, y downwards.
class PointingOverlay : public AddonEventDispatcher<NRoot> {
public:
    inline static const EventType HintHidingStartedEvent =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("HintHidingStartedEvent");
    static constexpr float LabelDefaultMaxWidth = 300;
    static constexpr float LabelMaxRatio = 1.2f; // height by width
    inline static const Dimension HintArrowsidePadding{20, 2};
    inline static const Dimension HintStandardPadding{10, 1};

    // Without a duration the hint stays until something hides it. The second call for the same component hides it.
    void ShowHintAtNComponent(const Ref<NComponent>& component, const std::string& hintText, bool animate,
                              ArrowDirection direction = ArrowDirection::Unspecified, float duration = 0,
                              Pivot labelPivot = Pivot::Center, float textMaxWidth = LabelDefaultMaxWidth,
                              std::span<const ArrowDirection> fallbackDirections = {});
    void ShowHintAtArea(const std::string& hintText, const Rect& area, bool animate,
                        ArrowDirection direction = ArrowDirection::Unspecified, float duration = 0,
                        Pivot labelPivot = Pivot::Center, float textMaxWidth = LabelDefaultMaxWidth,
                        std::span<const ArrowDirection> fallbackDirections = {});
    // None when the template at the path has no renderer.
    Ref<NRenderer> ShowHintWithRendererAtNComponent(std::string_view rendererPath, const Ref<NComponent>& component,
                                                    Value contentData, bool animate,
                                                    ArrowDirection direction = ArrowDirection::Unspecified,
                                                    float duration = 0,
                                                    std::span<const ArrowDirection> fallbackDirections = {});
    Ref<NRenderer> ShowHintWithRendererAtArea(std::string_view rendererPath, Value contentData, const Rect& area,
                                              bool animate, ArrowDirection direction = ArrowDirection::Unspecified,
                                              float duration = 0,
                                              std::span<const ArrowDirection> fallbackDirections = {});
    // In the middle of the screen, without an arrow.
    void ShowGeneralHint(const std::string& hintText, bool animate);
    void HideHint(bool animate, bool playSound = false);

    void InitIfNeeded();

    // The upper left corner of a box beside an area.
    static Vector2 DetermineHintPosition(const Rect& area, float hintWidth, float hintHeight, ArrowDirection direction);
    // The first one that leaves room for the content: of the preferred ones, then of the overlay's own.
    ArrowDirection GetValidDirection(const Rect& area, float contentWidth, float contentHeight,
                                     std::span<const ArrowDirection> preferredDirections) const;

protected:
    virtual void Init();
    void HandleStart() override;
    void HandleDestroy() override;

    const Ref<NGroup>& HintGroup() const { return hintGroup; }
    const Ref<NComponent>& CurrentComponent() const { return currentComponent; }

    float fadeInOutAnimationDuration = 0.4f;
    float bounceInAnimationDuration = 0;
    std::vector<ArrowDirection> defaultPreferredDirections{ArrowDirection::Right, ArrowDirection::Left,
                                                           ArrowDirection::Up, ArrowDirection::Down};

private:
    // False when it pointed there already, and goes.
    bool PointAt(const Ref<NComponent>& component);
    void SetLabelText(const std::string& text);
    void ShowRootIfNeeded();
    void ResetContent();
    void PlaceContent(NComponent& content, const Rect& area, ArrowDirection direction,
                      std::span<const ArrowDirection> fallbackDirections);
    void ShowBackground(const Ref<NComponent>& shown);
    void Appear(bool animate, float duration);
    void HideGroup();
    void OnClickAnywhere(Kavrin::Util::EventManagement::EventManager::EventArgs& args);
    void HideAnimated() { HideHint(true); }

    Ref<NGroup> hintGroup;
    Ref<NLabel> hintLabel;
    Ref<NComponent> hintBackgroundGeneral;
    Ref<HintComponent> hintBackgroundArrowLeft;
    Ref<HintComponent> hintBackgroundArrowRight;
    Ref<HintComponent> hintBackgroundArrowUp;
    Ref<HintComponent> hintBackgroundArrowDown;

    Ptr<Kavrin::Util::EngineLib::NTimer::ITimerInfo> hintTimer;
    Ref<NComponent> currentComponent;
    Ref<NRenderer> shownHintRenderer;
    bool initialized = false;

    static const NLogger Logger;

    REFLECTED(PointingOverlay);
};

// Hints of the tutorial and of new things.
class HintOverlay final : public PointingOverlay {
public:
    inline static const EventType HintClicked =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("HintClicked");

    // Throws when the settings name no template.
    static HintOverlay& Instance();

protected:
    void Init() override;
    void HandleStart() override;

private:
    void OnHintClicked();

    inline static Ref<HintOverlay> instance;

    REFLECTED(HintOverlay);
};

// What a component tells of itself.
class TooltipOverlay final : public PointingOverlay {
public:
    // Throws when the settings name no template.
    static TooltipOverlay& Instance();
    // None when there is none yet.
    static const Ref<TooltipOverlay>& PeekInstance() { return instance; }

    void ShowTooltip(const Ref<NComponent>& source);
    void HideTooltip();

protected:
    void Init() override;

private:
    inline static Ref<TooltipOverlay> instance;

    REFLECTED(TooltipOverlay);
};
