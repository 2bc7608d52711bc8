#include "Cards.h"
#include "Friends.h"
#include "Marksman.h"

#include "events/tutorial/TutorialMatchUI.h"
#include "match/controllers/MatchControllerManager.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "menu/scenes/SceneManagerTX.h"
#include "online/models/ArenasModel.h"
#include "online/models/ResourcesModel.h"
#include "platform/base/Clock.h"
#include "platform/math/Random.h"
#include "platform/scene/SceneManager.h"
#include "pvp/arenas/WaitingForOpponentPopup.h"
#include "pvp/match/PvPMatchModel.h"
#include "server/subjects/Squad.h"
#include "server/subjects/Wallet.h"
#include "squad/cards/SquadModel.h"
#include "store/rewards/RewardsModel.h"
#include "ui/addons/PanelAddon.h"
#include "ui/popups/Popup.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include <malloc.h>

// Only there in builds with the address sanitizer, which does the counting then.
extern "C" std::size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

namespace fs = std::filesystem;

namespace {

// Somebody who plays day after day, by touches that follow from what is shown. Each test is a start of the game; the days
// between them pass on the clock, and the server keeps its players.
class DISABLED_Season : public JourneyWithFriends {
protected:
    DISABLED_Season() {
        const fs::path home = std::getenv("HOME");
        OpenServer({.players = home / "players.db", .tutorialFinished = false, .tellsDailyGift = true});
    }

    void OpenGame() {
        Clock::StepByHand();
        if (double last = 0; std::ifstream(clockFile) >> last)
            Clock::Advance(std::max(0.0, last - double(Clock::WallMicroseconds()) / 1e6) + 8 * 3600);
        Start();
        ReachMenu();
    }
    void Pass(int seconds) override { host->Step(1, seconds); }
    void CloseGame() {
        std::ofstream(clockFile) << std::fixed << double(Clock::WallMicroseconds()) / 1e6;
        ServerAgrees();
    }

    // --- What he sees, and what he does about it ---

    static bool IsKey(const NComponent& component, std::string_view name) {
        const Transform* const parent = component.GetTransform().Parent();
        return component.Clickable() && component.Enabled() && component.IsGloballyVisibleAndNotTransparent() &&
               (component.GetSceneObject().Name() == name || (parent && parent->GetSceneObject().Name() == name));
    }
    static Ref<Popup> TopPopup() {
        Ref<Popup> top;
        int depth = -1;
        for (const Ref<Popup>& popup : FindAll<Popup>())
            if (const int own = popup->MyComponentExists() ? popup->MyComponent()->GetPanelAddon()->Depth() : -1; own > depth) {
                top = popup;
                depth = own;
            }
        return top;
    }
    // Takes what a popup has for him, or closes it.
    void Answer(const Popup& popup) {
        for (const char* const name : {"Upgrade", "Claim", "Collect", "Continue", "Confirm", "Solo", "No", "Close", "Cancel"})
            for (const Ref<NComponent>& component : popup.GetSceneObject().GetComponentsInChildren<NComponent>())
                if (IsKey(*component, name))
                    return Tap(*component);
        if (const Ref<NComponent> close = popup.CloseButton(); close && close->IsGloballyVisibleAndNotTransparent())
            return Tap(*close);
        Do("0 tap 0.5 0.1");
        Rest(0.5);
    }
    bool IsInMenu() const { return SceneManager::Active().Name() == Kavrin::Torvane::ScenesTX::MainMenu().SceneName(); }
    void ReachMenu() {
        for (int step = 0; step < 600; ++step) {
            if (IsShown("SpinnerPopup") || !FindAll<WaitingForOpponentPopup>().empty())
                Rest(1);
            else if (const Ref<Popup> popup = TopPopup())
                Answer(*popup);
            else if (!IsInMenu())
                Shoot();
            else if (IsShown("Play/Button") && IsShown("TabBar"))
                return;
            else if (IsShown("TabBar"))
                Tap("Tabs/ItemRenderer002");
            else
                Rest(0.5);
        }
        Look("season_stuck");
        FAIL() << "no way back to the menu";
    }
    // Once his next shot counts.
    static const IMatchModel* MatchForPoints() {
        const IMatchModel* match = nullptr;
        if (MatchControllerManager::MatchMode == MatchMode::Single)
            match = &SingleplayerMatchModel::Instance();
        if (MatchControllerManager::MatchMode == MatchMode::PvP)
            match = &PvPMatchModel::Instance();
        return match && match->HasMatchStarted() && match->GetMatchStatus() == MatchStatus::Playing ? match : nullptr;
    }
    void Shoot() {
        // New players do what the hand shows.
        const std::vector<Ref<TutorialMatchUI>> lesson = FindAll<TutorialMatchUI>();
        if (!lesson.empty() && lesson.front()->FlickDuration() > 0) {
            const Vector3& from = lesson.front()->HandStartPosition();
            const Vector3& to = lesson.front()->HandEndPosition();
            std::ostringstream shown;
            shown << "0 swipe " << from.x << " " << from.y << " to " << to.x << " " << to.y << " in "
                  << lesson.front()->FlickDuration();
            Do(shown.str());
            return Rest(1.2);
        }
        if (const IMatchModel* const match = MatchForPoints(); match && random.NextDouble() < Skill) {
            Do(Marksman(*match).Goal());
            return Rest(1.5);
        }
        const double side = 0.44 + 0.12 * random.NextDouble();
        std::ostringstream swipe;
        swipe << "0 swipe 0.5 0.3 to " << side << " " << 0.5 + 0.08 * random.NextDouble() << " in 0.2";
        Do(swipe.str());
        Rest(1.5);
    }

    // --- What the game holds in its menu ---

    struct Census {
        std::size_t objects = FindAll<Transform>(true).size();
        std::size_t threads = EntriesOf("/proc/self/task");
        std::size_t files = EntriesOf("/proc/self/fd");
        std::size_t memory = __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes()
                                                                     : mallinfo2().uordblks + mallinfo2().hblkhd;
    };
    static std::size_t EntriesOf(const char* folder) {
        return std::size_t(std::distance(fs::directory_iterator(folder), fs::directory_iterator()));
    }

    // --- His day ---

    void OpenPacks() {
        const RewardsModel& rewards = RewardsModel::Instance();
        const std::vector<Ptr<FreePackInfo>> freePacks = rewards.FreeGiftReward->rewardPack; // each answer brings new ones
        for (const Ptr<FreePackInfo>& pack : freePacks)
            if (pack->IsReady() && IsShown("Sides/Free")) {
                Tap("Sides/Free");
                ReachMenu();
            }
        if (rewards.GoalGiftReward->goalsCollected >= rewards.GoalGiftReward->goalsRequired && IsShown("Sides/Goal")) {
            Tap("Sides/Goal");
            ReachMenu();
        }
        static constexpr const char* Slots[] = {"Slots/First", "Slots/Second", "Slots/Third", "Slots/Fourth"};
        for (std::size_t slot = 0; slot < rewards.MatchPacks.size() && slot < 4; ++slot) {
            const Ptr<MatchPackInfo> pack = rewards.MatchPacks[slot];
            if (!pack || (!pack->IsReady() && rewards.IsAnyPackUnlocking()))
                continue;
            Tap(Slots[slot]);
            if (IsShown("Keys/Buy/Button"))
                Tap("Keys/Buy/Button"); // from here its time runs
            ReachMenu();
        }
    }
    // Whom he taps on the pitch shows the cards of that place; a second tap, the card itself.
    void TapOnPitch(const Player& player, bool opensCard) {
        Tap(CardOf(player.Id(), PlayerRenderer::State::SquadSelected));
        if (opensCard && !IsShown("Cards/Tapped"))
            Tap(CardOf(player.Id(), PlayerRenderer::State::SquadSelected));
        if (!opensCard && IsShown("Cards/Tapped"))
            Tap("Window/Close");
    }
    // In each place the best card plays.
    void PickTheBest() {
        const auto places = SquadModel::Instance().AllPlayers(); // each answer brings new ones
        for (const auto& [zone, cards] : places) {
            const Ptr<Player> playing = SquadModel::Instance().GetSelectedPlayer(zone);
            Ptr<Player> best = playing;
            for (const Ptr<Player>& card : cards)
                if (!card->IsLocked() && card->GetPlayerOvr() > best->GetPlayerOvr())
                    best = card;
            if (best == playing)
                continue;
            TapOnPitch(*playing, false);
            Tap(CardOf(best->Id(), PlayerRenderer::State::SquadRegular));
            for (int page = 0; page < 3 && !IsShown("Tapped/Bottom/Choice/Pick"); ++page) { // further on in the list
                Do("0 swipe 0.8 0.23 to 0.3 0.23 in 0.3");
                Rest();
                Tap(CardOf(best->Id(), PlayerRenderer::State::SquadRegular));
            }
            Tap("Tapped/Bottom/Choice/Pick");
            WaitUntilGone("Cards/Tapped");
            EXPECT_EQ(SquadModel::Instance().GetSelectedPlayer(zone)->Id(), best->Id());
        }
    }
    // The cheapest first, as long as three duels can still be paid for.
    void UpgradeCards() {
        const auto price = [](const Ptr<Player>& player) {
            return player->CanUpgrade() ? player->UpgradePrice() : std::numeric_limits<std::int64_t>::max();
        };
        while (!HasFailure()) {
            const std::vector<Ptr<Player>> team = SquadModel::Instance().SelectedPlayers();
            const Ptr<Player> player = *std::ranges::min_element(team, {}, price);
            if (price(player) > ResourcesModel::Instance().CoinsAmount() - 3 * ArenasModel::Instance().MaxUnlockedArena()->coinsEntryFee)
                return;
            TapOnPitch(*player, true);
            Tap("Tapped/Bottom/Upgrade");
            WaitFor("Page/Tap");
            Do("0 tap 0.5 0.1");
            WaitUntilGone("Page/Tap");
            EXPECT_GT(SquadModel::Instance().GetPlayer(player->Id())->Level(), player->Level());
        }
    }
    void ImproveTheTeam() {
        Tap("Tabs/ItemRenderer000");
        PickTheBest();
        UpgradeCards();
        ReachMenu();
    }
    // The cup's free shot, or the saga until his lives are gone.
    void VisitTheEvent() {
        if (!IsShown("Home/Main/Events"))
            return;
        Tap("Home/Main/Events");
        Rest(1);
        if (IsShown("Cup/Play/Button")) {
            Tap("Cup/Play/Button");
            WaitFor("Stages/List");
            Rest(1);
            Tap("ItemRenderer000/Card/Enter/Button");
            if (IsShown("Offers/ItemRenderer000/Buy"))
                Tap("Offers/ItemRenderer000/Buy");
        }
        for (const char* const stage : {"ItemRenderer000/Open/Play", "ItemRenderer001/Open/Play", "ItemRenderer002/Open/Play"})
            if (IsShown(stage)) {
                Tap(stage);
                break;
            }
        ReachMenu();
    }
    void BuyGems() {
        const std::int64_t gems = ResourcesModel::Instance().GemsAmount();
        Tap("Money/Gems");
        WaitFor("Gems/List/ItemRenderer000");
        Do("0 tap 0.15 0.77");
        Rest(4);
        EXPECT_GT(ResourcesModel::Instance().GemsAmount(), gems);
        ReachMenu();
    }
    // A friend has played his part alone and waits for the answer.
    void AnswerAFriend() {
        const std::shared_ptr<Friend> musa = Enter("Musa");
        Tap("Play/Button");
        Tap("Ways/Friends");
        if (IsShown("Content/Connect/Button"))
            Tap("Content/Connect/Button");
        Rest(1);
        PlayAlone(musa, {}, 5);
        Leave(musa);
        ReachMenu();
        Tap("Play/Button");
        Tap("Ways/Friends");
        WaitFor("All/Rows/List/ItemRenderer000/Keys/Play");
        Tap("All/Rows/List/ItemRenderer000/Keys/Play");
        Rest(2);
        EXPECT_FALSE(IsInMenu());
        ReachMenu();
    }
    void PlayMatch(int number) {
        Tap("Play/Button");
        if (number % 4 == 3) {
            Tap("Ways/Solo");
        } else {
            Tap("Ways/Duel");
            if (IsShown("Buttons/Cancel"))
                Tap("Buttons/Cancel"); // his ball is used up, and he plays with the usual one
            WaitFor("Card/Enter");
            Rest();
            Do("0 tap 0.5 0.24"); // the arena in the middle is the best one
            Rest();
            // Who can't pay for it plays for less.
            for (int lower = 0; IsShown("NotEnoughResourcesPopup") && lower < 10; ++lower) {
                Tap(*TopPopup()->CloseButton());
                Do("0 swipe 0.3 0.6 to 0.75 0.6 in 0.4");
                Rest(1);
                Look("season_lower_arena");
                Do("0 tap 0.5 0.24");
                Rest();
            }
        }
        Rest(2);
        ReachMenu(); // and on the way there he shoots
    }
    void PlayMatches(int first, int last) {
        for (int number = first; number < last && !HasFailure(); ++number) {
            OpenPacks();
            const double before = Clock::SinceStart();
            PlayMatch(number);
            EXPECT_GT(Clock::SinceStart(), before + 20) << "match " << number << " wasn't played";
            const Census now;
            std::cerr << "match " << number << ": " << now.objects << " objects, " << now.threads << " threads, " << now.files
                      << " files, " << now.memory / 1000000 << " MB; " << ResourcesModel::Instance().CoinsAmount() << " coins, team "
                      << SquadModel::GetSquadOvr(SquadModel::Instance().SelectedPlayers()) << ", arena "
                      << ArenasModel::Instance().MaxUnlockedArena()->level << "\n";
            if (number % 5 == 4)
                Pass(3 * 3600);
            if (number % 5 == 0)
                ImproveTheTeam();
            if (number % 10 == 6)
                VisitTheEvent();
            if (number == 12)
                AnswerAFriend();
            if (number % 25 == 18)
                BuyGems();
        }
    }

    // --- What the server says of him ---

    void ServerAgrees() {
        const std::int64_t id = UserModelTX::Instance().UserId();
        server->WithGame([&](GameServer& game) {
            game.Transact([&] {
                ServedPlayer& player = *game.Find(id);
                EXPECT_EQ(Wallet(player).Amounts().coins, ResourcesModel::Instance().CoinsAmount());
                EXPECT_EQ(Wallet(player).Amounts().gems, ResourcesModel::Instance().GemsAmount());
                for (const Ptr<PlayerMessage>& card : SquadOf(player).players) {
                    const auto known = SquadModel::Instance().PlayerById().find(card->playerInfo.id);
                    ASSERT_NE(known, SquadModel::Instance().PlayerById().end());
                    EXPECT_EQ(card->playerInfo.levelInfo.level, known->second->Level()) << "card " << known->first;
                }
            });
        });
    }

    static constexpr double Skill = 0.4; // the share of his shots that are well aimed

    const fs::path clockFile = fs::path(std::getenv("HOME")) / "clock.txt";
    const fs::path censusFile = fs::path(std::getenv("HOME")) / "census.txt";
    Random random{7};
};

// From the match that the environment names to another one.
TEST_F(DISABLED_Season, Matches) {
    const int first = std::atoi(std::getenv("SEASON_FIRST")), last = std::atoi(std::getenv("SEASON_LAST"));
    OpenGame();
    PlayMatches(first, last);
    Look("season_" + std::to_string(last));
    const Census now;
    std::ofstream(censusFile) << now.objects << " " << now.threads << " " << now.files << " " << now.memory;
    CloseGame();
}

// However long the game was open before, its menu held what it holds after a start, a look at each page and a match.
TEST_F(DISABLED_Season, Afterwards) {
    Census before;
    std::ifstream(censusFile) >> before.objects >> before.threads >> before.files >> before.memory;
    OpenGame();
    for (const char* const tab : {"Tabs/ItemRenderer000", "Tabs/ItemRenderer001", "Tabs/ItemRenderer003", "Tabs/ItemRenderer004"}) {
        Tap(tab);
        Rest(1);
        Look(std::string("season_end_") + std::string(tab).back());
    }
    ReachMenu();
    VisitTheEvent();
    PlayMatch(3); // alone
    PlayMatches(100, 101);
    const Census now;
    EXPECT_LE(before.objects, now.objects);
    EXPECT_LE(before.threads, now.threads);
    EXPECT_LE(before.files, now.files);
    EXPECT_LE(double(before.memory), 1.1 * double(now.memory));
    CloseGame();
}

static void PlaySeason(const std::vector<int>& starts, bool looksBack = false) {
    JourneySteps steps;
    for (std::size_t i = 0; i + 1 < starts.size() && !testing::Test::HasFailure(); ++i) {
        setenv("SEASON_FIRST", std::to_string(starts[i]).c_str(), 1);
        setenv("SEASON_LAST", std::to_string(starts[i + 1]).c_str(), 1);
        steps.Run("DISABLED_Season.Matches");
    }
    if (looksBack && !testing::Test::HasFailure())
        steps.Run("DISABLED_Season.Afterwards");
}

TEST(Journeys, TheFirstTenMatchesOfANewPlayer) { PlaySeason({0, 4, 10}); }

// For scripts/hundred.
TEST(Journeys, DISABLED_AHundredMatches) { PlaySeason({0, 10, 20, 30, 40, 50, 100}, true); }

} // namespace
