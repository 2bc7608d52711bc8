#pragma once

#include "match/ball/BallController.h"
#include "match/camera/CameraController.h"
#include "match/controllers/BaseMatchController.h"
#include "match/keeper/GoalkeeperController.h"
#include "match/level/LevelController.h"
#include "match/stadium/ArenaLight.h"
#include "match/stadium/FansController.h"
#include "match/targets/SpecialTargetSpawnController.h"
#include "match/hud/MatchUI.h"
#include "match/targets/TargetController.h"

// The root of the battle scene. Holds the actors, and runs the controller of the match's mode.
class MatchControllerManager final : public Component {
    REFLECTED(MatchControllerManager);

public:
    inline static ::MatchMode& MatchMode = IMatchModel::ModeOfScene;

    // Finds a mode's controller in the scene and makes it ready with its model, its HUD and the actors.
    using Initializer = Ref<BaseMatchController> (*)(MatchControllerManager& scene);
    // Modes without one start none.
    static void SetInitializer(::MatchMode mode, Initializer initializer);

    const Ref<LevelController>& Level() const { return levelController; }
    const Ref<InputController>& Input() const { return inputController; }
    const Ref<BallController>& Ball() const { return ballController; }
    const Ref<CameraController>& Camera() const { return cameraController; }
    const Ref<TargetController>& Targets() const { return targetController; }
    const Ref<GoalkeeperController>& Goalkeeper() const { return goalkeeperController; }
    const Ref<FansController>& Fans() const { return fansController; }
    // None in scenes that only show the pitch.
    const Ref<::Arenas>& Arenas() const { return arenas; }
    const Ref<MatchUI>& UI() const { return matchUi; }

protected:
    void HandleStart() override;
    void HandleUpdate() override;
    void HandleDestroy() override;

private:
    Ref<LevelController> levelController;
    Ref<InputController> inputController;
    Ref<BallController> ballController;
    Ref<CameraController> cameraController;
    Ref<TargetController> targetController;
    Ref<GoalkeeperController> goalkeeperController;
    Ref<FansController> fansController;
    Ref<SpecialTargetSpawnController> specialTargetSpawnController;
    Ref<::Arenas> arenas;
    Ref<MatchUI> matchUi;

    Ref<BaseMatchController> matchController;
};
