#include "Journey.h"

#include "menu/ApplicationTX.h"
#include "platform/render/Camera.h"
#include "platform/scene/SceneObject.h"
#include "squad/packs/PackOpeningPopup.h"
#include "ui/popups/Popup.h"

namespace {

using TeamJourney = Journey;

TEST_F(TeamJourney, ANewPlayerLooksAtHisTeam) {
    Start();
    WaitForMenu();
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
    WaitForMenu();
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
        const auto visitTimes = [&](int count) {
            for (int i = 0; i < count; ++i)
                visit();
            Rest(0.5);
            return std::pair(FindAll<Component>(true).size(), FindAll<Camera>(true).size());
        };
        visitTimes(2);
        const auto before = visitTimes(1);
        EXPECT_EQ(visitTimes(20), before);
    }
}

} // namespace
