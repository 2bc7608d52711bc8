#include "EngineTest.h"

#include "engine/components/KeepAcrossScenes.h"
#include "engine/scenes/NSceneManager.h"
#include "engine/scenes/Navigation.h"
#include "engine/tools/NTools.h"

using namespace Kavrin::Util::EngineLib;
using testing::ElementsAre;

namespace {

class SceneChanges : public EngineTest {
protected:
    void Load(const std::string& name, SceneLoadMode mode) {
        NSceneManager::Instance().LoadSceneAsync(name, mode, Bind([this, name] { events.push_back(name + " loaded"); }),
                                                 Bind([this, name] { events.push_back(name + " failed"); }));
    }

    std::vector<std::string> events;
};

TEST_F(SceneChanges, OverFramesTellWhetherTheyWorked) {
    const Ref<SceneObject> kept = SceneObject::Create("Kept");
    kept->AddComponent<KeepAcrossScenes>();
    NSceneManager::Instance().SceneUnload().Subscribe(
        Bind([this](Ref<Scene> scene) { events.push_back(scene->Name() + " goes"); }));
    Load("Next", SceneLoadMode::Additive);
    EXPECT_TRUE(NSceneManager::Instance().SceneLoadingInProgress());
    Step(3);
    EXPECT_FALSE(NSceneManager::Instance().SceneLoadingInProgress());
    Load("Next", SceneLoadMode::Single);
    Step(3);
    EXPECT_THAT(events, ElementsAre("Next loaded", "Empty goes", "Next goes", "Next loaded"));
    EXPECT_TRUE(kept);

    events.clear();
    Load("Nowhere", SceneLoadMode::Additive);
    Step(3);
    EXPECT_THAT(events, ElementsAre("Nowhere failed"));
    EXPECT_FALSE(NSceneManager::Instance().SceneLoadingInProgress());
    EXPECT_TRUE(log.Contains("SceneLoader could not load the Nowhere scene, check your build settings! Loading is done in "
                             "mode: Additive"));
}

TEST_F(SceneChanges, InstructionsCarryDataOnlyWhenThereIsSome) {
    SceneNavigationInstruction instruction(SceneNavigationInstruction::InstructionType::GoToTab, 3);
    EXPECT_FALSE(instruction.AdditionData());
    instruction.AddAdditionData(SceneNavigationInstruction::Subtab, Value::Of(2));
    EXPECT_EQ(instruction.AdditionData()->at("subtab").As<int>(), 2);
    EXPECT_THROW(instruction.AddAdditionData(SceneNavigationInstruction::Subtab, Value::Of(2)), ArgumentException);
}

TEST_F(SceneChanges, ToolsCopyFindAndNameObjects) {
    const Ref<SceneObject> parent = SceneObject::Create("Parent");
    parent->GetTransform().SetPosition({5, 0, 0});
    const Ref<SceneObject> copy = NTools::InstantiateTemplate(parent.Get(), "Striker");
    EXPECT_EQ(NTools::GetSceneObjectFullPath(*copy), "/Parent/Striker");
    EXPECT_EQ(copy->GetTransform().LocalPosition(), Vector3(0, 2, 0));
    EXPECT_THROW(NTools::InstantiateTemplate(parent.Get(), "Nothing"), Exception);

    SceneObject::Create("Other", &parent->GetTransform());
    const auto named = [](const Transform& child) { return child.Name() == "Other"; };
    EXPECT_EQ(NTools::FilterChildren(parent->GetTransform(), named).size(), 1u);
    EXPECT_EQ(NTools::FilterChildren(parent->GetTransform()).size(), 2u);

    EXPECT_FALSE(NTools::FindSceneObjectsWithLayer(9));
    copy->SetLayer(9);
    EXPECT_THAT(*NTools::FindSceneObjectsWithLayer(9), ElementsAre(copy));
    EXPECT_EQ(NTools::ParseInt(" -12 "), -12);
    EXPECT_FALSE(NTools::ParseInt("12.5") || NTools::ParseInt(""));
}

} // namespace
