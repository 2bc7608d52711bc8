#include "match/debugging/BattleDebugging.h"

#include "match/level/WallPlayerController.h"
#include "platform/scene/SceneObject.h"

DESCRIBE(BattleDebugging) {
    type.Base<Component>()
        FIELDS(BattleDebugging, Crowds_Part1, Crowds_Part2, Grass, Stadium_Part1, Sky, Goal, stadium_grassLines_02,
               Lights1, Lights, ViewTestShaders, GoalKeeper, _3DView, UI, Header);
}

static void Switch(Ref<SceneObject> BattleDebugging::*object, bool enable) {
    if (const Ref<BattleDebugging>& scene = BattleDebugging::I; scene && (*scene).*object)
        ((*scene).*object)->SetActive(enable);
}

void BattleDebugging::EnableCrowds_Part1(bool enable) { Switch(&BattleDebugging::Crowds_Part1, enable); }
void BattleDebugging::EnableCrowds_Part2(bool enable) { Switch(&BattleDebugging::Crowds_Part2, enable); }
void BattleDebugging::EnableGrass(bool enable) { Switch(&BattleDebugging::Grass, enable); }
void BattleDebugging::EnableStadium_Part1(bool enable) { Switch(&BattleDebugging::Stadium_Part1, enable); }
void BattleDebugging::EnableSky(bool enable) { Switch(&BattleDebugging::Sky, enable); }
void BattleDebugging::EnableGoal(bool enable) { Switch(&BattleDebugging::Goal, enable); }
void BattleDebugging::Enablestadium_grassLines_02(bool enable) { Switch(&BattleDebugging::stadium_grassLines_02, enable); }
void BattleDebugging::EnableLights1(bool enable) { Switch(&BattleDebugging::Lights1, enable); }
void BattleDebugging::EnableLights(bool enable) { Switch(&BattleDebugging::Lights, enable); }
void BattleDebugging::EnableViewTestShaders(bool enable) { Switch(&BattleDebugging::ViewTestShaders, enable); }
void BattleDebugging::EnableGoalKeeper(bool enable) { Switch(&BattleDebugging::GoalKeeper, enable); }
void BattleDebugging::Enable_3DView(bool enable) { Switch(&BattleDebugging::_3DView, enable); }

void BattleDebugging::EnablePlayers(bool enable) {
    for (const Ref<WallPlayerController>& player : FindAll<WallPlayerController>(true))
        player->GetSceneObject().SetActive(enable);
}

void BattleDebugging::EnableUI(bool enable) {
    Switch(&BattleDebugging::UI, enable);
    Switch(&BattleDebugging::Header, enable);
}
