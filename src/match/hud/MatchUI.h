#pragma once

#include "engine/components/BehaviourProxy.h"

class AsyncChallengeMatchUI;
class NComponent;
class NGroup;
class PvPMatchUI;
class FreeKickMatchUI;
class SagaMatchUI;
class SinglePlayerMatchUI;
class TutorialMatchUI;
class UILabel;

// The head-up display of the battle scene: makes that of the running mode when it is first asked for.
class MatchUI final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    // Popups hide all of it while they are open. None outside a match.
    static const Ref<NGroup>& RootComponent() { return Root(); }

    Ref<::SinglePlayerMatchUI> SinglePlayerUI();
    Ref<::FreeKickMatchUI> GetFreeKickMatchUI();
    Ref<::SagaMatchUI> GetSagaMatchUI();
    Ref<::TutorialMatchUI> GetTutorialMatchUI();
    Ref<::PvPMatchUI> PvpMatchUI();
    Ref<::AsyncChallengeMatchUI> GetAsyncChallengeMatchUI();

    // Points rise to the score, which takes the new text when they arrive. The offsets are shares of the height of the points'
    // parent, from its upper edge.
    static void AnimateLabel(Ptr<Kavrin::Util::EngineLib::NAnimation>& animation, const Ref<NComponent>& points,
                             const Ref<UILabel>& score, const std::string& endText, float startOffset, float endOffset);

protected:
    void HandleWake() override;
    void HandleDestroy() override;

private:
    static Ref<NGroup>& Root();

    template <class T>
    Ref<T> MadeOnce(Ref<T>& display, const Ref<T>& source);

    Ref<NGroup> rootComponent;
    // The templates.
    Ref<::SinglePlayerMatchUI> singlePlayerMatchUI;
    Ref<::FreeKickMatchUI> freeKickMatchUI;
    Ref<::SagaMatchUI> sagaMatchUI;
    Ref<::TutorialMatchUI> tutorialMatchUI;
    Ref<::PvPMatchUI> pvpMatchUI;
    Ref<::AsyncChallengeMatchUI> asyncChallengeMatchUI;
    // What was made of them.
    Ref<::SinglePlayerMatchUI> singlePlayerUI;
    Ref<::FreeKickMatchUI> freeKickUI;
    Ref<::SagaMatchUI> sagaUI;
    Ref<::TutorialMatchUI> tutorialUI;
    Ref<::PvPMatchUI> pvpUI;
    Ref<::AsyncChallengeMatchUI> asyncChallengeUI;

    REFLECTED(MatchUI);
};
