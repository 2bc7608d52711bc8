#include "app/commands/DefaultCommands.h"
#include "app/commands/SceneObjectCommands.h"
#include "engine/debug/Commands.h"
#include "engine/device/BatteryStatus.h"
#include "engine/startup/AppInitializer.h"
#include "platform/app/EngineHost.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/Folders.h"

#include <gmock/gmock.h>

namespace EngineLib = Kavrin::Util::EngineLib;
using testing::Contains;
using testing::HasSubstr;

namespace {

class CommandsTest : public testing::Test {
protected:
    CommandsTest() { Kavrin::Util::AppInitialization::AppInitializer::Start(); }

    static std::string Call(const char* command, std::vector<Value> arguments) {
        const MethodInfo* const found = Commands::Find(command);
        return found ? found->invoke(nullptr, arguments).ToString() : "no such command";
    }

    ScratchFolders folders;
    EngineHost host{EngineHost::Options{}};
};

TEST_F(CommandsTest, ObjectsAreMadeMovedAndTakenAway) {
    const Value name = Value::Of<std::string>("Lamp");
    Call("SceneObjectCommands.CreateSceneObject", {name});
    SceneObject::Create("Shade", &SceneObject::Find("/Lamp")->GetTransform());
    EXPECT_EQ(Call("SceneObjectCommands.MoveSceneObject", {name, Value::Of(1.0f), Value::Of(2.0f), Value::Of(3.0f)}), "");
    EXPECT_EQ(SceneObject::Find("Lamp")->GetTransform().Position(), Vector3(1, 2, 3));
    EXPECT_THAT(Commands::SuggestionsFor(*Commands::Find("SceneObjectCommands.MoveSceneObject"), 0), Contains("/Lamp/Shade"));

    const std::string type = Commands::SuggestionsFor(*Commands::Find("SceneObjectCommands.AddComponent"), 1).front();
    EXPECT_EQ(Call("SceneObjectCommands.AddComponent", {Value::Of<std::string>("Sofa"), Value::Of(type)}),
              "ERROR: Scene object by the name Sofa not found.");
    EXPECT_EQ(Call("SceneObjectCommands.AddComponent", {name, Value::Of<std::string>("Nonsense")}), "ERROR: Type Nonsense not found.");
    Call("SceneObjectCommands.AddComponent", {name, Value::Of<std::string>("FPSPerformances")});
    EXPECT_THAT(Call("SceneObjectCommands.DumpSceneObject", {name}), HasSubstr("FPSPerformances"));
    Call("SceneObjectCommands.RemoveClassFromScene", {Value::Of<std::string>("FPSPerformances")});
    host.Step();
    EXPECT_THAT(SceneObjectCommands::DumpSceneObject("Lamp"), testing::Not(HasSubstr("FPSPerformances")));

    EXPECT_EQ(DefaultCommands::DeactivateObject("la"), "Objects deactivated: 1");
    EXPECT_FALSE(SceneObject::Find("Lamp"));
    EXPECT_EQ(DefaultCommands::ActivateObject("sofa"), "Objects activated: 0");
    EXPECT_EQ(DefaultCommands::ActivateAllObjects(), "Activated all 1 objects.");
    EXPECT_TRUE(SceneObject::Find("Lamp"));
}

TEST_F(CommandsTest, ReadingsAreThoseOfTheDevice) {
    for (const auto& [bytes, text] : {std::pair(-5, "-5 B"), std::pair(1023, "1023 B"), std::pair(1024, "1.0KB"),
                                      std::pair(1536, "1.5KB"), std::pair(1048576, "1.0MB")})
        EXPECT_EQ(ProfilerCommands::HumanReadableByteCount(bytes), text);
    DeviceFacts facts = DeviceFacts::Find();
    facts.battery = Battery{.level = 0.4f};
    DeviceFacts::Set(facts);
    EXPECT_FLOAT_EQ(EngineLib::BatteryStatus::GetBatteryLevel(), 40);
    const EngineLib::BatteryStatusDescriptor status = EngineLib::BatteryStatus::GetBatteryLevelDescriptor();
    EXPECT_EQ(status.Current, 0);
    EXPECT_FLOAT_EQ(status.PowerLevel, 40);
}

} // namespace
