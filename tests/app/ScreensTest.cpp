#include "InterfaceCheck.h"

#include "engine/startup/AppInitializer.h"
#include "platform/app/EngineHost.h"
#include "platform/assets/AssetStore.h"
#include "platform/base/Log.h"
#include "platform/device/Folders.h"
#include "platform/render/Camera.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/SceneObject.h"
#include "tools/show/Devices.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NRoot.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/core/UIBasePanel.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"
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
        if (scene.path.ends_with("NewRoot") || scene.path.ends_with("Download"))
            continue; // start the game, see the journeys; and wait for a download
        ASSERT_TRUE(SceneManager::Load(scene.path.substr(scene.path.rfind('/') + 1)));
        Check(scene.path);
    }
    for (const LogCollector::Line& line : log.Lines())
        if (line.level == LogLevel::Error || line.level == LogLevel::Exception)
            ADD_FAILURE() << line.text;
}

// So that the walk above can be trusted.
class InterfaceCheckTest : public ScreensTest {};

TEST_P(InterfaceCheckTest, EveryFaultIsFound) {
    const Ref<NRoot> root = PlaceOnPage(*AssetStore::Get().Load<SceneObject>("ui/screen"));
    const Ref<NGroup> page = root->GetTransform().Find("Page")->GetComponent<NGroup>();
    const auto add = [&page](const char* name, float top, float left) {
        const Ref<NComponent> button = GuiUtil::InstantiateNComponent(page, "ui/button");
        button->SetName(name);
        const Ref<NLayoutSettings> settings = button->AddSettings<NLayoutSettings>();
        settings->TopOffset.SetAbsoluteDimension({top, 0});
        settings->LeftOffset.SetAbsoluteDimension({left, 0});
        return button;
    };
    add("Good", 20, 20);
    add("Small", 200, 20)->NBaseComponent::Resize(100, 40);
    add("Beyond", 400, -50);
    add("Below", 600, 20);
    add("Above", 650, 60);
    const Ref<NComponent> wrong = add("Wrong", 800, 20);
    wrong->GetTransform().Find("Face")->GetComponent<UISprite>()->SetSpriteName("nobody");
    wrong->GetTransform().Find("Caption")->GetComponent<UILabel>()->SetText(std::string(400, 'W'));
    add("UnderTheNotch", -40, 300);
    page->ForceResize();
    host.Step(4);

    std::string faults;
    for (const std::string& fault : InterfaceCheck(device).FindFaults())
        faults += fault + "\n";
    for (const char* expected : {"Small: the button is too small", "Beyond: the button leaves the screen", "overlap",
                                 "Wrong/Face: there is no sprite \"nobody\"", "Wrong/Caption: the text",
                                 "UnderTheNotch: the button lies under the notch"})
        EXPECT_NE(faults.find(expected), faults.npos) << expected;
    EXPECT_EQ(faults.find("Good"), faults.npos);
    if (HasFailure())
        std::cerr << faults;
}

constexpr auto NameOf = [](const auto& info) {
    return std::string(Device::All()[std::size_t(std::get<0>(info.param))].name) + "_" + std::get<1>(info.param);
};
INSTANTIATE_TEST_SUITE_P(, ScreensTest, testing::Combine(testing::Range(0, 4), testing::Values("en_US", "de_DE")), NameOf);
INSTANTIATE_TEST_SUITE_P(Languages, ScreensTest,
                         testing::Combine(testing::Values(0),
                                          testing::Values("da_DK", "es_ES", "fr_FR", "id_ID", "it_IT", "ja_JP", "ko_KR", "nb_NO",
                                                          "nl_NL", "pl_PL", "pt_BR", "ru_RU", "tr_TR", "vi_VN", "zh_CN", "zh_TW")),
                         NameOf);

TEST_P(InterfaceCheckTest, PagesLeaveNothingBehind) {
    const auto openAndClose = [this] {
        for (const char* name : {"rows", "layouts", "states", "depth"}) {
            const Ref<NRoot> page = PlaceOnPage(*AssetStore::Get().Load<SceneObject>(std::string("ui/gallery/") + name));
            host.Step(3);
            Destroy(&page->GetSceneObject());
            host.Step(2);
        }
        return std::array{FindAll<Transform>(true).size(), FindAll<UIBasePanel>(true).size(), FindAll<Camera>(true).size(),
                          FindAll<Component>(true).size(), std::size_t(NRoot::AllInstances().Count())};
    };
    const auto once = openAndClose();
    for (int i = 0; i < 18; ++i)
        openAndClose();
    EXPECT_EQ(openAndClose(), once);
}

INSTANTIATE_TEST_SUITE_P(, InterfaceCheckTest, testing::Values(std::tuple(1, "en_US")));

} // namespace
