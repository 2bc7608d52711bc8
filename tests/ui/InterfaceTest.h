#pragma once

#include "analytics/tracking/ITrackerImpl.h"
#include "core/logger/NLog.h"
#include "platform/app/EngineHost.h"
#include "platform/assets/AssetStore.h"
#include "platform/base/Log.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NRoot.h"

#include <gmock/gmock.h>

// The start-up of these tests: the game's own settings of the interface, without its models and connections.
class AppInitializerExecutor {
public:
    static void InitializeNonMainThreadStuff();
    static void InitializeMainThreadStuff();

    REFLECTED(AppInitializerExecutor);
};

// Frames of the real interface on a screen of 800 x 1422, where a scaled pixel is a pixel. Without `screen` nothing is drawn.
class InterfaceTest : public testing::Test {
protected:
    explicit InterfaceTest(const std::optional<Screen::Options>& screen = std::nullopt);

    void Step(int frames = 1, double secondsPerFrame = 1.0 / 60) { host.Step(frames, secondsPerFrame); }

    // Beside the game's own.
    static void AddAssets(const std::filesystem::path& folder) { AssetStore::Get().Attach(*new AssetStore(folder)); }

    // The top of a tree, as large as the screen.
    static Ref<NRoot> MakeRoot(const std::string& name = "Root");
    template <class T = NComponent>
    static Ref<T> Add(const Ref<NGroup>& parent, const std::string& name, float x = 0, float y = 0, float width = 100,
                      float height = 100) {
        const Ref<T> added = GuiUtil::InstantiateNComponent<T>(parent, name);
        added->MoveTo(x, y);
        added->NBaseComponent::Resize(width, height);
        return added;
    }

    // What the game tells of its use, by the events' numbers.
    struct TrackedEvents final : Kavrin::Analytics::ITrackerImpl {
        void Track(int eventId, const std::vector<Kavrin::Analytics::EventParam>&) override { ids.push_back(eventId); }
        void Track(int, std::span<const std::uint8_t>) override {}

        std::vector<int> ids;
    };

    EngineHost host;
    LogCollector log;
    std::shared_ptr<TrackedEvents> tracked = std::make_shared<TrackedEvents>();
};
