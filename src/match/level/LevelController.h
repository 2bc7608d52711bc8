#pragma once

#include "match/level/WallPlayerController.h"
#include "records/squad/BallRecords.h"

// Puts up the wall for each shot.
class LevelController final : public Component {
    REFLECTED(LevelController);

public:
    // With a ball that disables the wall its players stand there, but can be seen and shot through.
    void OnScenarioStarted(const WallPlayers& wallPlayerPositions, const Vector3& newBallPosition,
                           const BallInfo& currentBallInfo, bool shouldWallBeActive);
    // The players move by themselves.
    void TickUpdate() {}
    void OnBallShot();
    void OnScenarioFinished(ScenarioOutcomes outcome);

private:
    void RemoveWall();

    Ref<WallPlayerController> wallPlayerTemplate;
    std::vector<Ref<WallPlayerController>> wallPlayers;
};
