#pragma once

#include "match/controllers/BaseMatchController.h"
#include "match/controllers/MatchActors.h"
#include "match/controllers/MatchControllerManager.h"
#include "match/pitch/PitchSettings.h"

// Deals one shot after another, zone by zone, with wall, goalkeeper and targets growing harder: to try and to tune the
// ball, the goalkeeper and the camera. No match, no server.
class PitchController final : public BaseMatchController {
    REFLECTED(PitchController);

public:
    struct Shot {
        int number = 0;
        ZoneType zone{};
        BallType ballType = BallType::Default;
        Vector3 spot;
        int wallPlayers = 0;
        ScenarioOutcomes outcome = ScenarioOutcomes::NotDecided;
        GoalType goalType = GoalType::Regular;
        Vector3 crossing; // of a goal
        int points = 0;
        bool hitPost = false;
        bool hitWall = false;
        bool hitGoalkeeper = false;
    };

    // What decides a shot beside the swipe.
    struct Situation {
        int seed = 0; // of both generators
        int number = 1; // how far wall, goalkeeper and targets have grown
        ZoneType zone = ZoneType::CentralLeft;
        float goalkeeperStats = 50;

        REFLECT(Situation, seed, number, zone, goalkeeperStats);
    };

    // The battle scene opened for this mode runs a pitch. Draws the spots and the wall from this seed.
    static void TakeOver(MatchMode mode, int seed);

    // Whoever hears it may deal the next shot.
    Kavrin::Util::BaseLib::NDelegate<const Shot&> OnShotFinished;

    const Shot& CurrentShot() const { return shot; }
    int Score() const { return score; }
    int Goals() const { return goals; }
    float GoalkeeperStats() const { return keeperStats; }
    // Swipes count: the camera has come to the ball.
    bool IsPlaying() const { return isPlaying; }

    void TickUpdate() override;
    void Obliterate() override;

    // Begins with this shot at once.
    void Deal(const Situation& situation);

    // Takes changed values over, from the next shot on.
    void ReadSettings();

private:
    void Initialize(MatchControllerManager& scene);
    void StartShot(ZoneType zone);
    ZoneType NextZone() const;
    Routine FinishShotAfterDelay();
    void FinishShot();
    void GrowHarder(bool isGoal);
    void ClearPitch();

    void CalculateKick(InputController::InputData& data);
    void CalculateCurve(InputController::InputData& data);
    void OnBallShot();
    void OnGoalScored(Vector3 crossing);
    void OnOutOfBounds(Vector3 place);
    void OnPostHit();
    void OnGoalkeeperHit();
    void OnWallHit();
    void OnIntroFinished();

    static float Between(float worst, float best, float stats);

    Ref<PitchSettings> settings;
    MatchActors actors;

    Shot shot;
    std::vector<TargetDefinition> definitions; // of its targets
    bool isPlaying = false;
    int deals = 0;
    int score = 0;
    int goals = 0;
    double timeOfGoal = 0;
    int step = 1; // how far wall, goalkeeper and targets have grown
    int zonesDone = 0;
    int goalsInZone = 0;
    int shotsInZone = 0;
    int comboLength = 0;
    GoalType previousGoalType = GoalType::Regular;
    float keeperStats = 0;
};
