#pragma once

#include "squad/packs/HomeScreenMatchPackRenderer.h"

class BallMeshComponent;
class NComponent6D;
class NProgressBar;

// The home screen's packs, free, for goals and for matches, and the ball in use.
class HomePacks final : public NGroup {
public:
    // Around the claim of a free pack: before the server is asked, and when all of it has been seen or nothing was given.
    inline static const EventType ClaimingFreePack = Kavrin::Util::EventManagement::EventManager::CreateEventType("ClaimingFreePack");
    inline static const EventType FreePackDone = Kavrin::Util::EventManagement::EventManager::CreateEventType("FreePackDone");

    const Ref<NGroup>& FreePack() const { return FreePackGroup; }
    // Also when nothing has changed but the clock.
    void Refresh();

protected:
    void OnStart() override;

private:
    void ShowBall() { BallContainer->SetVisible(true); }
    void HideBall() { BallContainer->SetVisible(false); }
    void SetupBall();
    void FitBall();
    void UpdateFreePackTime();
    void UpdateGoalPackTime();
    void RefreshMatchPacks();
    void OnClaimFreePackClicked();
    void OnClaimGoalPackClicked();
    void ClaimGoalPack(const std::optional<VideoWatchedInfo>& video);
    void Done(PackType type);
    void Opened(const Ref<NGroup>& slot, PackType type, const std::optional<OpenedPack>& opened);

    Ref<NGroup> BallSpot; // with its shadow
    Ref<NGroup> BallContainer;
    Ref<NGroup> FreePackGroup;
    Ref<UISprite> FreePackBackground;
    Ref<UILabel> FreePackTimer;
    Ref<NComponent> FreePackTimerGroup;
    Ref<NComponent> OpenFreePack;
    Ref<NComponent> FreePackGlow;
    Ref<NComponent> FreePack1;
    Ref<NComponent> FreePack2;
    Ref<NGroup> GoalsPackGroup;
    Ref<UISprite> GoalPackBackground;
    Ref<UILabel> GoalsPackProgressLabel;
    Ref<NProgressBar> GoalsPackProgress;
    Ref<NGroup> GoalsPackHint; // what fills it
    Ref<NGroup> CollectButton;
    Ref<UILabel> GoalPackTimer;
    Ref<NComponent> GoalPackTimerGroup;
    Ref<NComponent> GoalPackGlow;
    Ref<NComponent6D> GoalPackParticleHolder;
    Ref<NComponent> GoalPackIcon;
    std::vector<Ref<HomeScreenMatchPackRenderer>> MatchPackRenderers;
    Ref<BallMeshComponent> ballComponent;
    std::vector<RoutineHandle> matchPackAnimations;

    REFLECTED(HomePacks);
};
