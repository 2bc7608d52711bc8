#include "app/downloads/WaitingForDownloadScreen.h"
#include "engine/startup/AppInitializer.h"
#include "platform/app/EngineHost.h"
#include "platform/base/Log.h"
#include "platform/device/Folders.h"
#include "platform/render/Screen.h"
#include "platform/scene/SceneObject.h"
#include "ui/components/NGroup.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/Popup.h"
#include "ui/popups/PopupManager.h"
#include "ui/render/text/UILabel.h"

#include <gtest/gtest.h>

namespace {

// Answers when the test says so.
struct Part final : Kavrin::Util::Download::IFetchableResource {
    void Fetch(Handler success, Handler error) override { ++tries, succeed = success, fail = error; }
    bool IsCached() const override { return false; }
    std::int64_t DownloadedBytes() const override { return 0; }
    std::string Name() const override { return "part"; }
    Kavrin::Util::Download::FetchStatus Status() const override { return {}; }

    Handler succeed;
    Handler fail;
    int tries = 0;
};

TEST(DownloadScreen, TriesThreeTimesThenAsks) {
    ScratchFolders folders;
    LogCollector log;
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    const auto first = MakePtr<Part>();
    const auto second = MakePtr<Part>();
    bool isDone = false;
    const auto fetcher = MakePtr<BatchFetcher>(BatchFetcher::Resources{first, second});
    WaitingForDownloadScreen::Show(fetcher, Bind([&isDone] { isDone = true; }));
    // A phone that is longer than the picture of the stadium.
    EngineHost host({.scene = "Download", .screen = Screen::Options{.width = 270, .height = 660, .headless = true}});
    host.Step(30);
    const Color32 lowest = Screen::Capture().At(5, 0);
    EXPECT_GT(lowest.r + lowest.g + lowest.b, 10) << "a black bar";
    first->succeed(*first);
    host.Step(2);
    const auto words = [] { return SceneObject::Find("/Download/Page/Words")->GetComponent<UILabel>()->Text(); };
    EXPECT_EQ(words(), "Warming up the keepers: 50%");
    second->fail(*second);
    for (int again = 0; again < 2; ++again) {
        first->succeed(*first);
        second->fail(*second);
    }
    EXPECT_EQ(second->tries, 3);
    host.Step(60);
    const Ref<Popup> question = PopupManager::Instance().TopPopupAddon();
    ASSERT_TRUE(question);
    EXPECT_FALSE(isDone);
    question->ConfirmButton()->Dispatch(MouseEvents::OnClick);
    host.Step(30);
    EXPECT_EQ(second->tries, 4);
    first->succeed(*first);
    second->succeed(*second);
    host.Step(60);
    EXPECT_TRUE(isDone);
    for (const auto& part : {first, second}) // they hold each other
        part->succeed = part->fail = nullptr;
}

} // namespace
