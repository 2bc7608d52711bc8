#include "OnlineTest.h"

#include "login/user/UserModelTX.h"
#include "match/level/TXRandom.h"
#include "online/models/ResourcesModel.h"
#include "pvp/match/PvPCameraController.h"
#include "pvp/match/PvPMatchModel.h"
#include "records/LoginRecords.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/Player.h"

#include <set>

using testing::ElementsAre;

namespace {

Ptr<MatchClubInfo> Club(std::int64_t id) {
    const auto club = MakePtr<MatchClubInfo>();
    club->userInfoExtended = MakePtr<Kavrin::Torvane::UserInfoExtended>();
    club->userInfoExtended->userInfo.userIdentity.userId = id;
    club->ball = MakePtr<BallInfo>();
    for (int zone = 1; zone <= 7; ++zone) {
        const auto card = MakePtr<PlayerMessage>();
        card->playerInfo.id = int(id) * 10 + zone;
        card->playerInfo.zoneId = ZoneType(zone);
        card->playerInfo.levelInfo.bonusPoints = zone;
        club->players.push_back(card);
    }
    return club;
}

struct DuelTest : OnlineTest {
    DuelTest() { FillModels(); }

    static void FillModels() {
        LoginResponse login;
        login.currencies = {400, 30};
        login.userInfoExtended = Club(Me)->userInfoExtended;
        login.ballsInventory = MakePtr<BallsInventoryInfo>();
        UserModelTX::Instance().Initialize(login);
        ResourcesModel::Instance().Initialize(login);
        BallsModel::Instance().Initialize(login);
    }

    // The player is away.
    static Ptr<MatchStartingResponse> Start(int seed = 5) {
        const auto start = MakePtr<MatchStartingResponse>();
        start->matchId = "m";
        start->homeClub = Club(Rival);
        start->awayClub = Club(Me);
        start->matchIdHash = seed;
        start->maxGameTime = 60;
        start->levelInfo = MakePtr<LevelInfo>();
        start->levelInfo->hasPredefinedZones = true;
        start->levelInfo->zones.value = {ZoneType::CentralLeft};
        start->levelInfo->distance = {.minValue = 20, .maxValue = 25};
        start->matchSettings = MakePtr<MatchSettings>();
        start->matchSettings->shotsRequiredToChangeZone = 2;
        start->matchSettings->baseGoalPoints = 50;
        start->startsIn = 12'000;
        return start;
    }
    static void Push(const char* event, const std::string& body) {
        SocketIoPacket packet;
        packet.arguments = {Json::Parse(body)};
        packet.payload = "[\"" + std::string(event) + "\"," + body + "]";
        SocketIOSession::Instance().Notify(event, packet);
    }
    void Shoot(ScenarioOutcomes outcome) {
        duel.StartScenario();
        if (outcome == ScenarioOutcomes::Goal) {
            duel.HandleGoalScored(GoalType::Regular);
            duel.AddPointsAfterGoal(GoalType::Regular);
        }
        duel.SetScenarioOutcome(outcome);
        duel.FinishScenario();
    }

    static constexpr std::int64_t Me = 5, Rival = 6;
    PvPMatchModel& duel = PvPMatchModel::Instance();
};

TEST_F(DuelTest, ShotsComeFromAllZones) {
    const std::set<ZoneType> left{ZoneType::CentralLeft, ZoneType::Left45, ZoneType::CornerLeft};
    for (int seed = 0; seed < 200; ++seed) {
        duel.StartDuel(Start(seed));
        std::vector<ZoneType> zones;
        for (int shot = 0; shot < 12; ++shot) {
            duel.StartScenario();
            EXPECT_EQ(duel.CurrentShooter()->Zone(), duel.CurrentZone());
            if (shot % 2 == 0)
                zones.push_back(duel.CurrentZone());
            else
                EXPECT_EQ(duel.CurrentZone(), zones.back());
        }
        EXPECT_EQ(std::set(zones.begin(), zones.end()).size(), 6u);
        const auto fromTheLeft = std::count_if(zones.begin(), zones.begin() + 3, [&](ZoneType zone) { return left.contains(zone); });
        EXPECT_TRUE(fromTheLeft == 1 || fromTheLeft == 2) << "seed " << seed;
    }
}

TEST_F(DuelTest, TheServerHearsOfEachShotAndEndsTheMatch) {
    Connect();
    server.answers["update_multiplayer_match_status"] = [](const Json&) { return "[" + std::string(R"({"homeScore":70,"awayScore":57,
        "maxGameTime":60,"remainingSeconds":41})") + "]"; };
    duel.StartDuel(Start());
    int statuses = 0;
    MatchModelEvents::OnMatchStatustReceived += Bind(&host, [&](MatchModelEvents::Info) { ++statuses; });
    Shoot(ScenarioOutcomes::Goal);
    Shoot(ScenarioOutcomes::SavedByGoalkeeper);
    ASSERT_TRUE(Wait([&] { return statuses == 2; }));
    const Json saved = Json::Parse(server.Requests().back())[std::size_t(1)];
    EXPECT_EQ(saved["goals"].Integer(), 1);
    EXPECT_EQ(saved["saves"].Integer(), 1);
    EXPECT_EQ(saved["misses"].Integer(), 1);
    EXPECT_EQ(saved["score"].Integer(), duel.Score());
    EXPECT_FALSE(saved["lastShot"].Bool());
    EXPECT_EQ(duel.MatchInfo()->OpponentScore, 70) << "he is at home";
    EXPECT_EQ(duel.RemainingSeconds(), 41);
    Push("match_tick", R"({"success":false})");
    EXPECT_EQ(duel.RemainingSeconds(), 41) << "a refusal doesn't end it";

    // No time is left: the next report is the last one, until play goes on.
    Push("match_time_is_up", R"({"maxGameTime":60,"remainingSeconds":0})");
    Shoot(ScenarioOutcomes::Missed);
    EXPECT_TRUE(duel.IsMatchFinished());
    Push("match_extra_time", R"({"maxGameTime":15,"remainingSeconds":15})");
    EXPECT_FALSE(duel.IsMatchFinished());

    Ptr<PvPMatchInfo> result;
    std::int64_t coins = 0;
    MatchModelEvents::FinishMatch += Bind(&host, [&](MatchModelEvents::Info match, std::int64_t prize, Ptr<MatchPackInfo>, int slot) {
        result = match.As<PvPMatchInfo>();
        coins = prize;
        EXPECT_EQ(slot, -1);
    });
    Push("match_finished", R"({"homeMatchStats":{"score":70},"awayMatchStats":{"score":90},"currencies":{"coins":900,"gems":30},
        "prize":500,"userTrophiesTotal":33})");
    ASSERT_TRUE(result);
    EXPECT_EQ(result->MyMatchStats->score, 90);
    EXPECT_EQ(coins, 500);
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), 900);
    EXPECT_EQ(UserModelTX::Instance().Me()->trophiesTotal, 33);
    EXPECT_FALSE(duel.MatchInfo());

    // What still comes of it disturbs nobody; an end that can't be read leads out, too.
    Push("match_tick", R"({"remainingSeconds":3})");
    for (const char* const end : {R"("ERROR")", R"({"success":false})",
                                  R"({"homeMatchStats":{},"awayMatchStats":{},"currencies":{"coins":900},"ballsInventory":{"balls":[null]}})"}) {
        duel.StartDuel(Start());
        result = nullptr;
        Push("match_finished", end);
        EXPECT_TRUE(result) << end;
        EXPECT_FALSE(duel.MatchInfo());
        EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), 900);
    }
}

TEST_F(DuelTest, AMatchGoesOnAfterALogin) {
    ActivePvpMatch active;
    active.matchStartingResponse = Start();
    active.homeMatchStats = MakePtr<MatchStats>(MatchStats{.score = 120});
    active.awayMatchStats = MakePtr<MatchStats>(MatchStats{.score = 310, .shots = 7, .goals = 4, .saves = 2});
    duel.InitializeActiveMatch(active);
    EXPECT_TRUE(duel.RejoinedToMatch);
    EXPECT_EQ(duel.Score(), 310);
    EXPECT_EQ(duel.MatchInfo()->OpponentScore, 120);
    duel.StartScenario();
    EXPECT_EQ(duel.ShotNumber(), 8);
    duel.Clear();
    Push("match_tick", R"({"remainingSeconds":3})");
    EXPECT_FALSE(duel.MatchInfo());
}

TEST_F(DuelTest, AShotThatGotLostWithTheConnectionStillCounts) {
    const char* const event = "update_multiplayer_match_status";
    server.answers[event] = [](const Json&) { return ScriptedServer::HangUp; };
    Connect();
    duel.StartDuel(Start());
    Shoot(ScenarioOutcomes::Goal);
    const int score = duel.Score();
    ASSERT_TRUE(Wait([&] { return !duel.MatchInfo(); }));
    server.answers[event] = [](const Json&) { return R"([{"maxGameTime":60,"remainingSeconds":41}])"; };
    Connect();
    FillModels();
    duel.InitializeActiveMatch({.matchStartingResponse = Start(), .homeMatchStats = MakePtr<MatchStats>(), .awayMatchStats = MakePtr<MatchStats>()});
    EXPECT_EQ(duel.Score(), score);
    EXPECT_EQ(duel.ShotNumber(), 1);
    ASSERT_TRUE(Wait([&] { return duel.RemainingSeconds() == 41; }));
    const std::vector<std::string> requests = server.Requests();
    EXPECT_EQ(std::count(requests.begin(), requests.end(), requests.back()), 2) << "the server knows a shot by its number";
}

// The intro takes the time that is left, and skips its beginning when that is short.
TEST_F(DuelTest, TheIntroFitsIntoItsTime) {
    const Ref<SceneObject> holder = SceneObject::Create("Camera");
    const auto camera = holder->AddComponent<PvPCameraController>();
    using Phase = PvPCameraController::AnimationPhaseType;
    const auto times = [&](float seconds) {
        const float skipped = camera->FitInto(seconds);
        std::vector<int> tenths;
        for (int phase = 0; phase < 6; ++phase)
            tenths.push_back(int(std::lround(camera->GetTimeForPhase(skipped, Phase(phase)) * 10)));
        return tenths;
    };
    EXPECT_THAT(times(10), ElementsAre(7, 35, 7, 22, 7, 22));
    EXPECT_THAT(times(4), ElementsAre(0, 0, 0, 11, 7, 22));
}

} // namespace
