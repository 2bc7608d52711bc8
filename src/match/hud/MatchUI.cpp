#include "match/hud/MatchUI.h"

#include "core/easing/EasingFunctions.h"
#include "engine/tweens/NAnimator.h"
#include "events/freekick/FreeKickMatchUI.h"
#include "events/saga/SagaMatchUI.h"
#include "events/tutorial/TutorialMatchUI.h"
#include "match/solo/SinglePlayerMatchUI.h"
#include "pvp/match/PvPMatchUI.h"
#include "pvp/friends/AsyncChallengeMatchUI.h"
#include "ui/components/NGroup.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Util::Easing::EasingFunctions;
using Kavrin::Util::EngineLib::NAnimation;
using Kavrin::Util::EngineLib::NAnimator;

DESCRIBE(MatchUI) {
    type.Base<BehaviourProxy>()
        .PrivateField("rootComponent", &MatchUI::rootComponent)
        .PrivateField("SinglePlayerMatchUI", &MatchUI::singlePlayerMatchUI)
        .PrivateField("FreeKickMatchUI", &MatchUI::freeKickMatchUI)
        .PrivateField("SagaMatchUI", &MatchUI::sagaMatchUI)
        .PrivateField("TutorialMatchUI", &MatchUI::tutorialMatchUI)
        .PrivateField("PvPMatchUI", &MatchUI::pvpMatchUI)
        .PrivateField("AsyncChallengeMatchUI", &MatchUI::asyncChallengeMatchUI);
}

Ref<NGroup>& MatchUI::Root() {
    static auto& root = *new Ref<NGroup>;
    return root;
}

void MatchUI::HandleWake() { Root() = rootComponent; }

void MatchUI::HandleDestroy() {
    if (Root() == rootComponent)
        Root() = nullptr;
    BehaviourProxy::HandleDestroy();
}

template <class T>
Ref<T> MatchUI::MadeOnce(Ref<T>& display, const Ref<T>& source) {
    if (!display)
        display = rootComponent->InstantiateChild(source);
    return display;
}

Ref<SinglePlayerMatchUI> MatchUI::SinglePlayerUI() { return MadeOnce(singlePlayerUI, singlePlayerMatchUI); }
Ref<FreeKickMatchUI> MatchUI::GetFreeKickMatchUI() { return MadeOnce(freeKickUI, freeKickMatchUI); }
Ref<SagaMatchUI> MatchUI::GetSagaMatchUI() { return MadeOnce(sagaUI, sagaMatchUI); }
Ref<TutorialMatchUI> MatchUI::GetTutorialMatchUI() { return MadeOnce(tutorialUI, tutorialMatchUI); }
Ref<PvPMatchUI> MatchUI::PvpMatchUI() { return MadeOnce(pvpUI, pvpMatchUI); }
Ref<AsyncChallengeMatchUI> MatchUI::GetAsyncChallengeMatchUI() { return MadeOnce(asyncChallengeUI, asyncChallengeMatchUI); }

void MatchUI::AnimateLabel(Ptr<NAnimation>& animation, const Ref<NComponent>& points, const Ref<UILabel>& score,
                           const std::string& endText, float startOffset, float endOffset) {
    NAnimator::StopAndClearAnimation(animation);
    const auto moveTo = [points](float offset) {
        points->LayoutSettings()->TopOffset.SetRelative(offset);
        points->Parent()->ForceResize();
    };
    points->SetAlpha(1);
    points->SetVisible(true);
    moveTo(startOffset);
    animation = NAnimator::AddAnimation(
        Bind(&*points, [points, moveTo, startOffset, endOffset](float progress) {
            moveTo(LerpUnclamped(startOffset, endOffset, progress));
            points->SetAlpha(1 - 0.6f * progress);
        }),
        EasingFunctions::EaseInOutSine, 0, 1, 0.7f, 0, 0.3f, NAnimator::AnimationType::Once,
        Bind(&*points, [points, score, endText, moveTo, startOffset] {
            if (!score)
                return;
            score->SetText(endText);
            moveTo(startOffset);
            points->SetVisible(false);
        }));
}
