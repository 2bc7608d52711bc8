#pragma once

#include "analytics/tracking/TXAnalytics.h"
#include "engine/components/BehaviourProxy.h"
#include "match/controllers/IMatchModel.h"
#include "match/targets/TargetRenderer.h"

#include <memory>

class Sound;
namespace Kavrin::Audio {
class AudioClipBank;
}

// What the controllers of all modes share. A controller drives the actors of the battle scene: in every frame input,
// wall, ball, camera, targets, goalkeeper and crowd, in this order.
class BaseMatchController : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher {
    REFLECTED(BaseMatchController);

public:
    virtual void TickUpdate() = 0;
    // The end of the mode.
    virtual void Obliterate() = 0;

    // Those that a ball goes through at this place in the goal, in their order. They are marked as hit.
    std::vector<Ref<TargetRenderer>> GetTargetsHit(const std::vector<Ref<TargetRenderer>>& listOfTargets,
                                                   const Vector3& ballPosition) const;
    // The first target decides.
    GoalType CheckGoalType(const std::vector<Ref<TargetRenderer>>& targetsHit) const;

    // Completes the record of the shot and sends it.
    virtual void TrackShot(const IMatchModel& matchModel, bool isTutorial);
    virtual void SetTrackShotParamsAfterGoal(const Vector3& ballPositionWhereGoalWasScorred, GoalType goalType,
                                             bool wasExtraLifeEarned, double curveMagnitude);

    // Measures how long the match takes, from two frames later on.
    void StartStopwatch();
    // Sends the result. Nothing when none is running.
    void StopStopwatch(MatchMode mode);

protected:
    // What is known of the current shot. Every shot begins with a new one.
    TXAnalytics::TrackShotParams TrackShotParamsObject;

    // By its name in the bank.
    static void PlaySound(Ref<Sound> Kavrin::Audio::AudioClipBank::*clip);
    // The stadium's murmur, as long as the match takes.
    static void PlayCrowdLoop();

    void HandleStart() override;
    void HandleDestroy() override;

private:
    void OnApplicationEnteredBackground() { applicationEnteredBackground = true; }

    bool applicationEnteredBackground = false;
    std::shared_ptr<std::optional<double>> matchDurationSw; // when it began, in seconds of the clock
};
