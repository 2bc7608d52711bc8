#include "MatchTest.h"

#include "match/controllers/MatchControllerManager.h"

// Counts what the scene's root asks of a mode's controller.
class CountingController final : public BaseMatchController {
    REFLECTED(CountingController);

public:
    void TickUpdate() override { ++ticks; }
    void Obliterate() override { ++ends; }

    inline static int ticks = 0;
    inline static int ends = 0;
};
DESCRIBE(CountingController) { type.Base<BaseMatchController>(); }

TEST_F(MatchTest, TheSceneRunsTheControllerOfTheMode) {
    MatchControllerManager::SetInitializer(MatchMode::PvP, [](MatchControllerManager& scene) {
        return Ref<BaseMatchController>(scene.GetSceneObject().AddComponent<CountingController>());
    });
    const auto play = [this](MatchMode mode) {
        MatchControllerManager::MatchMode = mode;
        const Ref<SceneObject> root = SceneObject::Create("Battle");
        root->AddComponent<MatchControllerManager>();
        Step(5);
        Destroy(root.Get());
        Step();
    };
    for (const MatchMode mode : {MatchMode::None, MatchMode::Single, MatchMode(8)})
        play(mode);
    EXPECT_EQ(CountingController::ticks, 0);
    play(MatchMode::PvP);
    EXPECT_GE(CountingController::ticks, 5);
    EXPECT_EQ(CountingController::ends, 1);
    EXPECT_EQ(log.Count(LogLevel::Error) + log.Count(LogLevel::Exception), 0);
}
