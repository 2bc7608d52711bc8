#include "server/subjects/Duels.h"

#include "records/MessageEvents.h"
#include "records/pvp/PvPMatchRecords.h"
#include "records/store/BallPurchase.h"
#include "server/subjects/Account.h"
#include "server/subjects/Arenas.h"
#include "server/subjects/Balls.h"
#include "server/subjects/Clubs.h"
#include "server/subjects/Cup.h"
#include "server/subjects/Friends.h"
#include "server/subjects/Help.h"
#include "server/subjects/Leagues.h"
#include "server/subjects/Offers.h"
#include "server/subjects/Opponents.h"
#include "server/subjects/Packs.h"
#include "server/subjects/Rival.h"
#include "server/subjects/Saga.h"
#include "server/subjects/SinglePlayer.h"
#include "server/subjects/Subjects.h"
#include "server/subjects/Videos.h"
#include "server/subjects/Wallet.h"

#include <deque>
#include <set>

// Both sides shoot at the same time and report each shot. The server keeps the clock, tells each side of the other's shots
// with its ticks, and settles the end. Matches live in memory; what they have cost stands in the store until they are settled,
// and is paid back when the server was started anew.

namespace {

constexpr std::int64_t Second = 1000;
constexpr std::int64_t IntroTime = 12 * Second;
constexpr std::int64_t CameraTime = 1 * Second; // from the intro's end to the ball
constexpr std::int64_t LastBallTime = 5 * Second;
constexpr std::int64_t FlightTime = 1000;
constexpr std::int64_t PointsTime = 1200; // in which points fly to the score and are read
constexpr int ExtraTime = 15;
constexpr std::int64_t ClockTolerance = 1500;

struct FriendWins {
    std::int64_t friendId = 0;
    int wins = 0;

    REFLECT(FriendWins, friendId, wins);
};

struct DuelState {
    // What the match that runs has cost.
    std::string match; // none is empty
    std::int64_t fee = 0;
    BallType ball = BallType::Default;

    std::vector<FriendWins> friends;

    REFLECT(DuelState, match, fee, ball, friends);
};

struct Side {
    std::int64_t player = 0; // none for a rival of the world's data
    Ptr<MatchClubInfo> club;
    MatchStats stats;
    std::set<std::string> shots;
    bool isDone = false;
    bool mayCloseScenario = false; // the one that stood there when extra time began

    // What the other side knows.
    std::deque<ShotInfo> untoldShots;
    int toldScore = 0;
};

class Match {
public:
    MatchStartingResponse start;
    Side home;
    Side away;
    std::int64_t kickOff = 0;
    std::int64_t end = 0; // of the minute, or of extra time
    bool hasKickedOff = false;
    bool isTimeUp = false;
    bool isExtraTime = false;
    std::int64_t pointsSeen = 0; // when those that were told last stand in the score
    std::optional<Rival> rival; // is away
    std::int64_t nextRivalShot = 0;

    bool IsBetweenFriends() const { return start.matchType == MatchMode::Challenge; }
    int RemainingSeconds(std::int64_t now) const {
        return int(std::clamp<std::int64_t>((end - now + Second - 1) / Second, 0, start.maxGameTime));
    }
    UpdateMatchStatusResponse Status(std::int64_t now) const {
        return {.homeScore = home.toldScore,
                .awayScore = away.toldScore,
                .homeUserId = home.club->userInfoExtended->userInfo.userIdentity.userId,
                .awayUserId = away.club->userInfoExtended->userInfo.userIdentity.userId,
                .maxGameTime = start.maxGameTime,
                .remainingSeconds = RemainingSeconds(now)};
    }
};

struct Duels {
    std::map<std::string, std::shared_ptr<Match>> matches;
    std::map<std::int64_t, Engagement> engagements; // searches and invitations
};

struct Place {
    std::shared_ptr<Match> match;
    Side* mine = nullptr;
    Side* other = nullptr;
};

std::optional<Place> FindPlace(ServedPlayer& player) {
    for (const auto& [id, match] : player.Server().Memory<Duels>().matches) {
        if (match->home.player == player.Id())
            return Place{match, &match->home, &match->away};
        if (match->away.player == player.Id())
            return Place{match, &match->away, &match->home};
    }
    return std::nullopt;
}

Place PlaceOf(ServedPlayer& player) {
    std::optional<Place> place = FindPlace(player);
    if (!place)
        throw Refusal("he plays no match");
    return *std::move(place);
}

void Push(GameServer& server, const Side& side, const std::string& event, const Json& body) {
    if (side.player != 0)
        server.Find(side.player)->Push(event, body);
}
void PushToBoth(GameServer& server, const Match& match, const std::string& event, const Json& body) {
    Push(server, match.home, event, body);
    Push(server, match.away, event, body);
}

// Shots, points and outcome of a side that are certain now.
void Count(Side& side, const ShotInfo& shot) {
    const bool isGoal = shot.outcome == ScenarioOutcomes::Goal;
    MatchStats& stats = side.stats;
    ++stats.shots;
    stats.goals += isGoal;
    stats.saves += shot.outcome == ScenarioOutcomes::SavedByGoalkeeper;
    stats.score += shot.shotScoreTotal;
    stats.playerBonuses += shot.shotScorePlayerBonus;
    stats.ballBonuses += shot.shotScoreBallBonus;
    stats.bonusPoints = stats.playerBonuses + stats.ballBonuses;
    side.shots.insert(shot.id);
    side.untoldShots.push_back(shot);
}

// The other side learns of one shot with each tick, so that its points pop up once.
Ptr<ShotInfo> TellShot(Side& side) {
    if (side.untoldShots.empty())
        return nullptr;
    auto shot = MakePtr<ShotInfo>(side.untoldShots.front());
    side.untoldShots.pop_front();
    side.toldScore += shot->shotScoreTotal;
    return shot;
}

void PayBack(ServedPlayer& player) {
    DuelState& state = player.State<DuelState>();
    if (state.match.empty() || player.Server().Memory<Duels>().matches.contains(state.match))
        return;
    Wallet(player).Add({.coins = state.fee});
    if (state.ball != BallType::Default)
        GiveBalls(player, state.ball, 1);
    state.match.clear();
    state.fee = 0;
    state.ball = BallType::Default;
}

void UseUpBall(GameServer& server, const Side& side) {
    if (side.player == 0 || side.club->ball->HasUnlimited())
        return;
    ServedPlayer& player = *server.Find(side.player);
    GiveBalls(player, side.club->ball->typeId, -1);
    player.State<DuelState>().ball = side.club->ball->typeId;
}

// A rival's shots land at his own pace. After the end only a ball that would be in the air by then counts, as with players.
void PlayRival(Match& match, std::int64_t now) {
    while (match.rival && !match.away.isDone && match.nextRivalShot <= now) {
        Count(match.away, match.rival->Shoot(match.home.stats.score));
        match.nextRivalShot += match.rival->PauseBeforeShot();
        match.away.isDone = match.nextRivalShot > match.end + FlightTime;
    }
}

void BeginExtraTime(GameServer& server, Match& match) {
    match.isExtraTime = true;
    match.isTimeUp = false;
    match.start.maxGameTime = ExtraTime;
    match.end = server.Now() + ExtraTime * Second;
    for (Side* const side : {&match.home, &match.away}) {
        side->isDone = false;
        side->mayCloseScenario = true;
        side->untoldShots.clear();
        side->toldScore = side->stats.score;
    }
    if (match.rival)
        match.nextRivalShot = server.Now() + match.rival->PauseBeforeShot();
    PushToBoth(server, match, MessageEvents::MatchExtraTime, ToJson(match.Status(server.Now())));
}

void CountDuel(Kavrin::Torvane::UserStats& stats, bool hasWon) {
    ++(hasWon ? stats.duelWon : stats.duelLost);
    stats.currentWinningStreak = hasWon ? stats.currentWinningStreak + 1 : 0;
    stats.maximalWinningStreak = std::max(stats.maximalWinningStreak, stats.currentWinningStreak);
}

// Coins, trophies, pack, statistics and league of a duel that was played for a fee.
void SettleFee(ServedPlayer& player, const Match& match, int difference, MatchFinishedResponse& answer) {
    const int arena = match.start.arenaLevel;
    const bool hasWon = difference > 0;
    SponsorDuel(player, match.start.arenaEntryFee);
    if (difference == 0) {
        Wallet(player).Add({.coins = player.State<DuelState>().fee});
    } else {
        answer.newArenaUnlocked = CountTrophies(player, arena, hasWon);
        CountDuel(AccountOf(player).stats, hasWon);
        if (match.rival)
            RememberResult(player, arena, hasWon);
    }
    if (hasWon) {
        answer.prize = player.Server().World("arenas")["arenas"][std::size_t(arena)]["coinsPrize"].Integer();
        Wallet(player).Add({.coins = answer.prize});
        const int slot = WinMatchPack(player, arena);
        answer.matchRewardPack = MakePtr<MatchRewardPack>(
            MatchRewardPack{.rewardPacks = MatchPacksOf(player).As<std::vector<Ptr<MatchPackInfo>>>(),
                            .newestPack = MakePtr<MatchPackInfo>(MatchPackOf(player, slot).As<MatchPackInfo>()),
                            .newestPackSlot = slot});
        AskForRating(player);
    }
    LeagueStep step = CountLeaguePoints(player, arena, hasWon);
    answer.oldLeaderboardPosition = step.oldPosition;
    answer.newLeaderboardFragment = MakePtr<Leaderboard>(std::move(step.rows));
}

void Settle(GameServer& server, const Match& match, const Side& mine, const Side& other, MatchFinishedResponse answer) {
    if (mine.player == 0)
        return;
    ServedPlayer& player = *server.Find(mine.player);
    const int difference = mine.stats.score - other.stats.score;
    CountGoals(player, mine.stats.goals);
    if (!match.IsBetweenFriends())
        SettleFee(player, match, difference, answer);
    else if (difference > 0)
        CountWinAgainst(player, other.player);
    DuelState& state = player.State<DuelState>();
    state.match.clear();
    state.fee = 0;
    state.ball = BallType::Default;

    answer.currencies = Wallet(player).Amounts();
    answer.ballsInventory = MakePtr<BallsInventoryInfo>(BallsOf(player));
    answer.goalGiftRewardInfo = MakePtr<GoalGiftRewardInfo>(GoalPackOf(player).As<GoalGiftRewardInfo>());
    answer.userTrophiesTotal = AccountOf(player).trophiesTotal;
    player.Push(match.IsBetweenFriends() ? MessageEvents::ChallengeMatchFinished : MessageEvents::MatchFinished, ToJson(answer));
    if (!match.IsBetweenFriends())
        Wallet(player).Tell(); // he may have come back to the menu
}

void Finish(GameServer& server, const std::shared_ptr<Match>& match) {
    server.Memory<Duels>().matches.erase(match->start.matchId); // first: what can't be settled is paid back
    for (Side* const side : {&match->home, &match->away}) {
        side->toldScore = side->stats.score;
        side->stats.goalPercent = side->stats.shots > 0 ? double(side->stats.goals) / side->stats.shots : 0;
    }
    const MatchFinishedResponse answer{
        .updateMatchStatusResponse = MakePtr<UpdateMatchStatusResponse>(match->Status(server.Now())),
        .homeMatchStats = MakePtr<MatchStats>(match->home.stats),
        .awayMatchStats = MakePtr<MatchStats>(match->away.stats)};
    Settle(server, *match, match->home, match->away, answer);
    Settle(server, *match, match->away, match->home, answer);
}

// The match's timer.
void Step(GameServer& server, const std::string& id) {
    const auto found = server.Memory<Duels>().matches.find(id);
    if (found == server.Memory<Duels>().matches.end())
        return;
    const std::shared_ptr<Match> match = found->second;
    const std::int64_t now = server.Now();
    // First, so that the match goes on whatever happens below: each second, and faster for the last ball.
    const std::int64_t left = match->end - now;
    server.After(left > 0 ? (left - 1) % Second + 1 : Second / 4, [&server, id] { Step(server, id); });

    if (!std::exchange(match->hasKickedOff, true)) {
        UseUpBall(server, match->home);
        UseUpBall(server, match->away);
        return;
    }
    PlayRival(*match, now);
    const bool isNews = !match->home.untoldShots.empty() || !match->away.untoldShots.empty();
    if (!match->isTimeUp || isNews) {
        const Ptr<ShotInfo> homeShot = TellShot(match->home);
        const Ptr<ShotInfo> awayShot = TellShot(match->away);
        UpdateMatchStatusResponse status = match->Status(now);
        status.homeShot = homeShot;
        status.awayShot = awayShot;
        PushToBoth(server, *match, MessageEvents::MatchTick, ToJson(status));
        const auto brings = [](const Ptr<ShotInfo>& shot) { return shot && shot->shotScoreTotal != 0; };
        if (brings(homeShot) || brings(awayShot))
            match->pointsSeen = now + PointsTime;
    }
    if (now >= match->end && !std::exchange(match->isTimeUp, true)) {
        PushToBoth(server, *match, MessageEvents::MatchTimeIsUp, ToJson(match->Status(now)));
        return;
    }
    const bool isOver = match->home.isDone && match->away.isDone && !isNews && now >= match->pointsSeen;
    if (!match->isTimeUp || (!isOver && now < match->end + LastBallTime))
        return;
    if (match->home.stats.score == match->away.stats.score && !match->isExtraTime)
        BeginExtraTime(server, *match);
    else
        Finish(server, match);
}

void EnterMatch(ServedPlayer& player, const Match& match) {
    PayBack(player);
    ForgetPackWithoutSlot(player);
    DuelState& state = player.State<DuelState>();
    state.match = match.start.matchId;
    if (match.start.arenaEntryFee > 0) {
        Wallet(player).Pay({.coins = match.start.arenaEntryFee});
        Wallet(player).Tell();
        state.fee = match.start.arenaEntryFee;
    }
}

void Begin(GameServer& server, const std::shared_ptr<Match>& match) {
    match->start.homeClub = match->home.club;
    match->start.awayClub = match->away.club;
    match->start.startsIn = IntroTime;
    match->kickOff = server.Now() + IntroTime + CameraTime;
    match->end = match->kickOff + match->start.maxGameTime * Second;
    if (match->rival)
        match->nextRivalShot = match->kickOff + match->rival->PauseBeforeShot();
    for (const Side* const side : {&match->home, &match->away})
        if (side->player != 0)
            EnterMatch(*server.Find(side->player), *match);
    PushToBoth(server, *match, match->IsBetweenFriends() ? MessageEvents::ChallengeMatchStarting : MessageEvents::GlobalMatchStarting,
               ToJson(match->start));

    Duels& duels = server.Memory<Duels>();
    duels.engagements.erase(match->home.player);
    duels.engagements.erase(match->away.player);
    duels.matches[match->start.matchId] = match;
    server.After(IntroTime + CameraTime, [&server, id = match->start.matchId] { Step(server, id); });
}

Side SideOf(ServedPlayer& player) { return {.player = player.Id(), .club = MakePtr<MatchClubInfo>(ClubOf(player))}; }

// Some rivals take a special ball while balls are chosen.
void LetRivalChooseBall(GameServer& server, const std::shared_ptr<Match>& match, BallType type) {
    if (type == BallType::Default)
        return;
    server.After(server.Dice().Range(3200, 4200), [&server, match, type] {
        *match->away.club->ball = BallOfType(server, type);
        PushToBoth(server, *match, MessageEvents::OpponentChangedZerkosBall, ToJson(OpponentChangedZerkosBall{type}));
    });
}

void CheckMatchBall(ServedPlayer& player, const std::string& matchId) {
    const Place place = PlaceOf(player);
    if (place.match->start.matchId != matchId)
        throw Refusal("that isn't his match");
    if (place.match->hasKickedOff)
        throw Refusal("the match has kicked off");
}

void TakeBall(ServedPlayer& player, BallType type) {
    ChooseBall(player, type);
    const Place place = PlaceOf(player);
    *place.mine->club->ball = *ClubOf(player).ball;
    Push(player.Server(), *place.other, MessageEvents::OpponentChangedZerkosBall, ToJson(OpponentChangedZerkosBall{type}));
}

BallType TypeOfProduct(ServedPlayer& player, const std::string& productId) {
    for (const Ptr<BallInfo>& ball : BallsOf(player).balls)
        for (const BallShopItem& offer : ball->shopInfo.ballShopItems)
            if (offer.productId == productId)
                return ball->typeId;
    throw Refusal("no such offer");
}

void CheckReport(const Place& place, const UpdatePvPMatchStatusMessage& message, std::int64_t now) {
    const auto& [match, mine, other] = place;
    const MatchStats& stats = mine->stats;
    if (message.saves != stats.saves + (message.shot.outcome == ScenarioOutcomes::SavedByGoalkeeper))
        throw Refusal("saves don't follow from the shot");
    CheckShot({.level = *match->start.levelInfo,
               .settings = *match->start.matchSettings,
               .club = *mine->club,
               .tally = {stats.goals, stats.shots - stats.goals, stats.score},
               .elapsed = now - match->kickOff + ClockTolerance,
               .secondsLeft = match->RemainingSeconds(now)},
              message.shot, {message.goals, message.misses, message.score});
}

// Extra time closes the scenario that stood there, perhaps for the second time: no shot, and no points, but perhaps a miss.
void CloseScenario(Side& side, const UpdatePvPMatchStatusMessage& message) {
    MatchStats& stats = side.stats;
    const int missesBefore = stats.shots - stats.goals;
    const bool isMiss = message.misses == missesBefore + 1;
    const bool isSave = isMiss && message.saves == stats.saves + 1;
    if (message.goals != stats.goals || message.misses != missesBefore + isMiss || message.saves != stats.saves + isSave ||
        message.score != stats.score)
        throw Refusal("that scenario brings nothing");
    stats.shots += isMiss;
    stats.saves += isSave;
    side.shots.insert(message.shot.id);
    side.mayCloseScenario = false;
}

Json ReportShot(ServedPlayer& player, const UpdatePvPMatchStatusMessage& message) {
    const Place place = PlaceOf(player);
    Side& side = *place.mine;
    const std::int64_t now = player.Server().Now();
    const bool isKnown = side.shots.contains(message.shot.id);
    if (side.mayCloseScenario && (isKnown || message.shot.outcome == ScenarioOutcomes::NotDecided)) {
        CloseScenario(side, message);
    } else if (!isKnown) { // else it was sent twice
        CheckReport(place, message, now);
        Count(side, message.shot);
    }
    side.isDone = side.isDone || message.lastShot;
    return ToJson(place.match->Status(now)); // the other's shots come with the ticks
}

Json ActiveMatchOf(ServedPlayer& player) {
    const std::optional<Place> place = FindPlace(player);
    if (!place || place->match->isTimeUp)
        return nullptr;
    const Match& match = *place->match;
    const std::int64_t now = player.Server().Now();
    auto start = MakePtr<MatchStartingResponse>(match.start);
    start->startsIn = std::max<std::int64_t>(match.kickOff - CameraTime - now, 0);
    return ToJson(ActivePvpMatch{.matchStartingResponse = start,
                                 .homeMatchStats = MakePtr<MatchStats>(match.home.stats),
                                 .awayMatchStats = MakePtr<MatchStats>(match.away.stats),
                                 .homeStatus = "playing",
                                 .awayStatus = "playing",
                                 .remainingSeconds = match.RemainingSeconds(now)});
}

} // namespace

Engagement EngagementOf(ServedPlayer& player) {
    if (FindPlace(player))
        return Engagement::Match;
    const std::map<std::int64_t, Engagement>& engagements = player.Server().Memory<Duels>().engagements;
    if (const auto found = engagements.find(player.Id()); found != engagements.end())
        return found->second;
    const bool playsAlone = PlaysSolo(player) || PlaysCup(player) || PlaysSaga(player) || PlaysChallengeAlone(player);
    return playsAlone ? Engagement::Solo : Engagement::None;
}

void Engage(ServedPlayer& player, Engagement engagement) {
    std::map<std::int64_t, Engagement>& engagements = player.Server().Memory<Duels>().engagements;
    if (engagement == Engagement::None)
        engagements.erase(player.Id());
    else
        engagements[player.Id()] = engagement;
}

void StartFriendsMatch(ServedPlayer& challenger, ServedPlayer& challenged) {
    GameServer& server = challenger.Server();
    auto match = std::make_shared<Match>();
    match->start = MatchInArena(server, std::min(AccountOf(challenger).bestArena, AccountOf(challenged).bestArena), MatchMode::Challenge);
    match->start.arenaEntryFee = 0;
    match->home = SideOf(challenger);
    match->away = SideOf(challenged);
    Begin(server, match);
}

void CountWinAgainst(ServedPlayer& player, std::int64_t friendId) {
    std::vector<FriendWins>& friends = player.State<DuelState>().friends;
    const auto found = std::find_if(friends.begin(), friends.end(), [&](const FriendWins& one) { return one.friendId == friendId; });
    ++(found != friends.end() ? *found : friends.emplace_back(friendId)).wins;
}

int WinsAgainst(ServedPlayer& player, std::int64_t friendId) {
    for (const FriendWins& one : player.State<DuelState>().friends)
        if (one.friendId == friendId)
            return one.wins;
    return 0;
}

void StartArenaMatch(ServedPlayer& player, int arena) {
    GameServer& server = player.Server();
    const Json& opponent = ChooseOpponent(player, arena);
    auto match = std::make_shared<Match>();
    match->start = MatchInArena(server, arena, MatchMode::PvP);
    match->home = SideOf(player);
    match->away.club = MakePtr<MatchClubInfo>(ClubOf(server, opponent));
    match->rival.emplace(server.World("opponents"), opponent, *match->start.matchSettings, GoalkeeperRating(*match->home.club),
                         match->away.club->ball->matchInfluenceInfo.numberOfShotsRequiredForCombo, server.Dice());
    Begin(server, match);
    LetRivalChooseBall(server, match, BallType(opponent["ballTypeId"].Integer()));
}

void StartArenaMatch(ServedPlayer& player, ServedPlayer& other, int arena) {
    auto match = std::make_shared<Match>();
    match->start = MatchInArena(player.Server(), arena, MatchMode::PvP);
    match->home = SideOf(player);
    match->away = SideOf(other);
    Begin(player.Server(), match);
}

void AddDuels(GameServer& server) {
    server.OnLogin([](ServedPlayer& player, Json&) { PayBack(player); });
    server.OnGone([](ServedPlayer& player) { Engage(player, Engagement::None); });

    server.On(MessageEvents::GetActiveMatch, [](ServedPlayer& player) {
        TellOffers(player); // from now on his game listens
        return Json::Object().Set("activePvpMatch", ActiveMatchOf(player)).Set("activeFreeKickMatch", ActiveCupMatchOf(player));
    });
    server.On<SelectZerkosBallRequest>(
        MessageEvents::SelectZerkosBall, [](ServedPlayer& player, const SelectZerkosBallRequest& request) {
            CheckMatchBall(player, request.matchId);
            TakeBall(player, request.typeId);
            return Json::Object().Set("inventory", ToJson(BallsOf(player)));
        });
    server.On<PurchaseZerkosBallRequest>(
        MessageEvents::PurchaseZerkosBall, [](ServedPlayer& player, const PurchaseZerkosBallRequest& request) {
            CheckMatchBall(player, request.matchId);
            Json answer = BuyBalls(player, request.productId, request.priceInGems);
            TakeBall(player, TypeOfProduct(player, request.productId));
            return answer.Set("ballsInventory", ToJson(BallsOf(player)));
        });
    server.On<UpdatePvPMatchStatusMessage>(MessageEvents::UpdatePvPMatchStatus, ReportShot);
    server.On(MessageEvents::FinishPvPMatch, [](ServedPlayer& player) {
        PlaceOf(player).mine->isDone = true;
        return Json::Object();
    });
}
