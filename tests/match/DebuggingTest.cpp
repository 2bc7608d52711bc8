#include "MatchTest.h"

#include "match/debugging/BattleDebugging.h"
#include "match/debugging/DebugPlayerRenderer.h"
#include "match/level/WallPlayerController.h"
#include "platform/scene/SceneManager.h"
#include "squad/cards/Player.h"
#include "ui/controls/NTextField.h"
#include "ui/input/TextInputEvents.h"

namespace {

TEST_F(MatchTest, DevelopersSwitchPartsOfTheBattleSceneOff) {
    SceneManager::Load("NewBattle");
    Step(2);
    const auto isShown = [](const char* path) {
        const Ref<SceneObject> object = SceneObject::Find(path);
        return object && object->IsActiveInHierarchy();
    };
    for (const auto& [enable, path] : std::initializer_list<std::pair<void (*)(bool), const char*>>{
             {&BattleDebugging::EnableCrowds_Part1, "/Stadium/Crowds_Part1"},
             {&BattleDebugging::EnableCrowds_Part2, "/Stadium/Crowds_Part2"},
             {&BattleDebugging::EnableGrass, "/Stadium/Grass"},
             {&BattleDebugging::EnableStadium_Part1, "/Stadium/Stadium_Part1"},
             {&BattleDebugging::EnableSky, "/Stadium/Sky"},
             {&BattleDebugging::EnableGoal, "/Stadium/Goal"},
             {&BattleDebugging::Enablestadium_grassLines_02, "/Stadium/stadium_grassLines_02"},
             {&BattleDebugging::EnableLights1, "/Stadium/Lights1"},
             {&BattleDebugging::EnableLights, "/Stadium/Lights"},
             {&BattleDebugging::EnableGoalKeeper, "/Goalkeeper"},
             {&BattleDebugging::EnableUI, "/Interface"},
             {&BattleDebugging::EnableUI, "/Header"}}) {
        EXPECT_TRUE(isShown(path)) << path;
        enable(false);
        EXPECT_FALSE(isShown(path)) << path;
        enable(true);
        EXPECT_TRUE(isShown(path)) << path;
    }
    BattleDebugging::EnableViewTestShaders(false); // it has none

    const Ref<SceneObject> player = SceneObject::Create("Player");
    player->AddComponent<WallPlayerController>();
    BattleDebugging::EnablePlayers(false);
    EXPECT_FALSE(player->IsActiveInHierarchy());
    BattleDebugging::EnablePlayers(true);
    EXPECT_TRUE(player->IsActiveInHierarchy());
}

TEST_F(MatchTest, ACardsLevelIsTypedIn) {
    const auto renderer = CloneComponent(*AssetStore::Get().Load<DebugPlayerRenderer>("match/debugging/player"));
    const auto data = MakePtr<DebugPlayerRenderer::DebugPlayerData>();
    data->Player = Player::TutorialShooter();
    data->NewLevel = 3;
    renderer->SetData(data);
    const Ref<NTextField> field = renderer->GetComponentInChildren<NTextField>();
    EXPECT_EQ(field->Text(), "3");
    for (const char* const text : {"12", "12a", ""}) {
        field->SetText(text);
        Kavrin::Events::TextSubmittedArgs args(field, text, true);
        field->Dispatch(TextInputEvents::OnTextSubmitted, args);
        EXPECT_EQ(data->NewLevel, 12) << text;
    }
}

} // namespace
