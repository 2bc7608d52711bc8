#include "events/tutorial/TutorialMatchUI.h"

#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
#include "platform/scene/Time.h"
#include "ui/controls/NLabel.h"
#include "ui/layout/NLayoutSettings.h"

DESCRIBE(TutorialMatchUI) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(TutorialMatchUI, handRendererPivot, successText, failText, outcomeBackground, hintText,
                       hintTextGroup, handStartPosition, handEndPosition, handFlickSpeedMultiplier);
}

static constexpr Vector3 ScreenCentre{0.5f, 0.5f, 0};

static Vector3 ViewportPoint(const Vector3& position) {
    const Vector3 point = Camera::Main()->WorldToScreenPoint(position);
    return {point.x / float(Screen::Width()), point.y / float(Screen::Height()), 0};
}

// --- What to do ---

void TutorialMatchUI::OnScenarioStarted(const Vector3& ballPosition, bool shouldHitCircleTarget, bool shouldHaveBigTarget,
                                        bool shouldHaveCurveTarget, Stage stage, Hand handType,
                                        const std::optional<std::string>& hintKey, bool lastShotSuccessful,
                                        Reason failedReason, const Vector3& circleTargetPosition,
                                        const Vector3& curveTutorialTargetPosition) {
    successText->SetVisible(false);
    failText->SetVisible(false);
    outcomeBackground->SetHeight(0);
    outcomeBackground->SetVisible(false); // or a line of it remains
    outcomeBackground->Parent()->ForceResize();

    if (hintKey && !hintKey->empty()) {
        ShowHint(*hintKey);
    } else if (!lastShotSuccessful) {
        switch (failedReason) {
        case Reason::BallOverTheGoal: ShowHint("Tutorial_Hint_Text_Too_High"); break;
        case Reason::BallTooLeft:
        case Reason::BallTooRight: ShowHint("Tutorial_Hint_Text_Too_Much_To_Side"); break;
        case Reason::MissedTargetOnGoal: ShowHint("Tutorial_Hint_Text_Missed_Target"); break;
        default: hintTextGroup->SetVisible(false);
        }
    }
    ShowInitialShotTutorialHand(handType, ballPosition, circleTargetPosition, curveTutorialTargetPosition, stage,
                                shouldHaveCurveTarget, shouldHaveBigTarget, shouldHitCircleTarget);
}

void TutorialMatchUI::ShowHint(const std::string& key) {
    hintTextGroup->SetVisibleAndEnabled(true);
    hintText->SetKeyTemplate(key);
}

void TutorialMatchUI::HideHand() { handRendererPivot->SetVisibleEnabledAndIncludeInLayout(false); }

void TutorialMatchUI::HideHandAndHintText() {
    HideHand();
    hintTextGroup->SetVisible(false);
}

void TutorialMatchUI::ShowHandAndHintForCurveStep(Hand handType, Stage stage) {
    ShowCurveTutorialHand(handType, stage);
    ShowHint("Tutorial_Hint_Text_Curve_Aftertouch");
}

void TutorialMatchUI::ShowInitialShotTutorialHand(Hand handType, const Vector3& ballPosition,
                                                  const Vector3& circleTargetPosition,
                                                  const Vector3& curveTutorialTargetPosition, Stage stage,
                                                  bool shouldHaveCurveTarget, bool shouldHaveBigTarget,
                                                  bool shouldHitCircleTarget) {
    if (handType == Hand::Hidden)
        return HideHand();
    handFlickSpeedMultiplier = handType == Hand::Fast   ? HandFastSpeedMultiplier
                               : handType == Hand::Slow ? HandSlowSpeedMultiplier
                                                        : HandAverageSpeedMultiplier;
    std::optional<Vector3> aim;
    if (stage == Stage::NoTarget)
        aim = ScreenCentre;
    if (shouldHitCircleTarget)
        aim = ViewportPoint(circleTargetPosition);
    if (shouldHaveBigTarget)
        aim = ScreenCentre;
    if (shouldHaveCurveTarget)
        aim = ViewportPoint(curveTutorialTargetPosition);
    if (aim) {
        handStartPosition = ViewportPoint(ballPosition);
        handEndPosition = handStartPosition + 0.3f * Normalized(*aim - handStartPosition);
    }
    StartHand();
}

void TutorialMatchUI::ShowCurveTutorialHand(Hand handType, Stage stage) {
    if (handType == Hand::Hidden)
        return HideHand();
    handFlickSpeedMultiplier = HandAverageSpeedMultiplier;
    handStartPosition = {0.2f, 0.25f, 0};
    handEndPosition = {0.8f, 0.25f, 0};
    if (stage == Stage::StopTimeForCurveWithWallRight)
        std::swap(handStartPosition, handEndPosition);
    StartHand();
}

// --- The hand ---

void TutorialMatchUI::StartHand() {
    handRendererPivot->SetVisibleEnabledAndIncludeInLayout(true);
    SetHandSize(HandSizeNormal);
    StopAllRoutines();
    StartRoutine(MoveHand());
}

Routine TutorialMatchUI::MoveHand() {
    while (true) {
        SetHandSize(HandSizeBig);
        SetHandPosition(handStartPosition);
        co_yield WaitForRealSeconds(0.4f);
        co_yield ResizeHand(HandSizeBig, HandSizeNormal, 0.25f);
        co_yield WaitForRealSeconds(0.1f);
        co_yield MoveHand(handStartPosition, handEndPosition, FlickDuration());
        co_yield WaitForRealSeconds(0.6f);
        SetHandPosition(handStartPosition);
    }
}

Routine TutorialMatchUI::MoveHand(Vector3 start, Vector3 end, float duration) {
    for (float v = 0; v < 1;) {
        v += Time::UnscaledDelta() / duration;
        SetHandPosition(Lerp(start, end, std::min(v, 1.0f)));
        co_yield nullptr;
    }
}

Routine TutorialMatchUI::ResizeHand(float startSize, float endSize, float duration) {
    for (float v = 0; v < 1;) {
        v += Time::UnscaledDelta() / duration;
        SetHandSize(SmoothStep(startSize, endSize, v));
        co_yield nullptr;
    }
}

void TutorialMatchUI::SetHandPosition(const Vector3& position) {
    // The screen is larger than the room that notches leave.
    const Rect room = handRendererPivot->Parent()->ScreenRectangle();
    const float x = position.x * float(Screen::Width());
    const float y = (1 - position.y) * float(Screen::Height());
    const Ref<NLayoutSettings> place = handRendererPivot->LayoutSettings();
    place->LeftOffset.SetRelative((x - room.x) / room.width);
    place->BottomOffset.SetRelative((room.y + room.height - y) / room.height);
    handRendererPivot->Parent()->ForceResize();
}

void TutorialMatchUI::SetHandSize(float size) {
    const Dimension side(size, 0);
    handRendererPivot->Resize(side, side);
    handRendererPivot->Parent()->ForceResize();
}

// --- The outcome ---

void TutorialMatchUI::AnimateSuccessFailText(bool isSuccessful) {
    StartRoutine(AnimateSuccessFailTextAnim(isSuccessful ? successText : failText));
}

Routine TutorialMatchUI::AnimateSuccessFailTextAnim(Ref<NComponent> text) {
    const float height = Dimension(141, 0);
    text->SetHeight(0);
    outcomeBackground->SetVisible(true);
    text->Parent()->ForceResize();
    for (float v = 0; v < 1;) {
        v += 5 * Time::UnscaledDelta();
        outcomeBackground->SetHeight(SmoothStep(0, height, v));
        outcomeBackground->Parent()->ForceResize();
        co_yield nullptr;
    }
    text->SetVisible(true);
    for (float v = 0; v < 1;) {
        v += 5 * Time::UnscaledDelta();
        text->SetHeight(Lerp(0, height, v));
        text->Parent()->ForceResize();
        co_yield nullptr;
    }
}
