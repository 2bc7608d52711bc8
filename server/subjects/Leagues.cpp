#include "server/subjects/Leagues.h"

#include "records/MessageEvents.h"
#include "records/pvp/DivisionRecords.h"
#include "records/pvp/LeaderboardRecords.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Opponents.h"
#include "server/subjects/Packs.h"
#include "server/subjects/Subjects.h"

// A league's week begins with the player's login, and the next one after it ends it: he is in a group with names of the
// world's data, whose points grow with the days.

using namespace Kavrin::Torvane;

namespace {

constexpr std::int64_t Day = 24 * 60 * 60 * 1000;
constexpr int TopOfTheWorld = 10;
constexpr int Neighbours = 3; // above him and below him
constexpr std::size_t RowsOfStep = 5;

struct EndedSeason {
    int division = 0;
    int nextDivision = 0;
    int position = 0;
    std::int64_t points = 0;

    REFLECT(EndedSeason, division, nextDivision, position, points);
};

struct LeagueState {
    std::int64_t begin = 0; // 0 before the first week
    std::int64_t points = 0;
    std::vector<std::int64_t> rivals; // the best one first
    std::vector<EndedSeason> ended;   // whose rewards still wait

    REFLECT(LeagueState, begin, points, rivals, ended);
};

const Json& RulesOf(ServedPlayer& player) { return player.Server().World("leagues"); }
const Json& DivisionData(ServedPlayer& player, int division) { return RulesOf(player)["divisions"][std::size_t(division - 1)]; }
std::int64_t SeasonLength(ServedPlayer& player) { return RulesOf(player)["seasonDays"].Integer() * Day; }
std::int64_t SeasonEnd(ServedPlayer& player) { return player.State<LeagueState>().begin + SeasonLength(player); }

// At equal scores the first one of the list stands above.
std::vector<LeaderboardMember> Ranked(std::vector<LeaderboardMember> members) {
    std::stable_sort(members.begin(), members.end(),
                     [](const LeaderboardMember& left, const LeaderboardMember& right) { return left.bestScore > right.bestScore; });
    for (std::size_t i = 0; i < members.size(); ++i)
        members[i].position = int(i) + 1;
    return members;
}

std::size_t IndexOf(const std::vector<LeaderboardMember>& table, ServedPlayer& player) {
    const auto found = std::find_if(table.begin(), table.end(), [&](const LeaderboardMember& member) {
        return member.userInfo.userIdentity.userId == player.Id();
    });
    return std::size_t(found - table.begin());
}

// Counted as if the week had begun a day earlier: a newcomer has somebody to overtake.
std::vector<LeaderboardMember> GroupOf(ServedPlayer& player) {
    const LeagueState& league = player.State<LeagueState>();
    const std::int64_t length = SeasonLength(player);
    const std::int64_t passed = std::clamp<std::int64_t>(player.Server().Now() - league.begin, 0, length);
    const std::vector<Json>& points = DivisionData(player, AccountOf(player).currentDivision)["rivalPoints"].Items();
    std::vector<LeaderboardMember> members{{.userInfo = UserInfoOf(player), .bestScore = league.points}};
    for (std::size_t i = 0; i < std::min(points.size(), league.rivals.size()); ++i)
        if (const Json* const opponent = OpponentOf(player.Server(), league.rivals[i]))
            members.push_back({.userInfo = (*opponent)["userInfoExtended"]["userInfo"].As<UserInfo>(),
                               .bestScore = points[i].Integer() * (Day + passed) / (Day + length)});
    return Ranked(std::move(members));
}

// People of about his division.
std::vector<std::int64_t> ChooseRivals(ServedPlayer& player) {
    const int division = AccountOf(player).currentDivision;
    struct Candidate {
        double distance;
        std::int64_t trophies;
        std::int64_t id;
    };
    std::vector<Candidate> candidates;
    for (const Json& opponent : player.Server().World("opponents")["opponents"].Items()) {
        const auto user = opponent["userInfoExtended"].As<UserInfoExtended>();
        candidates.push_back({std::abs(user.currentDivision - division) + 2 * player.Server().Dice().NextDouble(), user.trophiesTotal,
                              user.userInfo.userIdentity.userId});
    }
    std::sort(candidates.begin(), candidates.end(), [](const auto& left, const auto& right) { return left.distance < right.distance; });
    candidates.resize(std::min(candidates.size(), DivisionData(player, division)["rivalPoints"].Items().size()));
    std::sort(candidates.begin(), candidates.end(), [](const auto& left, const auto& right) { return left.trophies > right.trophies; });
    std::vector<std::int64_t> rivals;
    for (const Candidate& candidate : candidates)
        rivals.push_back(candidate.id);
    return rivals;
}

void EndSeason(ServedPlayer& player) {
    LeagueState& league = player.State<LeagueState>();
    int& division = AccountOf(player).currentDivision;
    EndedSeason season{.division = division, .points = league.points};
    season.position = int(IndexOf(GroupOf(player), player)) + 1;
    if (season.position <= RulesOf(player)["maxPromotionPosition"].Integer())
        division = std::min(division + 1, int(RulesOf(player)["divisions"].Items().size()));
    else if (season.position >= RulesOf(player)["minRelegationPosition"].Integer())
        division = std::max(division - 1, 1);
    season.nextDivision = division;
    league.ended.push_back(season);
}

std::vector<DivisionPackInfo> PacksOfDivision(ServedPlayer& player, int division) {
    std::vector<DivisionPackInfo> packs;
    for (const Json& data : DivisionData(player, division)["divisionPacks"].Items()) {
        const Json& pack = data["packInfo"];
        packs.push_back({.position = int(data["position"].Integer()),
                         .packInfo = PackInfoOf(player, PackType(pack["typeId"].Integer()),
                                                RewardLevel(player, int(pack["level"].Integer())))});
    }
    return packs;
}

std::optional<DivisionPackInfo> PackFor(ServedPlayer& player, const EndedSeason& season) {
    for (const DivisionPackInfo& pack : PacksOfDivision(player, season.division))
        if (pack.position == season.position)
            return pack;
    return std::nullopt;
}

DivisionInfo DivisionInfoOf(ServedPlayer& player) {
    const Json& rules = RulesOf(player);
    DivisionInfo info{.division = AccountOf(player).currentDivision,
                      .maxPromotionPosition = int(rules["maxPromotionPosition"].Integer()),
                      .minRelegationPosition = int(rules["minRelegationPosition"].Integer()),
                      .divisionPacks = PacksOfDivision(player, AccountOf(player).currentDivision),
                      .divisionRewardBonuses = rules["divisionRewardBonuses"].As<std::vector<DivisionRewardBonusInfo>>()};
    const std::vector<EndedSeason>& ended = player.State<LeagueState>().ended;
    if (!ended.empty())
        info.divisionReward = MakePtr<DivisionRewardInfo>(DivisionRewardInfo{.currentDivision = ended.front().nextDivision,
                                                                             .previousDivision = ended.front().division,
                                                                             .previousPosition = ended.front().position,
                                                                             .previousPoints = ended.front().points,
                                                                             .divisionPack = PackFor(player, ended.front())});
    return info;
}

// Null when the place earned none.
Json ClaimReward(ServedPlayer& player) {
    std::vector<EndedSeason>& ended = player.State<LeagueState>().ended;
    if (ended.empty())
        return {};
    const EndedSeason season = ended.front();
    ended.erase(ended.begin());
    const std::optional<DivisionPackInfo> pack = PackFor(player, season);
    if (!pack)
        return {};
    // It holds as much as packs did in the division that he played in.
    const int division = std::exchange(AccountOf(player).currentDivision, season.division);
    Json content = OpenPack(player, pack->typeId(), pack->packInfo.level);
    AccountOf(player).currentDivision = division;
    return content;
}

LeaderboardMember WithTrophies(ServedPlayer& player) {
    return {.userInfo = UserInfoOf(player), .bestScore = AccountOf(player).trophiesTotal};
}

// The best ones, and who stands around the player.
std::vector<LeaderboardMember> WorldOf(ServedPlayer& player) {
    GameServer& server = player.Server();
    std::vector<LeaderboardMember> everybody{WithTrophies(player)};
    for (const std::int64_t id : server.Store().Players())
        if (id != player.Id())
            everybody.push_back(WithTrophies(*server.Find(id)));
    for (const Json& opponent : server.World("opponents")["opponents"].Items()) {
        const auto user = opponent["userInfoExtended"].As<UserInfoExtended>();
        everybody.push_back({.userInfo = user.userInfo, .bestScore = user.trophiesTotal});
    }
    everybody = Ranked(std::move(everybody));
    const int position = int(IndexOf(everybody, player)) + 1;
    std::erase_if(everybody, [position](const LeaderboardMember& member) {
        return member.position > TopOfTheWorld && std::abs(member.position - position) > Neighbours;
    });
    return everybody;
}

// Always with himself.
std::vector<LeaderboardMember> FriendsOf(ServedPlayer& player, const std::vector<SnIdentity>& identities) {
    GameServer& server = player.Server();
    std::set<std::int64_t> ids;
    for (const SnIdentity& identity : identities)
        if (const std::optional<std::int64_t> id = server.Store().PlayerOf(int(identity.type), identity.id))
            ids.insert(*id);
    ids.erase(player.Id());
    std::vector<LeaderboardMember> friends{WithTrophies(player)};
    for (const std::int64_t id : ids)
        friends.push_back(WithTrophies(*server.Find(id)));
    return Ranked(std::move(friends));
}

} // namespace

LeagueStep CountLeaguePoints(ServedPlayer& player, int arena, bool hasWon) {
    const Json& rules = RulesOf(player);
    const bool isActive = player.Server().Now() < SeasonEnd(player);
    LeagueStep step{.oldPosition = int(IndexOf(GroupOf(player), player)) + 1};
    if (isActive)
        player.State<LeagueState>().points +=
            hasWon ? rules["pointsForWin"].Integer() + arena * rules["pointsForWinPerArena"].Integer() : rules["pointsForLoss"].Integer();
    const std::vector<LeaderboardMember> group = GroupOf(player);
    const std::size_t first = std::max<std::size_t>(IndexOf(group, player), 1) - 1;
    const std::size_t end = std::min(first + RowsOfStep, group.size());
    step.rows = {SeasonEnd(player), {group.begin() + std::ptrdiff_t(first), group.begin() + std::ptrdiff_t(end)}, isActive};
    return step;
}

void AddLeagues(GameServer& server) {
    server.OnLogin([](ServedPlayer& player, Json& answer) {
        LeagueState& league = player.State<LeagueState>();
        const std::int64_t now = player.Server().Now();
        league.begin = std::min(league.begin, now); // the clock may have run ahead
        if (league.begin == 0 || now >= SeasonEnd(player)) {
            if (league.begin != 0)
                EndSeason(player);
            league.begin = now;
            league.points = 0;
            league.rivals = ChooseRivals(player);
        }
        answer.Set("divisionInfo", ToJson(DivisionInfoOf(player)));
    });
    server.On<GetLeaderboardsRequest>(MessageEvents::GetLeaderboards, [](ServedPlayer& player, const GetLeaderboardsRequest& request) {
        const std::int64_t end = SeasonEnd(player);
        const auto table = [&](std::vector<LeaderboardMember> members) {
            return MakePtr<Leaderboard>(Leaderboard{end, std::move(members), player.Server().Now() < end});
        };
        return ToJson(GetLeaderboardsResponse{table(GroupOf(player)), table(WorldOf(player)),
                                              table(FriendsOf(player, request.friendsToShowUserIds))});
    });
    server.On(MessageEvents::ClaimLeagueReward, ClaimReward);
}
