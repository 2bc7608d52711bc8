/*
 * Lists the game world's requests and broadcasts as members, each a code with the types that
 * travel under it. Making the object constructs them in the order of their lines, and each one
 * enters its code in HandlerCode's registry and its answer type in the dictionary of
 * SerializationStrategyZU. So the first Instance() has to come after the start-up has set
 * HandlerCode's substitute, and before frames with these codes are to be read. From then on the
 * members are constant, and Send or Subscribe goes by default to the session of the game world.
 */
#pragma once

#include "net/catalogue/AcceptFriendlyBattleRequest.h"
#include "net/catalogue/BookmarkClanRequest.h"
#include "net/catalogue/BuyGoldRequest.h"
#include "net/catalogue/BuyGoldResponse.h"
#include "net/catalogue/BuySpecialOfferRequest.h"
#include "net/catalogue/CancelChallengeNotification.h"
#include "net/catalogue/ChallengeFriendRequest.h"
#include "net/catalogue/ChallengeFriendResponse.h"
#include "net/catalogue/ChallengeNotification.h"
#include "net/catalogue/ChallengeReactionNotification.h"
#include "net/catalogue/ChallengeReactionRequest.h"
#include "net/catalogue/ChangeUsernameRequest.h"
#include "net/catalogue/ChangeUsernameResponse.h"
#include "net/catalogue/ClaimClanChestResponse.h"
#include "net/catalogue/ClaimCreditsEasterEggRequest.h"
#include "net/catalogue/ClaimQuestRequest.h"
#include "net/catalogue/ClaimQuestResponse.h"
#include "net/catalogue/ClaimVictoryChestRequest.h"
#include "net/catalogue/ClaimVictoryChestResponse.h"
#include "net/catalogue/ClanInvite.h"
#include "net/catalogue/ClearClanJoinRequest.h"
#include "net/catalogue/CreateClanFriendlyBattleRequest.h"
#include "net/catalogue/CreateClanRequest.h"
#include "net/catalogue/CreateClanResponse.h"
#include "net/catalogue/DonateCardRequest.h"
#include "net/catalogue/EditClanRequest.h"
#include "net/catalogue/FindBattleRequest.h"
#include "net/catalogue/FindBattleResponse.h"
#include "net/catalogue/GetBookmarksResponse.h"
#include "net/catalogue/GetClanInfoRequest.h"
#include "net/catalogue/GetClanInfoResponse.h"
#include "net/catalogue/GetClanLeaderboardsRequest.h"
#include "net/catalogue/GetClanLeaderboardsResponse.h"
#include "net/catalogue/GetRecommendedClansResponse.h"
#include "net/catalogue/GetUserProfileRequest.h"
#include "net/catalogue/GetUserProfileResponse.h"
#include "net/catalogue/GetUsersAvailabilityRequest.h"
#include "net/catalogue/GetUsersAvailabilityResponse.h"
#include "net/catalogue/InviteToClanRequest.h"
#include "net/catalogue/JoinClanRequest.h"
#include "net/catalogue/JoinClanResponse.h"
#include "net/catalogue/LeaveClanRequest.h"
#include "net/catalogue/LiveEventClaimResponse.h"
#include "net/catalogue/LiveEventSettings.h"
#include "net/catalogue/LiveEventState.h"
#include "net/catalogue/PaymentOffer.h"
#include "net/catalogue/PaymentRewards.h"
#include "net/catalogue/ProcessJoinRequest.h"
#include "net/catalogue/QuestState.h"
#include "net/catalogue/RegenQuestResponse.h"
#include "net/catalogue/RequestCardRequest.h"
#include "net/catalogue/RequestToJoinClan.h"
#include "net/catalogue/RerollQuestRequest.h"
#include "net/catalogue/RerollQuestResponse.h"
#include "net/catalogue/RespondToClanInviteRequest.h"
#include "net/catalogue/SaveDeckRequest.h"
#include "net/catalogue/SavePrototypeStateRequest.h"
#include "net/catalogue/SearchClansClientRequest.h"
#include "net/catalogue/SearchClansResponse.h"
#include "net/catalogue/SetMemberRoleRequest.h"
#include "net/catalogue/SetMemberRoleResponse.h"
#include "net/catalogue/SetUsersAvailabilityRequest.h"
#include "net/catalogue/SimpleRequest.h"
#include "net/catalogue/SimpleResponse.h"
#include "net/catalogue/UnbookmarkClanRequest.h"
#include "net/catalogue/UpdateQuestProgressRequest.h"
#include "net/catalogue/UserClanJoinRequestInfo.h"
#include "net/session/HandlerDefinition.h"

namespace Kavrin::Communication {

// All that the game world can be asked for, and what it tells on its own:
//
//     Handlers::Instance().ChangeUsername.Send(request, callback);
//
// Their codes are known from the first use on.
struct Handlers {
    // Also what registers the codes, so the first call has an effect even when its result isn't
    // used.
    static const Handlers& Instance();

    // Only the code is given, so the server is Gameworld and canBeLost is false. For 75 that means
    // DefineCode(75, false), which by itself leaves RequiresAck(75) true, and then SimpleResponse
    // as the type that FromHandlerCode(75) finds. The same goes for the requests below with their
    // own numbers and types.
    const HandlerDefinition<SavePrototypeStateRequest, SimpleResponse> SavePrototypeState{75};
    const HandlerDefinition<ChangeUsernameRequest, ChangeUsernameResponse> ChangeUsername{39};
    // A broadcast has one type and no callback for an answer. Subscribers get it as a plain
    // ProtoObject and cast it themselves, unlike the callbacks of Send.
    const UnicastDefinition<LiveEventState> LiveEventBroadcast{86};
    // SimpleRequest serves many requests, and the code tells them apart: 79 enters the event, 83
    // buys a life.
    const HandlerDefinition<SimpleRequest, SimpleResponse> EnterLiveEvent{79};
    // Two codes may share an answer type, as 82 and 81 do, since the dictionary goes from code to
    // type; only the code must be unique.
    const HandlerDefinition<SimpleRequest, LiveEventClaimResponse> ClaimMilestoneReward{82};
    const HandlerDefinition<SimpleRequest, LiveEventClaimResponse> ClaimLiveEvent{81};
    // Answers with the same type as MessageCodeZU::FIND_BATTLE, but under 80 instead of 6, so the
    // two can be told apart on arrival.
    const HandlerDefinition<FindBattleRequest, FindBattleResponse> FindLiveEventBattle{80};
    const HandlerDefinition<SimpleRequest, SimpleResponse> BuyLiveEventExtraLife{83};
    const HandlerDefinition<SimpleRequest, SimpleResponse> DeleteLiveEventsForTest{85};
    const HandlerDefinition<LiveEventSettings, SimpleResponse> CreateLiveEventForTest{84};
    const HandlerDefinition<SaveDeckRequest, SimpleResponse> SaveLiveEventDeckHandler{87};
    const HandlerDefinition<ChallengeFriendRequest, ChallengeFriendResponse> ChallengeFriend{51};
    const HandlerDefinition<ChallengeReactionRequest, SimpleResponse> ChallengeFriendReaction{49};
    // The namespace is needed because the member has the name of its type: inside the struct the
    // plain name would change its meaning, which C++ doesn't allow.
    const UnicastDefinition<Communication::ChallengeNotification> ChallengeNotification{996};
    const UnicastDefinition<Communication::ChallengeReactionNotification> ChallengeReactionNotification{995};
    const HandlerDefinition<SimpleRequest, SimpleResponse> CancelChallenge{50};
    const UnicastDefinition<Communication::CancelChallengeNotification> CancelChallengeNotification{994};
    const HandlerDefinition<SimpleRequest, SimpleResponse> SuicideUser{902};
    const UnicastDefinition<QuestState> QuestStateUpdate{58};
    const HandlerDefinition<RerollQuestRequest, RerollQuestResponse> RerollQuest{56};
    const HandlerDefinition<ClaimQuestRequest, ClaimQuestResponse> ClaimQuest{57};
    const HandlerDefinition<SimpleRequest, SimpleResponse> QuestSeen{59};
    const HandlerDefinition<UpdateQuestProgressRequest, SimpleResponse> ClientSideQuestUpdate{60};
    const HandlerDefinition<SimpleRequest, RegenQuestResponse> RegenQuests{61};
    // 53 and 54, between this code and the next one, belong to GET_MATCH_REPLAY and
    // GET_BATTLE_HISTORY in MessageCodeZU. Both lists draw on the same numbers.
    const HandlerDefinition<GetUsersAvailabilityRequest, GetUsersAvailabilityResponse> GetUsersAvailability{52};
    const HandlerDefinition<SetUsersAvailabilityRequest, SimpleResponse> SetUsersAvailability{55};
    const HandlerDefinition<BuyGoldRequest, BuyGoldResponse> BuyGold{74};
    // The guild members use the catalogue's clan types; the two words mean the same here.
    const HandlerDefinition<CreateClanRequest, CreateClanResponse> CreateGuild{13};
    const HandlerDefinition<LeaveClanRequest, SimpleResponse> LeaveGuild{14};
    // An answered invitation and a direct join bring the same type, so one function can be the
    // callback of both.
    const HandlerDefinition<RespondToClanInviteRequest, JoinClanResponse> RespondToGuildInvite{21};
    const HandlerDefinition<JoinClanRequest, JoinClanResponse> JoinGuild{16};
    const HandlerDefinition<RequestToJoinClan, SimpleResponse> RequestToJoinGuild{18};
    const HandlerDefinition<SetMemberRoleRequest, SetMemberRoleResponse> SetNewRole{17};
    const HandlerDefinition<GetClanInfoRequest, GetClanInfoResponse> GetGuildInfo{23};
    const HandlerDefinition<ProcessJoinRequest, SimpleResponse> RespondToJoinRequest{25};
    const HandlerDefinition<GetClanLeaderboardsRequest, GetClanLeaderboardsResponse> GetGuildsLeaderboard{32};
    const HandlerDefinition<CreateClanFriendlyBattleRequest, SimpleResponse> CreateGuildFriendlyBattleRequest{35};
    const HandlerDefinition<SimpleRequest, SimpleResponse> CancelGuildFriendlyBattleRequest{37};
    const HandlerDefinition<AcceptFriendlyBattleRequest, SimpleResponse> AcceptGuildFriendlyBattleRequest{38};
    // Qualified for the same reason as ChallengeNotification: the member is named like the type.
    const HandlerDefinition<Communication::RequestCardRequest, SimpleResponse> RequestCardRequest{26};
    const HandlerDefinition<Communication::DonateCardRequest, SimpleResponse> DonateCardRequest{30};
    const HandlerDefinition<SimpleRequest, SimpleResponse> SeenCardDonationRequest{31};
    const HandlerDefinition<BookmarkClanRequest, SimpleResponse> BookmarkGuild{63};
    const HandlerDefinition<UnbookmarkClanRequest, SimpleResponse> UnbookmarkGuild{64};
    const HandlerDefinition<SimpleRequest, GetBookmarksResponse> GetBookmarkedGuilds{65};
    const HandlerDefinition<SimpleRequest, GetRecommendedClansResponse> GetRecommendedGuilds{66};
    const HandlerDefinition<ClearClanJoinRequest, SimpleResponse> ClearGuildJoinRequest{62};
    const HandlerDefinition<InviteToClanRequest, SimpleResponse> InviteUserToGuild{19};
    const HandlerDefinition<SearchClansClientRequest, SearchClansResponse> SearchGuilds{15};
    const HandlerDefinition<EditClanRequest, SimpleResponse> EditGuild{67};
    const HandlerDefinition<GetUserProfileRequest, GetUserProfileResponse> GetUserProfile{68};
    // Comes on its own under 70, whereas RequestToJoinGuild is sent under 18 and is answered with
    // a SimpleResponse.
    const UnicastDefinition<UserClanJoinRequestInfo> UserGuildJoinRequestInfo{70};
    const UnicastDefinition<ClanInvite> GuildInvite{71};
    const HandlerDefinition<SimpleRequest, ClaimClanChestResponse> ClaimGuildChest{69};
    const HandlerDefinition<ClaimVictoryChestRequest, ClaimVictoryChestResponse> ClaimVictoryChest{73};
    const UnicastDefinition<PaymentOffer> PaymentOfferBroadcast{76};
    // BuySpecialOffer, with code 78, is answered by a SimpleResponse; the PaymentRewards come
    // apart from it as broadcast 77, so code that wants them needs a subscription besides the
    // callback.
    const UnicastDefinition<PaymentRewards> PaymenOfferBoughtBroadcast{77};
    const HandlerDefinition<BuySpecialOfferRequest, SimpleResponse> BuySpecialOffer{78};
    // A member added here needs a code that is free in this list and also in the table of
    // SerializationStrategyZU.cpp. 48, for one, looks free here but is START_OPENING_CHEST there,
    // and registering it again would make Instance() throw.
    const HandlerDefinition<ClaimCreditsEasterEggRequest, SimpleResponse> ClaimCreditsEasterEgg{46};

private:
    // Keeps others from constructing one: a second construction would throw at its first member,
    // as 75 is in the dictionary by then.
    Handlers() = default;
};

} // namespace Kavrin::Communication
