#include "match/level/LevelController.h"

#include "platform/scene/SceneObject.h"

DESCRIBE(LevelController) {
    type.Base<Component>().PrivateField("wallPlayerTemplate", &LevelController::wallPlayerTemplate);
}

void LevelController::OnScenarioStarted(const WallPlayers& wallPlayerPositions, const Vector3& newBallPosition,
                                        const BallInfo& currentBallInfo, bool shouldWallBeActive) {
    RemoveWall();
    if (!shouldWallBeActive)
        return;
    for (const WallPlayerDefinition& definition : wallPlayerPositions.players) {
        const Ref<WallPlayerController> player = CloneComponent(*wallPlayerTemplate);
        player->GetTransform().SetPosition(definition.position);
        player->SetupPlayer(newBallPosition, currentBallInfo.matchInfluenceInfo.disablesWall, definition,
                            wallPlayerPositions.attackerJersey, wallPlayerPositions.defenderJersey);
        wallPlayers.push_back(player);
    }
}

void LevelController::OnBallShot() {
    for (const Ref<WallPlayerController>& player : wallPlayers)
        player->OnBallShot();
}

void LevelController::OnScenarioFinished(ScenarioOutcomes) { RemoveWall(); }

void LevelController::RemoveWall() {
    for (const Ref<WallPlayerController>& player : wallPlayers)
        if (player)
            Destroy(&player->GetSceneObject());
    wallPlayers.clear();
}
