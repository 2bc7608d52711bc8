/*
 * Checks the frame counter and the log switches that are saved for the next start. Step supplies
 * frames of known length, and scratch folders take the files that the commands write.
 */
#include "EngineTest.h"

#include "engine/debug/FPSCounter.h"
#include "engine/debug/LoggerCommands.h"
#include "platform/device/Folders.h"

namespace {

struct Scratch {
    ScratchFolders folders;
};
// Scratch stands first because bases are built in order: the folders exist before the engine
// starts and go only after it has ended.
class DebugTools : Scratch, public EngineTest {};

TEST_F(DebugTools, CountFrames) {
    const Ref<FPSCounter> counter = SceneObject::Create("Counter")->AddComponent<FPSCounter>();
    std::vector<float> measured;
    counter->FpsUpdated += Bind(this, [&](Ref<FPSCounter>, FPSCounter::FpsEventArguments args) { measured.push_back(args.Fps); });
    EXPECT_EQ(counter->Fps(), 15);
    Step(1, 0.25);
    // Drops the frame already counted. Four frames of 0.25 s then fill one second, so three report
    // nothing and the fourth reports 4.
    counter->ResetMeasuring();
    Step(3, 0.25);
    EXPECT_TRUE(measured.empty());
    Step(1, 0.25);
    EXPECT_THAT(measured, testing::ElementsAre(testing::FloatNear(4, 0.01f)));
}

TEST_F(DebugTools, KeepTheLogsSwitchesForTheNextStart) {
    EXPECT_EQ(LoggerCommands::GetOverrideConfig(), "Override file doesn't exist");
    LoggerCommands::ChangeLogConfig("Ball", false, true, true);
    LoggerCommands::SaveConfigAsOverride();
    EXPECT_THAT(LoggerCommands::GetOverrideConfig(), testing::HasSubstr("\"Tag\": \"Ball\""));
    LoggerCommands::DeleteOverrideConfig();
    // The second call finds no file left and must cope with that.
    LoggerCommands::DeleteOverrideConfig();
    EXPECT_EQ(LoggerCommands::GetOverrideConfig(), "Override file doesn't exist");
}

TEST_F(DebugTools, TestTheWayOfFatalErrors) {
    LoggerCommands::LogException();
    int seen = 0;
    for (const LogCollector::Line& line : log.Lines())
        seen += line.text.starts_with("Fatal error found FATAL ERROR");
    EXPECT_EQ(seen, 2);
}

} // namespace
