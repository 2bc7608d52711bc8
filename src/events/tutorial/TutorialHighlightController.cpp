#include "events/tutorial/TutorialHighlightController.h"

#include "core/easing/EasingFunctions.h"
#include "events/tutorial/TutorialOverlay.h"
#include "settings/gui/GuiSettingsZU.h"
#include "ui/components/GuiUtil.h"

using Kavrin::Util::Easing::EasingFunctions;

static std::optional<std::string> SpriteOf(TutorialHighlightController::CenterSpriteType type) {
    using Type = TutorialHighlightController::CenterSpriteType;
    switch (type) {
    case Type::None: return std::nullopt;
    case Type::Circle: return "ui_ftue_mask";
    case Type::FillAll: return "White1x1";
    case Type::RoundedRectangle: return "ui_ftue_mask_square";
    case Type::Rectangle: return "ui_ftue_mask_rectangle";
    }
    throw ArgumentOutOfRangeException("centerSpriteType");
}

Ref<HighlightController> TutorialHighlightController::HighlightComponent(const Ref<NGroup>& component, int panelDepth,
                                                                         float alpha, CenterSpriteType centerSpriteType) {
    const Ref<HighlightController> highlight =
        Highlight(NComponentPositioningHelper::BoundsToRootSpace(*component), alpha, centerSpriteType);
    if (centerSpriteType == CenterSpriteType::FillAll)
        GuiUtil::SetPanel(component, panelDepth, false);
    AllHighLightedComponents.push_back(component);
    GuiSettingsZU::Add(component);
    return highlight;
}

Ref<HighlightController> TutorialHighlightController::Highlight(const Bounds2D& bounds, float alpha,
                                                                CenterSpriteType centerSpriteType) {
    const std::optional<std::string> sprite = SpriteOf(centerSpriteType);
    const Ref<HighlightController> highlight = TutorialOverlay::Instance().HighlightComponent(bounds);
    highlight->SetVisibleAndEnabled(true);
    highlight->SetAlpha(0);
    highlight->SetCenterSprite(sprite);
    highlight->AddAnimation(Bind(&*highlight, [shown = highlight.Get()](float value) { shown->SetAlpha(value); }),
                            EasingFunctions::EaseOutQuadratic, 0, alpha, 0.2f);
    return highlight;
}

void TutorialHighlightController::Clear() {
    for (const Ref<NGroup>& group : AllHighLightedComponents)
        GuiSettingsZU::Remove(group);
    AllHighLightedComponents.clear();
}
