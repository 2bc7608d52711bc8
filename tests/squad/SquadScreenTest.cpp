#include "../Pictures.h"
#include "../ui/InterfaceTest.h"

#include "platform/base/Json.h"
#include "online/models/ResourcesModel.h"
#include "records/LoginRecords.h"
#include "platform/render/Screen.h"
#include "engine/audio/SoundManager.h"
#include "squad/balls/BallInfoPopup.h"
#include "squad/balls/BallsModel.h"
#include "squad/balls/BallsScreen.h"
#include "squad/cards/CardUpgradePopup.h"
#include "squad/cards/PlayerPopup.h"
#include "squad/cards/SquadModel.h"
#include "squad/cards/StatsExplanationPopup.h"
#include "pvp/match/CompareOvrPopup.h"
#include "squad/team/FormationPopup.h"
#include "squad/team/SquadScreen.h"
#include "squad/team/SquadListControl.h"
#include "squad/team/SquadScreenUI.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/SpinnerPopup.h"

#include <fstream>

namespace {

using Kavrin::Torvane::UserInfoExtended;

struct World {
    struct Card {
        int id = 0;
        ZoneType zoneId{};
        std::string name;
        int arenaLevelToUnlock = 0;
        PlayerInfo::Rarity rarityId{};
        std::vector<UpgradeInfo> levels;

        REFLECT(Card, id, zoneId, name, arenaLevelToUnlock, rarityId, levels);
    };
    std::vector<Card> cards;

    REFLECT(World, cards);
};

std::string ReadText(const std::string& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

// The cards of the game's world at different levels, some of them with copies for the next one.
class SquadScreenTest : public InterfaceTest {
protected:
    SquadScreenTest() : InterfaceTest(Screen::Options{.width = 400, .height = 711, .headless = true}) {
        const World world = ReadJson<World>(ReadText("server/data/world/cards.json"));
        std::map<ZoneType, int> owned;
        std::vector<Ptr<PlayerMessage>> squad;
        for (const World::Card& card : world.cards) {
            const int place = owned[card.zoneId]++;
            const auto message = MakePtr<PlayerMessage>();
            const std::size_t level = std::size_t(place == 0 ? 3 : place == 1 ? 1 : 0);
            message->playerInfo = {card.id, card.zoneId, card.levels.at(level).nextLevelInfo, card.name, card.arenaLevelToUnlock, card.rarityId};
            message->stateId = place == 0 ? PlayerState::Selected : place < 5 ? PlayerState::Unlocked : PlayerState::Locked;
            message->upgradeProgress->updateLevelInfo = MakePtr<UpgradeInfo>(card.levels.at(level + 1));
            message->upgradeProgress->collectedCards = place == 1 || card.zoneId == ZoneType::Left45 ? 99 : place;
            squad.push_back(message);
        }
        LoginResponse login;
        login.squad = MakePtr<SquadInfo>(SquadInfo{squad});
        SquadModel::Instance().Initialize(login);
        const Ref<NRoot> root = MakeRoot();
        root->SetLayout<NAbsoluteLayout>();
        screen = root->InstantiateChild<SquadScreen>("squad/team/squad_screen");
        screen->Parent()->ForceResize();
        Step(2);
        screen->Initialize({});
        Step(3);
    }

    static void Expect(const std::string& name) { ExpectPicture(Screen::Capture(), "tests/squad", name, 0.02f); }
    static std::vector<Ptr<Player>> InsideLeft() { return SquadModel::Instance().GetPlayers(ZoneType::Left45); }
    Ref<PlayerRenderer> OnPitch(ZoneType zone) const {
        for (const Ref<PlayerRenderer>& card : Kavrin::Util::EngineLib::BehaviourProxy::FindObjectsOfType<PlayerRenderer>())
            if (card->Player() && card->Player()->Zone() == zone && (*card->Item())->State == PlayerRenderer::State::SquadSelected)
                return card;
        return nullptr;
    }
    static void Tap(const Ref<NComponent>& component) {
        Kavrin::Events::ClickArgs click(component, false);
        component->Dispatch(MouseEvents::OnClick, click);
    }
    static void Press(const Ref<CardUpgradePopup>& popup) {
        Kavrin::Events::PressArgs press(popup->MyComponent(), true, {});
        popup->MyComponent()->Dispatch(MouseEvents::OnPress, press);
    }
    static Ref<Popup> TopPopup() {
        const auto& popups = PopupManager::Instance().OpenedPopups();
        return popups.empty() ? nullptr : popups.back()->GetComponent<Popup>();
    }

    Ref<SquadScreen> screen;
};

TEST_F(SquadScreenTest, TheMarkedPlaceShowsItsCards) {
    Expect("squad");
    const SquadScreenUI& view = *screen->SquadUI;
    EXPECT_EQ(view.PlayersByPositionControls.at(ZoneType::CornerLeft)->SiblingIndex(), 0);

    Tap(OnPitch(ZoneType::Left45));
    Step(8, 0.1);
    EXPECT_EQ(view.PlayersByPositionControls.at(ZoneType::Left45)->SiblingIndex(), 0);
    EXPECT_TRUE(OnPitch(ZoneType::Left45)->IsSelected());
    EXPECT_FALSE(TopPopup());

    SquadModel::Instance().Dispatch(SquadModel::PlayerUpgraded);
    Step(2);
    EXPECT_TRUE(OnPitch(ZoneType::Left45)->IsSelected()) << "new cards keep the mark";
    screen->Initialize({});
    EXPECT_EQ(view.PlayersByPositionControls.size(), 7u);

    Tap(OnPitch(ZoneType::CornerLeft));
    Step(2);
    EXPECT_TRUE(TopPopup()) << "a second tap opens the card";
}

TEST_F(SquadScreenTest, TheKeyOfTheMarkedCardCoversNoOtherCard) {
    const SquadModel& squad = SquadModel::Instance();
    for (const Ptr<Player>& marked : squad.SelectedPlayers()) {
        screen->SquadUI->SetSelectionOnPitch(marked->Zone());
        Step(2);
        const Rect key = OnPitch(marked->Zone())->GetTransform().Find("Key")->GetComponent<NComponent>()->ScreenRectangle();
        for (const Ptr<Player>& other : squad.SelectedPlayers())
            EXPECT_TRUE(other == marked || !key.Overlaps(OnPitch(other->Zone())->ScreenRectangle())) << marked->Name() << ", " << other->Name();
    }
}

TEST_F(SquadScreenTest, OneCardAndTwoBesideEachOther) {
    PlayerPopup::Show(InsideLeft()[0], InsideLeft()[0]);
    Step(8, 0.1);
    Expect("player");
    TopPopup()->Close(true);
    Step(8, 0.1);
    PlayerPopup::Show(InsideLeft()[1], InsideLeft()[0]);
    Step(8, 0.1);
    Expect("comparison");
    TopPopup()->Close(true);
    Step(8, 0.1);
    StatsExplanationPopup::ShowTest();
    Step(8, 0.1);
    Expect("stats");
    TopPopup()->Close(true);
    Step(8, 0.1);
    EXPECT_FALSE(TopPopup());
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST_F(SquadScreenTest, AnUpgradeIsCountedUpAndATapSkips) {
    using Kavrin::Audio::SoundManager;
    const Ptr<Player> before = InsideLeft()[0];
    const auto message = MakePtr<PlayerMessage>(*before->GetPlayerMessage());
    message->playerInfo.levelInfo = before->GetPlayerMessage()->upgradeProgress->updateLevelInfo->nextLevelInfo;
    message->upgradeProgress =
        MakePtr<UpgradeProgress>(UpgradeProgress{before->GetPlayerMessage()->upgradeProgress->updateLevelInfo, 4});
    SoundManager::Instance().UpdateBackgroundMusicVolume(0.5f);

    const Ref<CardUpgradePopup> popup = CardUpgradePopup::Show(before, MakePtr<Player>(message));
    EXPECT_LT(SoundManager::Instance().BackgroundMusicVolume(), 0.2f);
    Step(110, 0.1);
    Expect("upgrade");
    popup->PerformDefaultAction();
    Step(8, 0.1);
    EXPECT_TRUE(TopPopup()) << "the back key leaves it";
    Press(popup);
    Step(8, 0.1);
    EXPECT_FALSE(TopPopup());
    EXPECT_FLOAT_EQ(SoundManager::Instance().BackgroundMusicVolume(), 0.5f);

    const Ref<CardUpgradePopup> hurried = CardUpgradePopup::Show(before, MakePtr<Player>(message));
    for (int i = 0; i < 240 && hurried; ++i) {
        Press(hurried);
        Step();
    }
    EXPECT_FALSE(TopPopup()) << "each stage was skipped";
    DestroyImmediate(&CardUpgradePopup::Show(before, MakePtr<Player>(message))->GetSceneObject());
    EXPECT_FLOAT_EQ(SoundManager::Instance().BackgroundMusicVolume(), 0.5f) << "whatever ends it";
}

// A used-up ball stays the selected one.
TEST_F(SquadScreenTest, TheBallInUseTellsWhatIsLeft) {
    const Ref<BallsScreen> balls = screen->Parent()->InstantiateChild<BallsScreen>("squad/balls/screen");
    balls->SetVisibleAndEnabled(true);
    for (const int left : {2, 1, 0}) {
        const auto expectWords = [left](const Component& page) {
            SCOPED_TRACE(page.GetTransform().Name() + " with " + std::to_string(left));
            std::set<std::string> words;
            for (const Ref<UILabel>& label : page.GetComponentsInChildren<UILabel>())
                if (label->MyComponent()->GlobalVisible())
                    words.insert(label->Text());
            EXPECT_EQ(words.contains("ball left"), left == 1);
            EXPECT_EQ(words.contains("balls left"), left != 1);
            EXPECT_EQ(words.contains("In use"), left > 0);
            EXPECT_EQ(words.contains("Used up"), left == 0);
        };
        LoginResponse login;
        login.ballsInventory = MakePtr<BallsInventoryInfo>();
        login.ballsInventory->balls = {
            MakePtr<BallInfo>(BallInfo{.typeId = BallType::Student, .amount = left, .selected = true})};
        BallsModel::Instance().Initialize(login);
        balls->Initialize({});
        Step(2);
        expectWords(*balls);
        BallInfoPopup::Show(BallsModel::Instance().SelectedBall(), BallInfoPopup::Type::General);
        Step(8, 0.1);
        expectWords(*TopPopup());
        TopPopup()->Close(true);
        Step(8, 0.1);
    }
}

TEST_F(SquadScreenTest, LineUpsShowWhoShootsInThisMatch) {
    LoginResponse login;
    login.ballsInventory = MakePtr<BallsInventoryInfo>();
    for (int type = 0; type < 7; ++type)
        login.ballsInventory->balls.push_back(MakePtr<BallInfo>(BallInfo{.typeId = BallType(type), .amount = type, .selected = type == 4}));
    BallsModel::Instance().Initialize(login);
    UserInfoExtended owner{.trophiesTotal = 1284};
    owner.userInfo.name = "Marlo_09";
    const Ref<FormationPopup> popup = FormationPopup::Show(SquadModel::Instance().SelectedPlayers(), BallInfo{.typeId = BallType::Sniper}, owner,
                                                           {.value = {ZoneType::CornerLeft, ZoneType::CentralRight}});
    Step(20, 0.1);
    Expect("formation");
    popup->PerformDefaultAction();
    popup->Close(true);
    Step(8, 0.1);

    CompareOvrPopup::ShowTest();
    Step(8, 0.1);
    Expect("before_duel");
    SpinnerPopup::Show();
    CompareOvrPopup::CloseAllRelatedPopups();
    Step(8, 0.1);
    EXPECT_FALSE(TopPopup());
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

} // namespace
