#include "server/subjects/Clubs.h"

#include "platform/base/Guid.h"
#include "records/match/StreakBonus.h"
#include "server/subjects/Account.h"
#include "server/subjects/Balls.h"
#include "server/subjects/Squad.h"

#include <cmath>
#include <limits>

using namespace Kavrin::Torvane;

namespace {

// By which the clocks of game and server may differ.
constexpr int SecondsOfGrace = 2;

Ptr<PlayerMessage> CardAtLevel(GameServer& server, std::int64_t id, std::size_t level) {
    for (const Json& card : server.World("cards")["cards"].Items())
        if (card["id"].Integer() == id) {
            auto message = MakePtr<PlayerMessage>();
            message->playerInfo = card.As<PlayerInfo>();
            message->playerInfo.levelInfo = card["levels"][level - 1]["nextLevelInfo"].As<PlayerLevelInfo>();
            message->stateId = PlayerState::Selected;
            return message;
        }
    throw std::runtime_error("an opponent has a card that doesn't exist");
}

// What the shot's goal can have brought, without posts and penalties.
std::vector<int> GoalBonuses(const BallScoreInfluenceInfo& rules, int points, int secondsLeft) {
    std::vector<int> bonuses{0};
    for (const GoalBonus& bonus : rules.goalBonuses)
        bonuses.push_back(bonus.amount);
    if (secondsLeft < rules.secondAfterWhichMultiplierApplies + SecondsOfGrace)
        bonuses.push_back((rules.timeBasedMultiplier - 1) * points);
    return bonuses;
}

// Whether the ball can bring or cost that much with a shot of these points.
bool IsBallBonus(const BallInfo& ball, bool isGoal, int points, int secondsLeft, int bonus) {
    const BallScoreInfluenceInfo& rules = ball.scoreInfluenceInfo;
    for (const int forGoal : isGoal ? GoalBonuses(rules, points, secondsLeft) : std::vector<int>{0})
        for (const int forPost : {0, rules.bonusForHittingPosts}) {
            const int sum = forGoal + forPost;
            // A goal of the scenario that extra time closes costs the penalty, too.
            if (bonus == sum + rules.penaltyForMissedShot || (isGoal && bonus == sum))
                return true;
        }
    return false;
}

} // namespace

MatchClubInfo ClubOf(ServedPlayer& player) {
    MatchClubInfo club{.userInfoExtended = MakePtr<UserInfoExtended>(ExtendedUserInfoOf(player))};
    for (const Ptr<PlayerMessage>& card : SquadOf(player).players)
        if (card->stateId == PlayerState::Selected)
            club.players.push_back(MakePtr<PlayerMessage>(*card));
    for (const Ptr<BallInfo>& ball : BallsOf(player).balls)
        if ((ball->selected && ball->amount > 0) || (!club.ball && ball->typeId == BallType::Default))
            club.ball = MakePtr<BallInfo>(*ball);
    return club;
}

MatchClubInfo ClubOf(GameServer& server, const Json& opponent) {
    MatchClubInfo club{.userInfoExtended = MakePtr<UserInfoExtended>(opponent["userInfoExtended"].As<UserInfoExtended>()),
                       .ball = MakePtr<BallInfo>(BallOfType(server, BallType::Default))};
    for (const Json& card : opponent["cards"].Items())
        club.players.push_back(CardAtLevel(server, card["id"].Integer(), std::size_t(card["level"].Integer())));
    return club;
}

BallInfo BallOfType(GameServer& server, BallType type) {
    for (const Json& ball : server.World("newplayer")["ballsInventory"]["balls"].Items())
        if (ball["typeId"].Integer() == int(type))
            return ball.As<BallInfo>();
    throw std::runtime_error("there is no such ball");
}

int GoalkeeperRating(const MatchClubInfo& club) {
    for (const Ptr<PlayerMessage>& card : club.players)
        if (const std::vector<Stat>& stats = card->playerInfo.levelInfo.stats;
            card->playerInfo.zoneId == ZoneType::Goalkeeper && !stats.empty()) {
            float sum = 0;
            for (const Stat& stat : stats)
                sum += stat.value;
            return int(std::lround(sum / float(stats.size())));
        }
    return 0;
}

MatchStartingResponse MatchInArena(GameServer& server, int arena, MatchMode type) {
    MatchStartingResponse match = server.World("arenas")["matches"][std::size_t(arena)].As<MatchStartingResponse>();
    match.matchId = NewGuid();
    match.matchIdHash = server.Dice().Range(0, std::numeric_limits<int>::max());
    match.matchType = type;
    return match;
}

int HighestShot(const LevelInfo& level, const MatchSettings& settings, int goals, int shotsForComboStart) {
    int best = settings.baseGoalPoints;
    if (level.postTargets)
        for (const PostTarget& target : level.postTargets->value)
            best = std::max(best, target.value);
    if (level.movingTarget)
        best = std::max(best, 5 * CeilToInt(level.movingTarget->maxValue / 5));
    return PointsWithStreakBonus(best, goals + 1, shotsForComboStart, settings.maxShotsForStreak, settings.bonusPointsPerStreak);
}

void CheckShot(const SideSoFar& side, const ShotInfo& shot, const Tally& after) {
    const auto& [level, settings, club, before, elapsed, secondsLeft] = side;
    const bool isGoal = shot.outcome == ScenarioOutcomes::Goal;
    if (after.goals != before.goals + isGoal || after.misses != before.misses + !isGoal)
        throw Refusal("goals and misses don't follow from the shot");
    const int highest =
        isGoal ? HighestShot(level, settings, before.goals, club.ball->matchInfluenceInfo.numberOfShotsRequiredForCombo) : 0;
    if (shot.shotScoreBase < 0 || shot.shotScoreBase > highest)
        throw Refusal("no target brings so many points");
    const bool isShootersBonus = std::ranges::any_of(club.players, [&](const Ptr<PlayerMessage>& card) {
        return card->playerInfo.zoneId != ZoneType::Goalkeeper && card->playerInfo.levelInfo.bonusPoints == shot.shotScorePlayerBonus;
    });
    if (isGoal ? !isShootersBonus : shot.shotScorePlayerBonus != 0)
        throw Refusal("no shooter of the team brings that bonus");
    const int points = shot.shotScoreBase + shot.shotScorePlayerBonus;
    if (!IsBallBonus(*club.ball, isGoal, points, secondsLeft, shot.shotScoreBallBonus))
        throw Refusal("the ball doesn't bring that bonus");
    const int total = points + shot.shotScoreBallBonus;
    if (shot.shotScoreTotal != total || after.score != before.score + total)
        throw Refusal("the score isn't the sum of the shots");
    if ((after.goals + after.misses) * QuickestShot(club, settings) > elapsed)
        throw Refusal("nobody shoots so fast");
}

int HighestBallBonus(const BallInfo& ball, int points) {
    const std::vector<int> bonuses = GoalBonuses(ball.scoreInfluenceInfo, points, 0);
    return *std::max_element(bonuses.begin(), bonuses.end()) + ball.scoreInfluenceInfo.bonusForHittingPosts;
}

std::int64_t QuickestShot(const MatchClubInfo& club, const MatchSettings& settings) {
    float quickest = settings.delayAfterShotWorst;
    for (const Ptr<PlayerMessage>& card : club.players)
        for (const Stat& stat : card->playerInfo.levelInfo.stats)
            if (stat.typeId == StatType::ShootFrequency)
                quickest = std::min(quickest, std::lerp(settings.delayAfterShotWorst, settings.delayAfterShotBest, stat.NormalizedValue()));
    return std::int64_t(quickest * 1000);
}
