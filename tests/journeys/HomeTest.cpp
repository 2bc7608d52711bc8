#include "Journey.h"

#include "events/EventsModel.h"
#include "events/ReferredFriendRegisteredNotification.h"
#include "home/PopupDispatcher.h"
#include "home/settings/LanguageModel.h"
#include "home/settings/SettingsPopup.h"
#include "home/widgets/OfferWidgetController.h"
#include "login/user/UserModelTX.h"
#include "online/models/TutorialModel.h"
#include "platform/render/Screen.h"
#include "records/LoginRecords.h"
#include "records/store/PromotionInfo.h"
#include "squad/cards/SquadModel.h"
#include "server/subjects/Account.h"
#include "server/subjects/Packs.h"
#include "settings/localization/LanguageInfo.h"
#include "squad/packs/PackOpeningPopup.h"
#include "ui/render/text/UILabel.h"

#include <fstream>
#include <set>

namespace {

using HomeJourney = Journey;

TEST_F(HomeJourney, ACupIsOnItsCard) {
    Start();
    WaitForMenu();
    EventsModel& events = EventsModel::Instance();
    events.ActiveEvents = {MakePtr<EventInfo>(EventInfo{.endTimestamp = EventInfo::Now() + 200'000'000, .eventId = "1"})};
    events.Dispatch(EventsModel::EventsUpdated);
    WaitFor("Home/Main/Events");
    Rest(1);
    Look("home");
    EXPECT_EQ(TextOf("Events/Face/Title"), "Free Kick Cup");
    Tap("Home/Main/Events");
    WaitFor("EventInfoPopup/Card");
    Look("home_cup");
    Tap("Card/Close");
    WaitUntilGone("EventInfoPopup/Card");
    EXPECT_TRUE(IsShown("Home/Main/Events"));
}

// Also on phones that are longer than its picture, where the blue page looked out above it.
TEST_F(HomeJourney, TheStadiumReachesTheHeader) {
    setenv("JOURNEY_SCREEN", "400x980", 1);
    Start();
    WaitForMenu();
    const auto belowHeader = [&](const char* page) {
        Rest(1);
        Look(page);
        return Screen::Capture().At(390, 980 - 60);
    };
    const Color32 sky = belowHeader("home_long");
    EXPECT_GT(2 * sky.r, sky.b);
    Tap("Play/Button");
    const Color32 blurred = belowHeader("home_long_choice");
    EXPECT_GT(2 * blurred.r, blurred.b);
}

// Another card had its turn until then.
TEST_F(HomeJourney, AnOfferThatIsOverBeforeItsTurnLeavesTheCard) {
    Start();
    WaitForMenu();
    const auto over = MakePtr<PromotionInfo>(PromotionInfo{.EndTime = EventInfo::Now() - 1, .DealId = 7});
    over->Localizations.title = "An offer that nobody has ever been able to buy";
    FindAll<OfferWidgetController>().at(0)->UpdatePromotions({over});
    Rest(3);
    EXPECT_FALSE(IsShown("Home/Main/Offers"));
}

TEST_F(HomeJourney, ACupOpensItsPopupOnceADay) {
    Start();
    WaitForMenu();
    const auto cup = MakePtr<EventInfo>(EventInfo{.endTimestamp = EventInfo::Now() + 200'000'000, .eventId = "1"});
    EventsModel::Instance().ActiveEvents = {cup};
    PopupDispatcher::Instance().DispatchEventsForShowing();
    Rest(1);
    EXPECT_FALSE(IsShown("EventInfoPopup/Card")) << "he has just come";

    LoginResponse nextDay;
    nextDay.userInfoExtended = UserModelTX::Instance().Me();
    UserModelTX::Instance().Initialize(nextDay);
    PopupDispatcher::Instance().DispatchEventsForShowing();
    WaitFor("EventInfoPopup/Card");
    Tap("Card/Close");
    WaitUntilGone("EventInfoPopup/Card");
    PopupDispatcher::Instance().DispatchEventsForShowing();
    Rest(1);
    EXPECT_FALSE(IsShown("EventInfoPopup/Card"));
}

TEST_F(HomeJourney, AnEventThatOnlyALaterVersionKnowsIsLeftOut) {
    server->WithGame([](GameServer& game) {
        game.OnLogin([](ServedPlayer&, Json& answer) {
            Json events = Json::List();
            events.Add(Json::Object().Set("typeId", 2).Set("eventId", "9").Set("endTimestamp", EventInfo::Now() + 200'000'000));
            answer.Set("activeEvents", std::move(events)).Set("justRegistered", false);
        });
    });
    Start();
    WaitForMenu();
    Rest(2);
    Look("home_unknown_event");
    EXPECT_TRUE(FindAll<Popup>().empty());
    EXPECT_FALSE(IsShown("Home/Main/Events"));
}

TEST_F(HomeJourney, ANewPlayerGivesHisNameAndOpensHisFirstPack) {
    Start();
    WaitForMenu();
    LoginResponse newcomer;
    newcomer.tutorialShotExplanationFinished = true;
    TutorialModel::Instance().Initialize(newcomer);
    Tap("Tabs/ItemRenderer000");
    Tap("Tabs/ItemRenderer002");
    WaitFor("ChangeNamePopup/Card");
    Look("first_name");
    Tap("Content/Field");
    Type("Rosa");
    Look("first_name_typed");
    Tap("Save/Button");
    WaitUntilGone("ChangeNamePopup/Card");
    EXPECT_EQ(UserModelTX::Instance().Me()->userInfo.name, "Rosa"); // not "Player 100001Rosa"
    Look("first_pack");
    EXPECT_FALSE(TutorialModel::Instance().MetaTutorialExplanationFinished());
    Tap("Sides/Free");
    EXPECT_TRUE(TutorialModel::Instance().MetaTutorialExplanationFinished());
    WaitFor("PackOpeningPopup");
}

TEST_F(HomeJourney, ANoticeLeavesTheMenuInUse) {
    Start();
    WaitForMenu();
    ReferredFriendRegisteredNotification::ShowNotification({{.referral = {.name = "Nicolina"}, .amount = 3}});
    WaitFor("ReferredFriendRegisteredNotification/Card");
    Look("notice");
    EXPECT_EQ(TextOf("Card/Friend"), "Nicolina has joined the game.");
    Tap("Play/Button");
    EXPECT_TRUE(IsShown("Ways/Solo"));
    WaitUntilGone("ReferredFriendRegisteredNotification/Card");
}

// Two packs in one answer: the second was told before he upgraded the card that the first one showed.
TEST_F(HomeJourney, ACardKeepsItsLevelInTheNextPack) {
    Start();
    WaitForMenu();
    OpenedPack pack{.squad = MakePtr<SquadInfo>()};
    const Ptr<Player> card = SquadModel::Instance().GetPlayers(ZoneType::Goalkeeper).front();
    std::vector<Ptr<PlayerMessage>> squad;
    for (const auto& [id, player] : SquadModel::Instance().PlayerById())
        squad.push_back(MakePtr<PlayerMessage>(*player->GetPlayerMessage()));
    pack.squad->players.push_back(MakePtr<PlayerMessage>(*card->GetPlayerMessage()));
    pack.squad->players.back()->upgradeProgress = MakePtr<UpgradeProgress>(card->GetPlayerMessage()->upgradeProgress->updateLevelInfo, 3);
    for (const Ptr<PlayerMessage>& one : squad)
        if (one->playerInfo.id == card->Id())
            one->playerInfo.levelInfo.level = 2;
    SquadModel::Instance().PopulateSquad(squad);
    PackOpeningPopup::Show(PackType::Gold, pack);
    Rest(1);
    Do("0 tap 0.5 0.1");
    Rest(2);
    Do("0 tap 0.5 0.1");
    Rest(2);
    Look("pack_upgraded_before");
    EXPECT_EQ(TextOf("Level/Number"), "2");
}

static std::map<std::string, std::string> TextsOf(const char* file) {
    std::map<std::string, std::string> texts;
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);)
        if (const std::size_t end = line.rfind('='); end != std::string::npos && line[0] != '#')
            texts[line.substr(0, end)] = line.substr(end + 1);
    return texts;
}

// Words that code has put together, too.
TEST_F(HomeJourney, AnotherLanguageReachesAllThatStandsThere) {
    server->WithGame([](GameServer& game) {
        // One offer, which stays on its card.
        game.OnRegistered([](ServedPlayer& player, const Json&) { AccountOf(player).bestArena = 1; });
        game.OnLogin([](ServedPlayer& player, Json& answer) {
            WinMatchPack(player, 1);
            answer.Set("matchPacks", MatchPacksOf(player));
        });
    });
    Start();
    CloseNews();
    for (const char* tab : {"000", "001", "003", "004", "002"}) {
        Tap(std::string("Tabs/ItemRenderer") + tab);
        Rest(0.5);
    }
    LanguageModel::Instance().ChangeLanguage(Kavrin::Util::Localization::LanguageInfo::German);
    Rest(1);
    Look("home_after_change_of_language");
    std::map<std::string, std::string> german = TextsOf("tools/texts/de_DE.txt");
    std::set<std::string> right, stale;
    for (const auto& [key, text] : german)
        right.insert(text);
    for (const auto& [key, text] : TextsOf("assets/Localizations/DefaultLocalization.txt"))
        if (text.size() > 2 && !right.contains(text))
            stale.insert(text);
    for (const Ref<UILabel>& label : FindAll<UILabel>())
        if (const Ref<NGroup> group = label->MyComponent()->Parent(); group && group->Visible()) { // else it gets its words first
            EXPECT_FALSE(stale.contains(label->OriginalText())) << label->GetTransform().Name() << ": " << label->OriginalText();
        }
}

// For somebody who looks, in a language of his choice: JOURNEY_LANGUAGE=de_DE, with --gtest_also_run_disabled_tests
TEST_F(HomeJourney, DISABLED_Tour) {
    Start();
    WaitForMenu();
    Rest(1.5);
    const auto look = [this](const std::string& name) { Look("tour_" + (language.empty() ? "en_US" : language) + "_" + name); };
    look("0_home");
    Tap("Home/Main/Events");
    WaitFor("EventInfoPopup/Card");
    Rest();
    look("7_event");
    Tap("Card/Close");
    Tap("Play/Button");
    Tap("Ways/Duel");
    WaitFor("Card/Enter");
    Rest();
    look("4_arenas");
    Tap("Tabs/ItemRenderer000");
    Rest(1);
    look("1_squad");
    Tap("Pitch/LeftWing/ItemRenderer004");
    WaitFor("Content/Cards/Tapped");
    Rest();
    look("2_card");
    Tap("Window/Close");
    Tap("Tabs/ItemRenderer001");
    Rest(1);
    look("3_balls");
    Tap("Tabs/ItemRenderer003");
    Rest(1);
    look("6_league");
    Tap("Tabs/ItemRenderer004");
    Rest(1);
    look("8_shop");
    SettingsPopup::Show();
    Rest(1);
    look("9_settings");
}

} // namespace
