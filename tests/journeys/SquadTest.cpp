#include "Journey.h"

#include "home/menu/ApplicationTX.h"
#include "platform/render/Camera.h"
#include "platform/scene/SceneObject.h"
#include "squad/packs/PackOpeningPopup.h"
#include "ui/popups/Popup.h"

#include <malloc.h>

// Only there in builds with the address sanitizer, which does the counting then.
extern "C" std::size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

namespace {

class TeamJourney : public Journey {
protected:
    // What the game holds. Tweens, timers and handlers that nobody needs any more show in the memory.
    struct Census {
        std::size_t objects = FindAll<Transform>(true).size();
        std::size_t cameras = FindAll<Camera>(true).size();
        std::size_t memory = __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes()
                                                                     : mallinfo2().uordblks + mallinfo2().hblkhd;
    };
};

TEST_F(TeamJourney, ANewPlayerLooksAtHisTeam) {
    Start();
    WaitFor("TabBar");
    Tap("Tabs/ItemRenderer000");
    Look("squad");
    Tap("Pitch/LeftWing/ItemRenderer004");
    WaitFor("Content/Cards/Tapped");
    EXPECT_TRUE(IsShown("Money/Coins")) << "what he can spend stays to be seen";
    Look("squad_player");
    Tap("Content/Cards/Tapped/Info");
    Look("squad_stats");
    Tap("Card/Close");
    Tap("Window/Close");
    WaitUntilGone("Content/Cards/Tapped");
    Tap("Pitch/Keeper/ItemRenderer006");
    Look("squad_keeper");
}

TEST_F(TeamJourney, TwentyVisitsLeaveAsMuchAsOne) {
    Start();
    WaitFor("TabBar");
    const auto closeAll = [&] {
        for (const Ref<Popup>& popup : FindAll<Popup>())
            if (popup)
                popup->Close(true);
        host->StepUntil([] { return FindAll<Popup>().empty(); }, 3);
    };
    const auto open = [](BaseScreen::Type page) { ApplicationTX::Navigation()->Open(page); };
    const std::pair<const char*, std::function<void()>> visits[] = {
        {"squad", [&] {
             open(BaseScreen::Type::Squad);
             Rest(0.3);
             open(BaseScreen::Type::Home);
         }},
        {"player", [&] {
             open(BaseScreen::Type::Squad);
             Rest(0.2);
             Tap("Pitch/LeftWing/ItemRenderer004");
             closeAll();
         }},
        {"ball", [&] {
             open(BaseScreen::Type::Balls);
             Rest(0.2);
             Tap("View/List/ItemRenderer001");
             closeAll();
         }},
        {"pack", [&] {
             PackOpeningPopup::ShowTest();
             Rest(0.3);
             Do("0 tap 0.5 0.1");
             closeAll();
         }}};
    for (const auto& [name, visit] : visits) {
        SCOPED_TRACE(name);
        // What the driver of the graphics still has to do is done with a drawn frame.
        const auto visitTimes = [&](int count) {
            for (int i = 0; i < count; ++i)
                visit();
            Rest(0.5);
            Look("visited_" + std::string(name));
            return Census();
        };
        visitTimes(3);
        const Census before = visitTimes(1);
        const Census after = visitTimes(20);
        std::printf("%s: %zu objects, %zu cameras, %zu KB; %td KB more after twenty\n", name, after.objects, after.cameras,
                    after.memory / 1024, (std::ptrdiff_t(after.memory) - std::ptrdiff_t(before.memory)) / 1024);
        EXPECT_EQ(after.objects, before.objects);
        EXPECT_EQ(after.cameras, before.cameras);
        EXPECT_LT(after.memory, before.memory + 600 * 1024); // the driver of the graphics keeps some
    }
}

} // namespace
