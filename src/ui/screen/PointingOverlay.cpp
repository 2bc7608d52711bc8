#include "ui/screen/PointingOverlay.h"

#include "core/math/MathUtil.h"
#include "engine/device/PlatformInfo.h"
#include "engine/resources/NResources.h"
#include "settings/gui/GuiSettings.h"
#include "settings/gui/SkinSettings.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/HintComponent.h"
#include "ui/controls/NLabel.h"
#include "ui/effects/FadeAnimator.h"
#include "ui/effects/ScalingAnimations.h"
#include "ui/input/CameraEventManager.h"
#include "ui/layout/LayoutSettingsUtil.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/popups/Popup.h"
#include "ui/screen/DisplayChangeMonitor.h"
#include "ui/screen/PanelDepths.h"

using namespace Kavrin::Util;
using EventManagement::EventManager;

// Hints are as large as on a screen of this height, whatever the game was designed on.
static constexpr float DesignHeight = 800;

const NLogger PointingOverlay::Logger("PointingOverlay");

DESCRIBE(PointingOverlay) {
    type.Base<AddonEventDispatcher>()
        PRIVATE_FIELDS(PointingOverlay, fadeInOutAnimationDuration, bounceInAnimationDuration,
                       defaultPreferredDirections, hintGroup, hintLabel, hintBackgroundGeneral, hintBackgroundArrowLeft,
                       hintBackgroundArrowRight, hintBackgroundArrowUp, hintBackgroundArrowDown);
}

// --- Life ---

void PointingOverlay::InitIfNeeded() {
    if (!std::exchange(initialized, true))
        Init();
}

void PointingOverlay::Init() {
    const float size = EngineLib::PlatformInfo::IsMobilePlatform ? 16 : 20;
    hintLabel->Label()->SetOriginalFontSize(RoundToInt(size * float(GuiSettings::Instance().MadeForHeight) / DesignHeight));
}

void PointingOverlay::HandleStart() {
    AddonEventDispatcher::HandleStart();
    const Ref<IEventDispatcher> popups = &Popup::StaticEventDispatcher();
    SafeSubscribe(popups, Popup::PopupOpeningStarted, Bind<&PointingOverlay::HideAnimated>(this));
    SafeSubscribe(popups, Popup::PopupClosingStarted, Bind<&PointingOverlay::HideAnimated>(this));
    const Ref<CameraEventManager>& manager = hintGroup->GetCameraEventManager();
    SafeSubscribe(manager, MouseEvents::OnDragStart, Bind<&PointingOverlay::HideAnimated>(this));
    SafeSubscribe(manager, MouseEvents::OnClick, Bind<&PointingOverlay::OnClickAnywhere>(this));
}

void PointingOverlay::HandleDestroy() {
    AddonEventDispatcher::HandleDestroy();
    if (hintGroup)
        ScalingAnimations::StopScaling(hintGroup);
}

void PointingOverlay::OnClickAnywhere(EventManager::EventArgs& args) {
    const Ref<NComponent> clicked = args.OriginalTarget().As<NComponent>();
    if (!clicked || (clicked != currentComponent && clicked != hintGroup && !clicked->IsChildOf(hintGroup)))
        HideHint(true);
}

// --- Showing ---

void PointingOverlay::ShowHintAtNComponent(const Ref<NComponent>& component, const std::string& hintText, bool animate,
                                           ArrowDirection direction, float duration, Pivot labelPivot,
                                           float textMaxWidth, std::span<const ArrowDirection> fallbackDirections) {
    if (PointAt(component))
        ShowHintAtArea(hintText, component->ScreenRectangle(), animate, direction, duration, labelPivot, textMaxWidth,
                       fallbackDirections);
}

void PointingOverlay::ShowHintAtArea(const std::string& hintText, const Rect& area, bool animate,
                                     ArrowDirection direction, float duration, Pivot labelPivot, float textMaxWidth,
                                     std::span<const ArrowDirection> fallbackDirections) {
    InitIfNeeded();
    ResetContent();
    ShowRootIfNeeded();
    UILabel& label = *hintLabel->Label();
    label.SetPivot(labelPivot);
    label.SetMaxWidth(textMaxWidth * float(DisplayChangeMonitor::ScreenHeight()) / DesignHeight);
    SetLabelText(hintText);
    // A narrow column becomes a block.
    const float width = hintLabel->Width();
    const float height = hintLabel->Height();
    if (height > width * LabelMaxRatio) {
        label.SetMaxWidth(std::sqrt(width * height / LabelMaxRatio));
        label.ProcessTextImmediately();
    }
    PlaceContent(*hintLabel, area, direction, fallbackDirections);
    Appear(animate, duration);
}

Ref<NRenderer> PointingOverlay::ShowHintWithRendererAtNComponent(std::string_view rendererPath,
                                                                 const Ref<NComponent>& component, Value contentData,
                                                                 bool animate, ArrowDirection direction, float duration,
                                                                 std::span<const ArrowDirection> fallbackDirections) {
    if (!PointAt(component))
        return nullptr;
    return ShowHintWithRendererAtArea(rendererPath, std::move(contentData), component->ScreenRectangle(), animate, direction,
                                      duration, fallbackDirections);
}

Ref<NRenderer> PointingOverlay::ShowHintWithRendererAtArea(std::string_view rendererPath, Value contentData,
                                                           const Rect& area, bool animate, ArrowDirection direction,
                                                           float duration,
                                                           std::span<const ArrowDirection> fallbackDirections) {
    InitIfNeeded();
    ResetContent();
    const Ref<NComponent> content = GuiUtil::InstantiateNComponent(hintGroup, rendererPath);
    shownHintRenderer = content.As<NRenderer>();
    if (shownHintRenderer) {
        ShowRootIfNeeded();
        shownHintRenderer->SetData(std::move(contentData));
        PlaceContent(*shownHintRenderer, area, direction, fallbackDirections);
    } else if (content) {
        Destroy(&content->GetSceneObject());
    }
    Appear(animate, duration);
    return shownHintRenderer;
}

void PointingOverlay::ShowGeneralHint(const std::string& hintText, bool animate) {
    InitIfNeeded();
    ResetContent();
    ShowRootIfNeeded();
    hintGroup->SetVisibleAndEnabled(true);
    SetLabelText(hintText);
    const float padding = HintStandardPadding.ActualValue();
    const float width = hintLabel->Width() + 2 * padding;
    const float height = hintLabel->Height() + 2 * padding;
    hintGroup->Resize(width, height);
    ShowBackground(hintBackgroundGeneral);

    const Ref<NLayoutSettings> groupSettings = hintGroup->LayoutSettings();
    groupSettings->LeftOffset.SetAbsolute((float(DisplayChangeMonitor::ScreenWidth()) - width) / 2);
    groupSettings->TopOffset.SetAbsolute((float(DisplayChangeMonitor::ScreenHeight()) - height) / 2);
    hintGroup->Parent()->ForceResize();
    if (const Ref<NLayoutSettings> settings = hintLabel->LayoutSettings()) {
        settings->LeftOffset.SetAbsolute(padding);
        settings->TopOffset.SetAbsolute(padding);
        hintGroup->ForceResize();
    }
    Appear(animate, 0);
}

bool PointingOverlay::PointAt(const Ref<NComponent>& component) {
    if (component == currentComponent) {
        HideHint(true);
        return false;
    }
    currentComponent = component;
    return true;
}

void PointingOverlay::SetLabelText(const std::string& text) {
    hintLabel->Label()->SetText(text);
    hintLabel->SetVisibleEnabledAndIncludeInLayout(true);
    hintLabel->Label()->ProcessTextImmediately();
}

void PointingOverlay::ShowRootIfNeeded() {
    NRoot& root = *MyComponent();
    if (!root.VisibleAndEnabled())
        root.SetVisibleAndEnabled(true);
    if (::Approximately(root.Alpha(), 0))
        root.SetAlpha(1);
}

void PointingOverlay::ResetContent() {
    hintLabel->SetVisibleEnabledAndIncludeInLayout(false);
    if (shownHintRenderer)
        Destroy(&shownHintRenderer->GetSceneObject());
    shownHintRenderer = nullptr;
}

void PointingOverlay::Appear(bool animate, float duration) {
    // What the last hint left: its end, and a fade that was under way.
    EngineLib::NTimer::TerminateAndClear(hintTimer, false);
    FadeAnimator::StopFading(hintGroup);
    if (!animate || fadeInOutAnimationDuration <= 0) {
        hintGroup->SetAlpha(1);
    } else {
        hintGroup->SetAlpha(0);
        FadeAnimator::FadeIn(hintGroup, fadeInOutAnimationDuration);
    }
    if (animate && bounceInAnimationDuration > 0)
        ScalingAnimations::BounceIn(hintGroup, 0.3f, 1, bounceInAnimationDuration);
    if (duration > 0)
        hintTimer = InvokeAfterSeconds(duration, Bind<&PointingOverlay::HideAnimated>(this));
}

// --- Placing ---

ArrowDirection PointingOverlay::GetValidDirection(const Rect& area, float contentWidth, float contentHeight,
                                                  std::span<const ArrowDirection> preferredDirections) const {
    const float padding = HintArrowsidePadding.ActualValue();
    const float width = contentWidth + 2 * padding;
    const float height = contentHeight + 2 * padding;
    const auto fits = [&](ArrowDirection direction) {
        switch (direction) {
        case ArrowDirection::Left: return float(DisplayChangeMonitor::ScreenWidth()) - area.XMax() > width;
        case ArrowDirection::Right: return area.x > width;
        case ArrowDirection::Up: return float(DisplayChangeMonitor::ScreenHeight()) - area.YMax() > height;
        case ArrowDirection::Down: return area.y > height;
        default: return false;
        }
    };
    for (const std::span<const ArrowDirection> candidates :
         {preferredDirections, std::span<const ArrowDirection>(defaultPreferredDirections)})
        for (const ArrowDirection direction : candidates)
            if (fits(direction))
                return direction;
    return ArrowDirection::Right;
}

Vector2 PointingOverlay::DetermineHintPosition(const Rect& area, float hintWidth, float hintHeight,
                                               ArrowDirection direction) {
    const Vector2 centered = area.Center() - Vector2{hintWidth, hintHeight} * 0.5f;
    switch (direction) {
    case ArrowDirection::Left: return {area.XMax(), centered.y};
    case ArrowDirection::Right: return {area.x - hintWidth, centered.y};
    case ArrowDirection::Up: return {centered.x, area.YMax()};
    case ArrowDirection::Down: return {centered.x, area.y - hintHeight};
    case ArrowDirection::Unspecified: return centered;
    }
    return {};
}

// Slides a box onto the screen, along one axis. The halves beside the arrow share its side so that the tip stays where it
// was.
static void KeepOnScreen(float& position, float length, float screenLength, float arrow, HintComponent& background,
                         NLayoutSize NRelativeSettings::* size) {
    NLayoutSize& first = (*background.FirstHalf()->LayoutSettings().As<NRelativeSettings>()).*size;
    NLayoutSize& second = (*background.SecondHalf()->LayoutSettings().As<NRelativeSettings>()).*size;
    first.SetRelative(1);
    second.SetRelative(1);
    if (BaseLib::MathUtil::LessAndNotApproximatelyEqual(position, 0)) {
        first.SetAbsolute(std::max(position + (length - arrow) / 2, 0.0f));
        position = 0;
    } else if (BaseLib::MathUtil::GreaterAndNotApproximatelyEqual(position + length, screenLength)) {
        second.SetAbsolute(std::max(screenLength - position - (length + arrow) / 2, 0.0f));
        position = screenLength - length;
    }
}

void PointingOverlay::PlaceContent(NComponent& content, const Rect& area, ArrowDirection direction,
                                   std::span<const ArrowDirection> fallbackDirections) {
    std::vector<ArrowDirection> preferred;
    if (direction != ArrowDirection::Unspecified || !fallbackDirections.empty()) {
        preferred.push_back(direction);
        preferred.insert(preferred.end(), fallbackDirections.begin(), fallbackDirections.end());
    }
    const ArrowDirection side = GetValidDirection(area, content.Width(), content.Height(), preferred);

    const float arrow = HintArrowsidePadding.ActualValue();
    const float standard = HintStandardPadding.ActualValue();
    const auto paddingAt = [&](ArrowDirection edge) { return edge == side ? arrow : standard; };
    const float left = paddingAt(ArrowDirection::Left);
    const float top = paddingAt(ArrowDirection::Up);
    const float width = left + content.Width() + paddingAt(ArrowDirection::Right);
    const float height = top + content.Height() + paddingAt(ArrowDirection::Down);
    Vector2 place = DetermineHintPosition(area, width, height, side);

    const Ref<HintComponent>& background = side == ArrowDirection::Left    ? hintBackgroundArrowLeft
                                           : side == ArrowDirection::Right ? hintBackgroundArrowRight
                                           : side == ArrowDirection::Up    ? hintBackgroundArrowUp
                                                                           : hintBackgroundArrowDown;
    if (side == ArrowDirection::Left || side == ArrowDirection::Right)
        KeepOnScreen(place.y, height, MyComponent()->Height(), arrow, *background, &NRelativeSettings::Height);
    else
        KeepOnScreen(place.x, width, float(DisplayChangeMonitor::ScreenWidth()), arrow, *background,
                     &NRelativeSettings::Width);
    ShowBackground(background);
    hintGroup->SetVisibleAndEnabled(true);

    const Ref<NLayoutSettings> groupSettings = hintGroup->LayoutSettings();
    groupSettings->LeftOffset.SetAbsolute(place.x);
    groupSettings->TopOffset.SetAbsolute(place.y);
    hintGroup->Parent()->ForceResize();
    hintGroup->Resize(width, height);
    background->FirstHalf()->Parent()->ForceResize(); // which keeps its own size

    const Ref<NLayoutSettings> settings = LayoutSettingsUtil::AddAppropriateLayoutSettings(content);
    if (!settings)
        return Logger.FatalError("The parent of a hint's content needs a layout", &content);
    settings->LeftOffset.SetAbsolute(left);
    settings->TopOffset.SetAbsolute(top);
    content.Parent()->ForceResize();
}

void PointingOverlay::ShowBackground(const Ref<NComponent>& shown) {
    for (const Ref<NComponent>& background :
         {hintBackgroundGeneral, Ref<NComponent>(hintBackgroundArrowLeft), Ref<NComponent>(hintBackgroundArrowRight),
          Ref<NComponent>(hintBackgroundArrowUp), Ref<NComponent>(hintBackgroundArrowDown)})
        background->SetVisibleEnabledAndIncludeInLayout(background == shown);
}

// --- Hiding ---

void PointingOverlay::HideHint(bool animate, bool) {
    Dispatch(HintHidingStartedEvent, EventManager::EventArgs(this));
    InitIfNeeded();
    EngineLib::NTimer::TerminateAndClear(hintTimer, false);
    currentComponent = nullptr;
    if (hintGroup->VisibleAndEnabled() && animate && fadeInOutAnimationDuration > 0)
        FadeAnimator::FadeOut(hintGroup, fadeInOutAnimationDuration, 0, Bind<&PointingOverlay::HideGroup>(this));
    else
        HideGroup();
}

void PointingOverlay::HideGroup() {
    hintGroup->SetVisibleAndEnabled(false);
    ResetContent();
}

// --- The two overlays ---

template <class T>
static Ref<T> InstantiateOverlay(const std::string& templatePath, const char* setting) {
    if (templatePath.find_first_not_of(" \t\r\n") == std::string::npos)
        throw Exception(std::string(setting) + " is not set in SkinSettings.");
    const Ref<NRoot> original = EngineLib::NResources::Load<NRoot>(templatePath);
    const Ref<NRoot> root = GuiUtil::InstantiateNComponent<NRoot>(nullptr, original);
    // Its first hint is shown before it starts.
    root->UpdateLocalScale();
    root->ForceScreenChange();
    return root->template GetComponent<T>();
}

DESCRIBE(HintOverlay) {
    type.Base<PointingOverlay>();
}

HintOverlay& HintOverlay::Instance() {
    if (!instance)
        instance = InstantiateOverlay<HintOverlay>(SkinSettings::Instance().HintOverlayPath, "HintOverlayPath");
    return *instance;
}

void HintOverlay::Init() {
    PointingOverlay::Init();
    MyComponent()->GetPanelAddon()->SetDepth(PanelDepths::Instance().HintOverlayLayer);
    fadeInOutAnimationDuration = 0.4f;
    bounceInAnimationDuration = 0.4f;
}

void HintOverlay::HandleStart() {
    PointingOverlay::HandleStart();
    SafeSubscribe(HintGroup(), MouseEvents::OnClick, Bind<&HintOverlay::OnHintClicked>(this));
}

void HintOverlay::OnHintClicked() {
    if (!CurrentComponent())
        HideHint(true);
    Dispatch(HintClicked, EventManager::EventArgs(this));
}

DESCRIBE(TooltipOverlay) {
    type.Base<PointingOverlay>();
}

TooltipOverlay& TooltipOverlay::Instance() {
    if (!instance)
        instance = InstantiateOverlay<TooltipOverlay>(SkinSettings::Instance().TooltipOverlayPath, "TooltipOverlayPath");
    return *instance;
}

void TooltipOverlay::Init() {
    PointingOverlay::Init();
    MyComponent()->GetPanelAddon()->SetDepth(PanelDepths::Instance().TooltipOverlayLayer);
    fadeInOutAnimationDuration = 0.25f;
    bounceInAnimationDuration = 0;
    defaultPreferredDirections = {ArrowDirection::Up, ArrowDirection::Down, ArrowDirection::Left, ArrowDirection::Right};
}

void TooltipOverlay::ShowTooltip(const Ref<NComponent>& source) {
    const TooltipOptions& options = source->TooltipOptions;
    ShowHintAtNComponent(source, source->TooltipText().value_or(""), options.FadeIn, options.ArrowDirection, 0,
                         options.LabelPivot, options.TextMaxWidth);
}

void TooltipOverlay::HideTooltip() {
    HideHint(!CurrentComponent() || CurrentComponent()->TooltipOptions.FadeOut);
}
