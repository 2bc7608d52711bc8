#include "InterfaceCheck.h"

#include "engine/extensions/TransformExtensions.h"
#include "platform/base/Format.h"
#include "tools/show/Devices.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/NGroup.h"
#include "ui/components/PivotUtil.h"
#include "ui/render/atlas/UISpriteData.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"
#include "ui/screen/PointingOverlay.h"

namespace {

constexpr float SmallestButton = 88; // of its page
constexpr float Tolerance = 1.5f;    // pixels, for rounded sizes

// The part of a rectangle that its panels show.
Rect VisiblePart(const NComponent& component) {
    Rect area = component.ScreenRectangle();
    for (Ref<PanelAddon> panel = component.PanelThatDrawsMe(); panel; panel = panel->ParentPanel())
        if (panel->HasClipping()) {
            const Rect clip = panel->MyComponent()->ScreenRectangle();
            area = Rect::FromEdges(std::max(area.XMin(), clip.XMin()), std::max(area.YMin(), clip.YMin()),
                                   std::min(area.XMax(), clip.XMax()), std::min(area.YMax(), clip.YMax()));
        }
    return area;
}

bool IsShown(const NComponent& component) {
    if (!component.IsGloballyVisibleAndNotTransparent() || !component.GetSceneObject().IsActiveInHierarchy())
        return false;
    const Rect area = VisiblePart(component);
    return area.width > Tolerance && area.height > Tolerance;
}

bool IsWithin(const Rect& area, const Rect& frame) {
    return area.XMin() >= frame.XMin() - Tolerance && area.XMax() <= frame.XMax() + Tolerance &&
           area.YMin() >= frame.YMin() - Tolerance && area.YMax() <= frame.YMax() + Tolerance;
}

// Where the letters are, not the whole label.
Rect TextArea(const NComponent& component) {
    const Rect whole = component.ScreenRectangle();
    const Vector2 printed = component.Label()->PrintedTextSize();
    const float width = std::min(whole.width * printed.x / std::max(component.Width(), 1.0f), whole.width);
    const float height = std::min(whole.height * printed.y / std::max(component.Height(), 1.0f), whole.height);
    const Vector2 share = PivotUtil::ToVector2(component.Label()->GetPivot());
    return {whole.x + (whole.width - width) * share.x, whole.y + (whole.height - height) * share.y, width, height};
}

std::string Describe(const Rect& area) {
    return FormatInvariant("({0:0}, {1:0}) to ({2:0}, {3:0})", area.XMin(), area.YMin(), area.XMax(), area.YMax());
}

} // namespace

std::vector<std::string> InterfaceCheck::FindFaults() {
    constexpr int CardLayer = 29; // the card of an opened pack is drawn aside, larger than the screen
    for (const Ref<NComponent>& component : FindAll<NComponent>()) {
        CheckSprite(*component);
        if (!IsShown(*component) || component->GetSceneObject().Layer() == CardLayer)
            continue;
        CheckLabel(*component);
        CheckButton(*component);
    }
    CheckOverlaps();
    return std::move(faults);
}

void InterfaceCheck::CheckLabel(const NComponent& component) {
    const Ref<UILabel> label = component.Label();
    if (!label || label->Text().empty())
        return;
    if (label->LastTextDidNotFit())
        Note(component, "the text \"" + label->Text() + "\" is cut");
    const Rect area = TextArea(component);
    if (VisiblePart(component).width >= component.ScreenRectangle().width - Tolerance &&
        !IsWithin(area, {0, 0, float(device.width), float(device.height)}))
        Note(component, "the text \"" + label->Text() + "\" leaves the screen: " + Describe(area));
}

void InterfaceCheck::CheckSprite(const NComponent& component) {
    const Ref<UISprite> sprite = component.Sprite();
    if (sprite && !sprite->SpriteName().empty() && !sprite->GetSpriteData())
        Note(component, "there is no sprite \"" + sprite->SpriteName() + "\" in its atlas");
}

void InterfaceCheck::CheckButton(const NComponent& component) {
    const Rect area = component.ScreenRectangle();
    const Rect screen{0, 0, float(device.width), float(device.height)};
    const bool fillsScreen = IsWithin(Rect{screen.x, float(device.above), screen.width, screen.height - float(device.above + device.below)}, area);
    if (!component.Clickable() || !component.GlobalIsEnabled() || fillsScreen)
        return;
    // A tap anywhere closes a hint.
    if (component.GetSceneObject().GetComponentInParent<PointingOverlay>())
        return;
    // One that is partly clipped scrolls.
    const Rect seen = VisiblePart(component);
    if (seen.width < area.width - Tolerance || seen.height < area.height - Tolerance)
        return;
    buttons.push_back(&component);
    const float width = component.Width() / Dimension::ScaledPixelScale;
    const float height = component.Height() / Dimension::ScaledPixelScale;
    if (width < SmallestButton - 0.1f || height < SmallestButton - 0.1f)
        Note(component, FormatInvariant("the button is too small for a finger: {0:0} x {1:0}", width, height));
    if (!IsWithin(area, screen))
        Note(component, "the button leaves the screen: " + Describe(area));
    else if (!IsWithin(area, {0, float(device.above), screen.width, screen.height - float(device.above + device.below)}))
        Note(component, "the button lies under the notch: " + Describe(area));
}

void InterfaceCheck::CheckOverlaps() {
    for (std::size_t i = 0; i < buttons.size(); ++i)
        for (std::size_t j = i + 1; j < buttons.size(); ++j) {
            const NComponent& first = *buttons[i];
            const NComponent& second = *buttons[j];
            if (first.PanelThatDrawsMe() != second.PanelThatDrawsMe() ||
                first.GetTransform().IsChildOf(second.GetTransform()) || second.GetTransform().IsChildOf(first.GetTransform()))
                continue;
            Rect area = first.ScreenRectangle();
            area = {area.x + Tolerance, area.y + Tolerance, area.width - 2 * Tolerance, area.height - 2 * Tolerance};
            if (area.Overlaps(second.ScreenRectangle()))
                Note(first, "the button and \"" + second.Name() + "\" overlap");
        }
}

void InterfaceCheck::Note(const NComponent& component, const std::string& what) {
    using Kavrin::Util::EngineLib::TransformExtensions::GetRelativePath;
    faults.push_back(GetRelativePath(&component.GetTransform(), nullptr) + ": " + what);
}
