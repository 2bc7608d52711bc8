#include "server/subjects/Friends.h"

#include "platform/base/Guid.h"
#include "records/MessageEvents.h"
#include "records/login/FriendRecords.h"
#include "records/pvp/AsyncChallengeRecords.h"
#include "server/subjects/Account.h"
#include "server/subjects/Balls.h"
#include "server/subjects/Clubs.h"
#include "server/subjects/Duels.h"
#include "server/subjects/Subjects.h"

#include <set>

// Players who know each other from a social network: who is there, and how they challenge each other. Both play at the same
// time, which Duels.h does, or each alone, one after the other, by the same rules and from the same seed.

using namespace Kavrin::Torvane;
using namespace Kavrin::Torvane::Social;

namespace {

constexpr std::int64_t Second = 1000;
constexpr std::int64_t Day = 24 * 60 * 60 * Second;
constexpr int SecondsBeforeTheClock = 2; // an invitation ends here first, so that nobody accepts what has run out there
constexpr std::int64_t ClockTolerance = 1500;
constexpr int MostStarts = 2; // of a match that one plays alone: the second one is for accidents
constexpr int SecondsAround = 20; // such a match: its scene opens, its last ball flies

// --- Who is there ---

bool IsInNetwork(ServedPlayer& player) {
    const std::vector<SnIdentity>& identities = AccountOf(player).identities;
    return std::ranges::any_of(identities, [](const SnIdentity& one) { return one.type == SocialNetworkType::FACEBOOK; });
}

bool AreFriends(ServedPlayer& player, ServedPlayer& other) {
    return player.Id() != other.Id() && IsInNetwork(player) && IsInNetwork(other);
}

ServedPlayer& FriendOf(ServedPlayer& player, std::int64_t id) {
    ServedPlayer* const other = player.Server().Find(id);
    if (!other || !AreFriends(player, *other))
        throw Refusal("that isn't a friend of his");
    return *other;
}

std::vector<ServedPlayer*> FriendsAmong(ServedPlayer& player, const std::vector<SnIdentity>& identities) {
    GameServer& server = player.Server();
    std::set<std::int64_t> ids;
    for (const SnIdentity& identity : identities)
        if (const std::optional<std::int64_t> id = server.Store().PlayerOf(int(identity.type), identity.id))
            ids.insert(*id);
    std::vector<ServedPlayer*> friends;
    for (const std::int64_t id : ids)
        if (ServedPlayer* const other = server.Find(id); AreFriends(player, *other))
            friends.push_back(other);
    return friends;
}

// --- Challenges that each plays alone ---

struct LonelyMatch {
    std::int64_t start = 0; // 0 before he has begun
    int starts = 0;
    BallType ball = BallType::Default;
    std::optional<MatchStats> result;

    REFLECT(LonelyMatch, start, starts, ball, result);
};

struct LonelyChallenge {
    std::string id;
    std::int64_t friendId = 0;
    int arena = 0;
    int seed = 0;
    LonelyMatch challenger;
    LonelyMatch challenged;
    std::int64_t end = 0; // when both had played

    REFLECT(LonelyChallenge, id, friendId, arena, seed, challenger, challenged, end);
};

// Those that the player has sent.
struct ChallengesState {
    std::vector<LonelyChallenge> sent;
    std::int64_t playsUntil = 0; // alone, one of them or of his friends'

    REFLECT(ChallengesState, sent, playsUntil);
};

std::vector<LonelyChallenge>& SentBy(ServedPlayer& player) {
    std::vector<LonelyChallenge>& sent = player.State<ChallengesState>().sent;
    const std::int64_t now = player.Server().Now();
    // Nobody waits for ever for a challenger who doesn't look at the result.
    std::erase_if(sent, [now](const LonelyChallenge& one) { return one.end != 0 && now - one.end > Day; });
    return sent;
}

// One of them, from one to the other. A begun one that wasn't finished counts as none.
LonelyChallenge* FindSent(ServedPlayer& from, ServedPlayer& to) {
    for (LonelyChallenge& one : SentBy(from))
        if (one.friendId == to.Id() && one.challenger.result)
            return &one;
    return nullptr;
}

AsyncChallengeInfo Describe(const LonelyChallenge& challenge, std::int64_t challenger) {
    AsyncChallengeInfo info{.challengeId = challenge.id};
    if (challenge.challenger.result)
        info.chalengerScore = MakePtr<AsyncChallengeScore>(AsyncChallengeScore{challenger, challenge.challenger.result->score});
    if (challenge.challenged.result)
        info.chalengeeScore = MakePtr<AsyncChallengeScore>(AsyncChallengeScore{challenge.friendId, challenge.challenged.result->score});
    return info;
}

FriendWithScore Describe(ServedPlayer& player, ServedPlayer& other) {
    FriendWithScore row{.friend_ = UserInfoOf(other),
                        .online = other.IsConnected(),
                        .myWins = WinsAgainst(player, other.Id()),
                        .friendWins = WinsAgainst(other, player.Id())};
    if (const LonelyChallenge* const mine = FindSent(player, other))
        row.asyncChallengesInfos.push_back(Describe(*mine, player.Id()));
    if (const LonelyChallenge* const his = FindSent(other, player))
        row.asyncChallengesInfos.push_back(Describe(*his, other.Id()));
    return row;
}

Ptr<AsyncChallengeMatchStartingResponse> Begin(LonelyChallenge& challenge, LonelyMatch& match, ServedPlayer& challenger,
                                               ServedPlayer& challenged, ServedPlayer& player) {
    GameServer& server = player.Server();
    const MatchStartingResponse rules = MatchInArena(server, challenge.arena, MatchMode::AsyncChallenge);
    auto start = MakePtr<AsyncChallengeMatchStartingResponse>(
        AsyncChallengeMatchStartingResponse{.matchId = challenge.id,
                                            .matchType = MatchMode::AsyncChallenge,
                                            .homeClub = MakePtr<MatchClubInfo>(ClubOf(challenger)),
                                            .awayClub = MakePtr<MatchClubInfo>(ClubOf(challenged)),
                                            .maxGameTime = rules.maxGameTime,
                                            .matchIdHash = challenge.seed,
                                            .levelInfo = rules.levelInfo,
                                            .matchSettings = rules.matchSettings,
                                            .startTime = server.Now()});
    const BallInfo& ball = player.Id() == challenger.Id() ? *start->homeClub->ball : *start->awayClub->ball;
    match = {.start = server.Now(), .starts = match.starts + 1, .ball = ball.typeId, .result = {}};
    player.State<ChallengesState>().playsUntil = server.Now() + (rules.maxGameTime + SecondsAround) * Second;
    if (!ball.HasUnlimited())
        GiveBalls(player, ball.typeId, -1);
    return start;
}

bool IsFree(ServedPlayer& player) {
    const Engagement now = EngagementOf(player);
    return now == Engagement::None || now == Engagement::Solo; // he has left that one: he asks from the menu
}

// What somebody has played alone; once both have, one has won.
void Enter(ServedPlayer& challenger, LonelyChallenge& challenge, bool isAnswer, const MatchStats& stats) {
    LonelyMatch& match = isAnswer ? challenge.challenged : challenge.challenger;
    match.result = stats;
    match.result->goalPercent = stats.shots > 0 ? double(stats.goals) / stats.shots : 0;
    if (!isAnswer)
        return;
    challenge.end = challenger.Server().Now();
    const int difference = match.result->score - challenge.challenger.result->score;
    if (difference > 0)
        CountWinAgainst(*challenger.Server().Find(challenge.friendId), challenger.Id());
    else if (difference < 0)
        CountWinAgainst(challenger, challenge.friendId);
}

// Whoever has left his match as often as he may has played it, without a point: a game tells nothing before the end.
bool MayBegin(ServedPlayer& challenger, LonelyChallenge& challenge, bool isAnswer) {
    if ((isAnswer ? challenge.challenged : challenge.challenger).starts < MostStarts)
        return true;
    Enter(challenger, challenge, isAnswer, {});
    return false;
}

Json ChallengeAlone(ServedPlayer& player, const AsyncChallengeUserRequest& request) {
    ServedPlayer& other = FriendOf(player, request.userId);
    if (!IsFree(player) || FindSent(player, other) || FindSent(other, player))
        return ToJson(AsyncChallengeUserResponse{});
    std::vector<LonelyChallenge>& sent = SentBy(player);
    auto challenge = std::ranges::find(sent, other.Id(), &LonelyChallenge::friendId); // that he has left
    if (challenge == sent.end())
        challenge = sent.insert(sent.end(), {.id = NewGuid(),
                                             .friendId = other.Id(),
                                             .arena = std::min(AccountOf(player).bestArena, AccountOf(other).bestArena),
                                             .seed = player.Server().Dice().Range(0, std::numeric_limits<int>::max())});
    if (!MayBegin(player, *challenge, false))
        return ToJson(AsyncChallengeUserResponse{});
    return ToJson(AsyncChallengeUserResponse{true, Begin(*challenge, challenge->challenger, player, other, player)});
}

struct FoundChallenge {
    ServedPlayer* challenger = nullptr;
    LonelyChallenge* challenge = nullptr;
};

FoundChallenge FindChallenge(ServedPlayer& player, const std::string& id) {
    GameServer& server = player.Server();
    for (const std::int64_t one : server.Store().Players()) {
        ServedPlayer& challenger = *server.Find(one);
        for (LonelyChallenge& challenge : SentBy(challenger))
            if (challenge.id == id && (one == player.Id() || challenge.friendId == player.Id()))
                return {&challenger, &challenge};
    }
    throw Refusal("there is no such challenge");
}

Json AnswerAlone(ServedPlayer& player, const RespondToAsyncChallengeRequest& request) {
    const auto [challenger, challenge] = FindChallenge(player, request.challengeId);
    if (!IsFree(player) || challenger->Id() == player.Id() || !challenge->challenger.result || challenge->challenged.result ||
        !MayBegin(*challenger, *challenge, true))
        return ToJson(RespondToAsyncChallengeResponse{});
    const auto start = Begin(*challenge, challenge->challenged, *challenger, player, player);
    return ToJson(RespondToAsyncChallengeResponse{true, MakePtr<MatchStats>(*challenge->challenger.result), start});
}

// Whether somebody can have played like that.
bool IsPossible(ServedPlayer& player, const LonelyChallenge& challenge, const LonelyMatch& match, const MatchStats& stats) {
    GameServer& server = player.Server();
    const MatchStartingResponse rules = MatchInArena(server, challenge.arena, MatchMode::AsyncChallenge);
    const MatchClubInfo club = ClubOf(player);
    const BallInfo ball = BallOfType(server, match.ball);
    if (server.Now() - match.start < rules.maxGameTime * Second - ClockTolerance)
        return false;
    // The last one may land after the end, and one more stands there untouched.
    const std::int64_t shots = rules.maxGameTime * Second / QuickestShot(club, *rules.matchSettings) + 2;
    if (stats.shots < 0 || stats.shots > shots || stats.goals < 0 || stats.goals > stats.shots)
        return false;
    int bonus = 0;
    for (const Ptr<PlayerMessage>& card : club.players)
        bonus = std::max(bonus, card->playerInfo.levelInfo.bonusPoints);
    int highestPoints = 0, highestBallBonus = (stats.shots - stats.goals) * ball.scoreInfluenceInfo.bonusForHittingPosts;
    for (int goal = 0; goal < stats.goals; ++goal) {
        const int points = HighestShot(*rules.levelInfo, *rules.matchSettings, goal, ball.matchInfluenceInfo.numberOfShotsRequiredForCombo);
        highestPoints += points;
        highestBallBonus += HighestBallBonus(ball, points + bonus);
    }
    const std::int64_t points = std::int64_t(stats.score) - stats.ballBonuses - stats.playerBonuses;
    return points >= 0 && points <= highestPoints && stats.playerBonuses >= 0 && stats.playerBonuses <= stats.goals * bonus &&
           stats.ballBonuses <= highestBallBonus && stats.ballBonuses >= stats.shots * ball.scoreInfluenceInfo.penaltyForMissedShot;
}

Json TakeResult(ServedPlayer& player, const SendOfflineChallengeRequest& request, bool isAnswer) {
    const auto [challenger, challenge] = FindChallenge(player, request.challengeId);
    const LonelyMatch& match = isAnswer ? challenge->challenged : challenge->challenger;
    const bool isHis = isAnswer == (challenger->Id() != player.Id());
    const bool isTaken = isHis && match.start != 0 && !match.result && IsPossible(player, *challenge, match, request.stats);
    if (isTaken) {
        Enter(*challenger, *challenge, isAnswer, request.stats);
        player.State<ChallengesState>().playsUntil = 0;
    }
    return ToJson(SendOfflineChallengeResponse{isTaken, MakePtr<BallsInventoryInfo>(BallsOf(player))});
}

// --- Invitations to a match at the same time ---

struct Invitation {
    std::string id;
    std::int64_t challenger = 0;
    std::int64_t challenged = 0; // 0 once he has said no: the challenger sees his clock run out, or cancels
};
struct Invitations {
    std::vector<Invitation> open;
};

void Release(GameServer& server, std::int64_t id) {
    if (id == 0)
        return;
    ServedPlayer& player = *server.Find(id);
    if (EngagementOf(player) == Engagement::Invitation)
        Engage(player, Engagement::None);
}

template <class Condition>
void EndInvitations(GameServer& server, Condition isMeant) {
    std::vector<Invitation>& open = server.Memory<Invitations>().open;
    for (const Invitation& one : std::vector(open))
        if (isMeant(one)) {
            Release(server, one.challenger);
            Release(server, one.challenged);
        }
    std::erase_if(open, isMeant);
}

void EndInvitationsOf(ServedPlayer& player) {
    EndInvitations(player.Server(),
                   [id = player.Id()](const Invitation& one) { return one.challenger == id || one.challenged == id; });
}

ChallengeUserStatus WhetherToInvite(ServedPlayer& player, ServedPlayer& other) {
    if (!IsFree(player))
        return ChallengeUserStatus::UserIsAlreadyInChallenge;
    if (!other.IsConnected())
        return ChallengeUserStatus::ChallengeeNotOnline;
    switch (EngagementOf(other)) {
        case Engagement::None: return ChallengeUserStatus::OK;
        case Engagement::Search:
        case Engagement::Invitation: return ChallengeUserStatus::ChallengeeIsAlreadyInChallenge;
        default: return ChallengeUserStatus::ChallengeeIsInMatch;
    }
}

Json Invite(ServedPlayer& player, const ChallengeUserRequest& request) {
    GameServer& server = player.Server();
    ServedPlayer& other = FriendOf(player, request.userId);
    ChallengeUserResponse answer{.status = WhetherToInvite(player, other),
                                 .challengeeUserInfo = MakePtr<UserInfoExtended>(ExtendedUserInfoOf(other)),
                                 .invitationDurationInSeconds = InvitationSeconds};
    if (answer.status != ChallengeUserStatus::OK)
        return ToJson(answer);
    answer.challengeId = NewGuid();
    other.Push(MessageEvents::ChallengeReceived, ToJson(ChallengeReceivedBroadcast{answer.challengeId, UserInfoOf(player)}));
    server.After((InvitationSeconds - SecondsBeforeTheClock) * Second, [&server, id = answer.challengeId] {
        EndInvitations(server, [&](const Invitation& one) { return one.id == id; });
    });
    server.Memory<Invitations>().open.push_back({answer.challengeId, player.Id(), other.Id()});
    Engage(player, Engagement::Invitation);
    Engage(other, Engagement::Invitation);
    return ToJson(answer);
}

Json Respond(ServedPlayer& player, const RespondToChallengeRequest& request) {
    GameServer& server = player.Server();
    std::vector<Invitation>& open = server.Memory<Invitations>().open;
    const auto found = std::ranges::find_if(
        open, [&](const Invitation& one) { return one.id == request.challengeId && one.challenged == player.Id(); });
    if (found == open.end())
        return ToJson(RespondToChallengeResponse{RespondToChallenegStatus::ChallengerCanceledChallenge});
    ServedPlayer& challenger = *server.Find(found->challenger);
    if (!request.accept) {
        found->challenged = 0;
        Release(server, player.Id());
        return ToJson(RespondToChallengeResponse{RespondToChallenegStatus::OK});
    }
    if (!challenger.IsConnected())
        return ToJson(RespondToChallengeResponse{RespondToChallenegStatus::ChallengerNotOnline});
    StartFriendsMatch(challenger, player);
    open.erase(found);
    return ToJson(RespondToChallengeResponse{RespondToChallenegStatus::OK});
}

Json Cancel(ServedPlayer& player, const CancelChallengeRequest&) {
    if (EngagementOf(player) == Engagement::Match)
        return ToJson(CancelChallengeResponse{CancelChallengeResponseStatus::Failed});
    EndInvitations(player.Server(), [&](const Invitation& one) { return one.challenger == player.Id(); });
    return ToJson(CancelChallengeResponse{CancelChallengeResponseStatus::OK});
}

} // namespace

bool PlaysChallengeAlone(ServedPlayer& player) {
    return player.IsConnected() && player.Server().Now() < player.State<ChallengesState>().playsUntil;
}

void AddFriends(GameServer& server) {
    server.OnLogin([](ServedPlayer& player, Json&) {
        EndInvitationsOf(player); // of a connection that hangs
        player.State<ChallengesState>().playsUntil = 0; // nothing leads back into it
    });
    server.OnGone(EndInvitationsOf);

    server.On<NotifyMyFriendsRequest>(MessageEvents::NotifyMyFriends, [](ServedPlayer& player, const NotifyMyFriendsRequest& request) {
        NotifyMyFriendsResponse answer;
        for (ServedPlayer* const other : FriendsAmong(player, request.friendsSnIdentities)) {
            answer.asyncChallengeExists = answer.asyncChallengeExists || FindSent(player, *other) || FindSent(*other, player);
            if (!other->IsConnected())
                continue;
            answer.onlineFriends.push_back(UserInfoOf(*other));
            other->Push(MessageEvents::FriendOnline, ToJson(FriendOnlineBroadcast{UserInfoOf(player)}));
        }
        return ToJson(answer);
    });
    server.On<GetFriendsRequest>(MessageEvents::GetOnlineFriends, [](ServedPlayer& player, const GetFriendsRequest& request) {
        GetFriendsResponse answer;
        for (ServedPlayer* const other : FriendsAmong(player, request.friendsSnIdentities))
            answer.friends.push_back(Describe(player, *other));
        return ToJson(answer);
    });

    server.On<ChallengeUserRequest>(MessageEvents::ChallengeUser, Invite);
    server.On<RespondToChallengeRequest>(MessageEvents::RespondToChallenge, Respond);
    server.On<CancelChallengeRequest>(MessageEvents::CancelChallenge, Cancel);

    server.On<AsyncChallengeUserRequest>(MessageEvents::AsyncChallengeUser, ChallengeAlone);
    server.On<RespondToAsyncChallengeRequest>(MessageEvents::AsyncAnswer, AnswerAlone);
    server.On<SendOfflineChallengeRequest>(
        MessageEvents::AsyncChallengeMatchFinished,
        [](ServedPlayer& player, const SendOfflineChallengeRequest& request) { return TakeResult(player, request, false); });
    server.On<SendOfflineChallengeRequest>(
        MessageEvents::AsyncChallengeSecondMatchFinished,
        [](ServedPlayer& player, const SendOfflineChallengeRequest& request) { return TakeResult(player, request, true); });
    server.On<AcknowledgeAsyncChallengeResultRequest>(
        MessageEvents::AcknowledgeAsyncChallengeResult,
        [](ServedPlayer& player, const AcknowledgeAsyncChallengeResultRequest& request) {
            std::erase_if(SentBy(player), [&](const LonelyChallenge& one) { return one.id == request.challengeId && one.end != 0; });
            return Json::Object();
        });
}
