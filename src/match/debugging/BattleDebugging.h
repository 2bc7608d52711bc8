#pragma once

#include "platform/base/Reflect.h"
#include "platform/scene/Component.h"

// Switches parts of the battle scene on and off, for developers who look for what costs time or gets in the way.
class BattleDebugging final : public Component {
public:
    // The running scene's; none elsewhere.
    inline static Ref<BattleDebugging> I;

    static void EnableCrowds_Part1(bool enable);
    static void EnableCrowds_Part2(bool enable);
    static void EnableGrass(bool enable);
    static void EnableStadium_Part1(bool enable);
    static void EnableSky(bool enable);
    static void EnableGoal(bool enable);
    static void Enablestadium_grassLines_02(bool enable);
    static void EnableLights1(bool enable);
    static void EnableLights(bool enable);
    static void EnableViewTestShaders(bool enable);
    static void EnableGoalKeeper(bool enable);
    // The wall that stands there now.
    static void EnablePlayers(bool enable);
    static void Enable_3DView(bool enable);
    static void EnableUI(bool enable);

    // None where the scene lacks them.
    Ref<SceneObject> Crowds_Part1;
    Ref<SceneObject> Crowds_Part2;
    Ref<SceneObject> Grass;
    Ref<SceneObject> Stadium_Part1;
    Ref<SceneObject> Sky;
    Ref<SceneObject> Goal;
    Ref<SceneObject> stadium_grassLines_02;
    Ref<SceneObject> Lights1;
    Ref<SceneObject> Lights;
    Ref<SceneObject> ViewTestShaders;
    Ref<SceneObject> GoalKeeper;
    Ref<SceneObject> _3DView;
    Ref<SceneObject> UI;
    Ref<SceneObject> Header;

protected:
    void HandleWake() override { I = Ref<BattleDebugging>(this); }

    REFLECTED(BattleDebugging);
};
