#include "InterfaceCheck.h"

#include "engine/startup/AppInitializer.h"
#include "platform/app/EngineHost.h"
#include "platform/assets/AssetStore.h"
#include "platform/base/Log.h"
#include "platform/device/Folders.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/SceneObject.h"
#include "tools/show/Devices.h"
#include "ui/components/NRoot.h"
#include "ui/screen/DisplayChangeMonitor.h"

#include <gmock/gmock.h>

namespace {

// Every screen on every device: what is shown is found by its file, so a new one needs no line here.
class ScreensTest : public testing::TestWithParam<std::tuple<int, const char*>> {
protected:
    ScreensTest() {
        device.Use();
        Kavrin::Util::AppInitialization::AppInitializer::Start();
        DisplayChangeMonitor::Instance();
        UseLanguage(std::get<1>(GetParam()));
    }

    void Check(const std::string& name) {
        constexpr int Frames = 4; // labels that fit themselves move others
        host.Step(Frames);
        for (const std::string& fault : InterfaceCheck(device).FindFaults())
            ADD_FAILURE() << name << ": " << fault;
    }

    const Device& device = Device::All()[std::size_t(std::get<0>(GetParam()))];
    ScratchFolders folders;
    EngineHost host{EngineHost::Options{}};
    LogCollector log;
};

TEST_P(ScreensTest, NothingIsCutMissingOrOutOfReach) {
    for (const AssetFile& file : AssetStore::Get().Files("template")) {
        if (!file.path.starts_with("ui/") && !file.path.starts_with("uitemplates/") && !file.path.starts_with("UITemplates/"))
            continue;
        const Ref<SceneObject> original = AssetStore::Get().Load<SceneObject>(file.path);
        ASSERT_TRUE(original) << file.path;
        const Ref<NRoot> root = PlaceOnPage(*original);
        if (!root)
            continue;
        Check(file.path);
        DestroyImmediate(&root->GetSceneObject());
        host.Step();
    }
    for (const AssetFile& scene : AssetStore::Get().Files("scene")) {
        ASSERT_TRUE(SceneManager::Load(scene.path.substr(scene.path.rfind('/') + 1)));
        Check(scene.path);
    }
    for (const LogCollector::Line& line : log.Lines())
        if (line.level == LogLevel::Error || line.level == LogLevel::Exception)
            ADD_FAILURE() << line.text;
}

INSTANTIATE_TEST_SUITE_P(, ScreensTest, testing::Combine(testing::Range(0, 4), testing::Values("en_US", "de_DE")),
                         [](const auto& info) {
                             return std::string(Device::All()[std::size_t(std::get<0>(info.param))].name) + "_" +
                                    std::get<1>(info.param);
                         });

} // namespace
