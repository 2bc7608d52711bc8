#include "records/MessageEvents.h"
#include "records/match/CoinMilestones.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Cashback.h"
#include "server/subjects/Clubs.h"
#include "server/subjects/SinglePlayer.h"
#include "server/subjects/Subjects.h"
#include "server/subjects/Videos.h"
#include "server/subjects/Wallet.h"

// Solo matches. The server never learns whether a ball went in: it judges amounts.

namespace {

constexpr std::int64_t Day = 24 * 60 * 60 * 1000;

struct SoloMatch {
    LevelInfo level;
    SingleMatchSettings settings;
    std::int64_t startTime = 0;
    int goals = 0;
    int misses = 0;
    int score = 0;
    int lives = 0;
    int boughtLives = 0;
    std::int64_t paidSinceLastShot = 0; // gems for a life that wasn't used yet
    std::vector<std::string> shots;
    bool videoPromised = false;
    bool videoClaimed = false;

    REFLECT(SoloMatch, level, settings, startTime, goals, misses, score, lives, boughtLives, paidSinceLastShot, shots,
            videoPromised, videoClaimed);
};

struct SinglePlayerState {
    std::optional<SoloMatch> match;
    std::int64_t day = 0;
    int paidMatches = 0; // of that day

    REFLECT(SinglePlayerState, match, day, paidMatches);
};

SoloMatch& OpenMatchOf(ServedPlayer& player) {
    std::optional<SoloMatch>& match = player.State<SinglePlayerState>().match;
    if (!match)
        throw Refusal("no match is open");
    return *match;
}

// The match's end, with its coins when they are claimed.
void Close(ServedPlayer& player, bool claimCoins) {
    SinglePlayerState& state = player.State<SinglePlayerState>();
    const std::int64_t coins = claimCoins ? CurrentMilestone(state.match->settings, state.match->score).coins : 0;
    state.match.reset();
    if (coins <= 0)
        return;
    const std::int64_t today = player.Server().Now() / Day;
    if (state.day != today) {
        state.day = today;
        state.paidMatches = 0;
    }
    ++state.paidMatches;
    Wallet(player).Add({.coins = coins});
}

// Whoever was cut off in the middle gets what he had earned, and a life back that he had paid for in vain.
void SettleOpenMatch(ServedPlayer& player) {
    const std::optional<SoloMatch>& match = player.State<SinglePlayerState>().match;
    if (!match)
        return;
    Wallet(player).Add({.gems = match->paidSinceLastShot});
    CountSpentGems(player, -match->paidSinceLastShot);
    Close(player, true);
}

// From the paid matches of a day on there is a quarter of the coins.
void Lessen(SingleMatchSettings& settings) {
    const auto quarter = [](std::int64_t coins) { return (coins + 3) / 4; };
    for (SingleplayerCoinsMilestone& milestone : settings.coinsMilestones)
        milestone.coins = quarter(milestone.coins);
    settings.coinsIncrement = quarter(settings.coinsIncrement);
}

void CheckReport(ServedPlayer& player, const SoloMatch& match, const UpdateSingleMatchStatusMessage& message) {
    // A life against the promise of a video is played before the video, and nothing announces it.
    if (match.lives < 1 && (match.videoPromised || !HasVideo(player, "SinglePlayerNoLives")))
        throw Refusal("a shot without a life");
    MatchClubInfo club = ClubOf(player);
    *club.ball = BallOfType(player.Server(), BallType::Default);
    CheckShot({.level = match.level,
               .settings = match.settings.matchSettings,
               .club = club,
               .tally = {match.goals, match.misses, match.score},
               .elapsed = player.Server().Now() - match.startTime},
              message.shot, {message.goals, message.misses, message.score});
}

} // namespace

bool PlaysSolo(ServedPlayer& player) { return player.IsConnected() && player.State<SinglePlayerState>().match; }

void ClaimPromisedVideo(ServedPlayer& player) {
    SoloMatch& match = OpenMatchOf(player);
    if (!match.videoPromised || match.videoClaimed)
        throw Refusal("no video was promised");
    match.videoClaimed = true;
}

void AddSinglePlayer(GameServer& server) {
    server.OnLogin([](ServedPlayer& player, Json&) { SettleOpenMatch(player); });

    server.On(MessageEvents::StartSingle, [](ServedPlayer& player) {
        const Currencies before = Wallet(player).Amounts();
        SettleOpenMatch(player);
        if (const Currencies now = Wallet(player).Amounts(); now.coins != before.coins || now.gems != before.gems)
            Wallet(player).Tell();

        const Json& world = player.Server().World("singleplayer");
        SinglePlayerState& state = player.State<SinglePlayerState>();
        const std::size_t arena = std::size_t(AccountOf(player).bestArena);
        SingleMatchSettings settings = world["singleMatchSettings"][arena].As<SingleMatchSettings>();
        if (state.day == player.Server().Now() / Day && state.paidMatches >= world["paidRunsPerDay"].Integer())
            Lessen(settings);
        state.match = SoloMatch{.level = world["levelInfo"].As<LevelInfo>(),
                                .settings = std::move(settings),
                                .startTime = player.Server().Now()};
        state.match->lives = state.match->settings.numberOfLives;
        return ToJson(StartSingleMatchResponse{.success = true,
                                               .levelInfo = state.match->level,
                                               .singleMatchSettings = state.match->settings,
                                               .personalBest = int(AccountOf(player).stats.singlePlayerPersonalBest)});
    });

    server.On<UpdateSingleMatchStatusMessage>(
        MessageEvents::UpdateSinlgeMatchStatus, [](ServedPlayer& player, const UpdateSingleMatchStatusMessage& message) {
            SoloMatch& match = OpenMatchOf(player);
            const std::string& id = message.shot.id;
            if (std::find(match.shots.begin(), match.shots.end(), id) != match.shots.end())
                return Json::Object(); // sent twice
            CheckReport(player, match, message);
            if (match.lives < 1) {
                CountVideo(player, "SinglePlayerNoLives");
                match.videoPromised = true;
                ++match.lives;
            }
            match.lives -= message.misses - match.misses;
            match.goals = message.goals;
            match.misses = message.misses;
            match.score = message.score;
            match.paidSinceLastShot = 0;
            match.shots.push_back(id);
            std::int64_t& best = AccountOf(player).stats.singlePlayerPersonalBest;
            best = std::max(best, std::int64_t(match.score));
            return Json::Object();
        });

    server.On<BuySingleMatchRequest>(
        MessageEvents::BuyExtraLifeSingleplayer, [](ServedPlayer& player, const BuySingleMatchRequest& request) {
            SoloMatch& match = OpenMatchOf(player);
            const std::vector<std::int64_t>& prices = match.settings.livesPrice;
            if (match.lives > 0 || std::size_t(match.boughtLives) >= prices.size() ||
                request.price != prices[match.boughtLives])
                throw Refusal("no life for that price");
            Wallet(player).Pay({.gems = request.price});
            match.paidSinceLastShot += request.price;
            ++match.boughtLives;
            ++match.lives;
            return Json::Object().Set("currencies", Wallet(player).Document());
        });

    server.On<SinglePlayerMatchFinished>(
        MessageEvents::SinglePlayerMatchFinished, [](ServedPlayer& player, const SinglePlayerMatchFinished& message) {
            OpenMatchOf(player);
            Close(player, message.claimCoins);
            if (message.claimCoins)
                Wallet(player).Tell();
            return Json::Object();
        });
}
