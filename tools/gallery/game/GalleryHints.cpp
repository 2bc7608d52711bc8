#include "tools/gallery/game/GalleryHints.h"

#include "events/hints/HintRenderers.h"
#include "events/hints/TutorialHintRenderer.h"
#include "events/tutorial/TutorialHighlightController.h"
#include "events/tutorial/TutorialOverlay.h"
#include "events/tutorial/TutorialQuickTipPopup.h"
#include "platform/assets/AssetStore.h"
#include "platform/render/Texture.h"
#include "platform/scene/Time.h"
#include "settings/localization/NLocalization.h"
#include "ui/screen/DisplayChangeMonitor.h"

DESCRIBE(GalleryHints) { type.Base<BehaviourProxy>().PrivateField("what", &GalleryHints::what); }

static Vector2 OfScreen(float x, float y) {
    return {x * float(DisplayChangeMonitor::ScreenWidth()), y * float(DisplayChangeMonitor::ScreenHeight())};
}

static void KeepOpen(const Ref<HintRenderer>& hint) {
    hint->CanCoexistWithOtherHints = true;
    hint->SetCloseStrategy(HintController::CloseStrategy::Custom);
}

void GalleryHints::HandleStart() {
    if (what == "menu")
        ShowMenuHints();
    else if (what == "match")
        ShowMatchHints();
    else if (what == "coach")
        StartRoutine(ShowCoachEverywhere());
    else if (what == "spotlights")
        StartRoutine(ShowSpotlights());
    else if (what == "quick_tip")
        TutorialQuickTipPopup::Show(AssetStore::Get().Load<Texture>("Torvane/Textures/Tutorial/tutor"), {});
}

void GalleryHints::ShowMenuHints() {
    const std::string title = NLocalization::Get("caption_match_success");
    const std::string words = NLocalization::Get("Tutorial_Hint_Text_Big_Target_Bottom");
    KeepOpen(DefaultHintRenderer::Show(title, words, OfScreen(0.5f, 0.25f)));
    KeepOpen(PointDownHint::Show(title, words, OfScreen(0.5f, 0.48f)));
    KeepOpen(PointLeftHint::Show(title, words, OfScreen(0.1f, 0.56f)));
    KeepOpen(PointRightHint::Show(title, words, OfScreen(0.9f, 0.69f)));
    KeepOpen(PointRightHint::Show(std::nullopt, words, OfScreen(0.9f, 0.81f)));
    TutorialHintRenderer::Show(words, false);
    TutorialHintRenderer::ShowSubtitle(words);
}

void GalleryHints::ShowMatchHints() {
    using Type = TutorialBattlesHints::HintType;
    const std::string title = NLocalization::Get("caption_match_fail");
    const std::string words = NLocalization::Get("Tutorial_Hint_Text_Too_High");
    struct Place {
        Type type;
        float x, y;
    };
    for (const auto& [type, x, y] : {Place{Type::BattleHintDefault, 0.5f, 0.07f}, Place{Type::BattleHintSelectUnitWithArrow, 0.5f, 0.27f},
                                     Place{Type::BattleHintTitleWithArrow, 0.5f, 0.41f}, Place{Type::BattleHintWithRightArrow, 0.9f, 0.48f},
                                     Place{Type::BattleHintWithArrowRightEdge, 0.9f, 0.6f}, Place{Type::BattleHintWithArrowLeftEdge, 0.1f, 0.72f},
                                     Place{Type::BattleHintSelectTwoUnits, 0.5f, 0.84f}})
        KeepOpen(TutorialBattlesHints::Show(type, title, words, OfScreen(x, y)));
    KeepOpen(TutorialBattlesHints::Show(words, OfScreen(0.5f, 0.95f)));
}

Routine GalleryHints::ShowCoachEverywhere() {
    using Position = TutorialOverlay::ScreenPosition;
    while (true)
        for (const Position position :
             {Position::TopCenter, Position::LeftCenter, Position::Center, Position::RightCenter, Position::BottomCenter}) {
            TutorialOverlay::Instance().ShowTutor("Tutorial_Hint_Text_Curve_Aftertouch", position);
            co_yield WaitForSeconds(1);
        }
}

Routine GalleryHints::ShowSpotlights() {
    using Type = TutorialHighlightController::CenterSpriteType;
    while (true)
        for (const Type type : {Type::Circle, Type::RoundedRectangle, Type::Rectangle, Type::None, Type::FillAll}) {
            const Vector2 from = OfScreen(0.3f, 0.35f), to = OfScreen(0.7f, 0.55f);
            const Ref<HighlightController> light = TutorialHighlightController::Instance().Highlight(
                Bounds2D{from.x, from.y, to.x - from.x, to.y - from.y}, 0.8f, type);
            co_yield WaitForSeconds(1);
            TutorialOverlay::Instance().HideHighlight(light);
        }
}
