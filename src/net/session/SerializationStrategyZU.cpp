/*
 * Writes and reads the messages of the game's servers. The types of incoming payloads sit in one
 * dictionary for the whole process, keyed by handler code: it starts with codes of MessageCodeZU,
 * and definitions such as those in Handlers add theirs through RegisterResponseType. Deserialize
 * looks the type up there and hands it to the serializer, so a code has to be registered before
 * its first frame is read. Outgoing objects are written without the dictionary.
 */
#include "net/session/SerializationStrategyZU.h"

#include "core/logger/NLog.h"
#include "net/catalogue/BattleFinishedBroadcast.h"
#include "net/catalogue/BattleLoadedResponse.h"
#include "net/catalogue/BattleServerLoginResponse.h"
#include "net/catalogue/BattleServerTicket.h"
#include "net/catalogue/BuyChestResponse.h"
#include "net/catalogue/BuySpellOfferResponse.h"
#include "net/catalogue/BuyVipResponse.h"
#include "net/catalogue/ClaimFreeRewardResponse.h"
#include "net/catalogue/FindBattleResponse.h"
#include "net/catalogue/FinishBattleResponse.h"
#include "net/catalogue/FinishTutorialBattleResponse.h"
#include "net/catalogue/GWLoginResponse.h"
#include "net/catalogue/GetApprenticeResponse.h"
#include "net/catalogue/GetBattleHistoryResponse.h"
#include "net/catalogue/GetPlayerLeaderboardsResponse.h"
#include "net/catalogue/GetReplayResponse.h"
#include "net/catalogue/GetServerTimeResponse.h"
#include "net/catalogue/GetUserIdsResponse.h"
#include "net/catalogue/GetUserInfoResponse.h"
#include "net/catalogue/GiveMeOrbsResponse.h"
#include "net/catalogue/GiveMeSpellResponse.h"
#include "net/catalogue/LinkSNResponse.h"
#include "net/catalogue/OSLoginResponse.h"
#include "net/catalogue/OpenChestResponse.h"
#include "net/catalogue/ProcessTransactionResponse.h"
#include "net/catalogue/RefreshShopOffersResponse.h"
#include "net/catalogue/ScheduleBattleActionResponse.h"
#include "net/catalogue/SimpleResponse.h"
#include "net/catalogue/SkipTutorialResponse.h"
#include "net/catalogue/StartOpeningChestResponse.h"
#include "net/catalogue/StringMessage.h"
#include "net/catalogue/TickFinishedBroadcast.h"
#include "net/catalogue/UnlinkSNResponse.h"
#include "net/catalogue/UpgradeCardResponse.h"
#include "net/catalogue/WaitingForBattleFailedBroadcast.h"
#include "net/catalogue/WaitingTimeLeftBroadcast.h"
#include "net/catalogue/Wallet.h"
#include "net/session/MessageCodeZU.h"
#include "platform/base/Exception.h"

#include <mutex>
#include <unordered_map>

namespace Kavrin::Communication {

namespace {

const NLogger Logger("SerializationStrategyZU");

// Codes and the types that frames with them bring, for broadcasts as much as for answers. Entries
// are added but never changed or removed, so a type once found for a code stays right.
struct TypeDictionary {
    // Held for each registration and each lookup: an insertion can rehash the table while another
    // thread searches it.
    std::mutex mutex;
    // The type is what the client receives, not what it sends: for FIND_BATTLE, code 6, that's
    // FindBattleResponse. Many codes have SimpleResponse, but a code should stand here once: a
    // repeated one would be dropped without an error, as unordered_map keeps one element for each
    // key. Codes listed here must not get a HandlerDefinition or UnicastDefinition too, as its
    // constructor would throw.
    std::unordered_map<int, const ProtoType*> types{
        {MessageCodeZU::DEREROZA_LOGIN_OR_REGISTER, &ProtoTypeOf<OSLoginResponse>()},
        {MessageCodeZU::GET_SERVER_TIME, &ProtoTypeOf<GetServerTimeResponse>()},
        {MessageCodeZU::GAMEWORLD_LOGIN_OR_REGISTER, &ProtoTypeOf<GWLoginResponse>()},
        {MessageCodeZU::GET_USER_IDS, &ProtoTypeOf<GetUserIdsResponse>()},
        {MessageCodeZU::WALLET_BROADCAST, &ProtoTypeOf<Wallet>()},
        {MessageCodeZU::SAVE_DECK, &ProtoTypeOf<SimpleResponse>()},
        {MessageCodeZU::CARD_SEEN, &ProtoTypeOf<SimpleResponse>()},
        {MessageCodeZU::UPGRADE_CARD, &ProtoTypeOf<UpgradeCardResponse>()},
        {MessageCodeZU::FIND_BATTLE, &ProtoTypeOf<FindBattleResponse>()},
        {MessageCodeZU::GET_APPRENTICE, &ProtoTypeOf<GetApprenticeResponse>()},
        {MessageCodeZU::BATTLE_TICKET_BROADCAST, &ProtoTypeOf<BattleServerTicket>()},
        {MessageCodeZU::WAITING_FOR_BATTLE_FAILED_BROADCAST, &ProtoTypeOf<WaitingForBattleFailedBroadcast>()},
        {MessageCodeZU::PROCESS_TRANSACTION, &ProtoTypeOf<ProcessTransactionResponse>()},
        {MessageCodeZU::GIVE_ME_SPELL_EXPLOIT, &ProtoTypeOf<GiveMeSpellResponse>()},
        {MessageCodeZU::BATTLE_CANCEL, &ProtoTypeOf<SimpleResponse>()},
        {MessageCodeZU::GET_PLAYER_LEADERBOARDS, &ProtoTypeOf<GetPlayerLeaderboardsResponse>()},
        {MessageCodeZU::START_OPENING_CHEST, &ProtoTypeOf<StartOpeningChestResponse>()},
        {MessageCodeZU::OPEN_CHEST, &ProtoTypeOf<OpenChestResponse>()},
        {MessageCodeZU::CLAIM_FREE_GIFT, &ProtoTypeOf<ClaimFreeRewardResponse>()},
        {MessageCodeZU::GIVE_ME_FREE_ORBS, &ProtoTypeOf<GiveMeOrbsResponse>()},
        {MessageCodeZU::GET_USER_INFO, &ProtoTypeOf<GetUserInfoResponse>()},
        {MessageCodeZU::FINISH_TUTORIAL_BATTLE, &ProtoTypeOf<FinishTutorialBattleResponse>()},
        {MessageCodeZU::FINISH_TUTORIAL_STEP, &ProtoTypeOf<SimpleResponse>()},
        {MessageCodeZU::SKIP_TUTORIAL, &ProtoTypeOf<SkipTutorialResponse>()},
        {MessageCodeZU::CHANGE_LANGUAGE, &ProtoTypeOf<SimpleResponse>()},
        {MessageCodeZU::BUY_CHEST_OFFER, &ProtoTypeOf<BuyChestResponse>()},
        {MessageCodeZU::BUY_SPELL_OFFER, &ProtoTypeOf<BuySpellOfferResponse>()},
        {MessageCodeZU::BUY_VIP_OFFER, &ProtoTypeOf<BuyVipResponse>()},
        {MessageCodeZU::REFRESH_SPELL_OFFERS, &ProtoTypeOf<RefreshShopOffersResponse>()},
        {MessageCodeZU::CHANGE_AVATAR, &ProtoTypeOf<SimpleResponse>()},
        {MessageCodeZU::TUTORIAL_EVENT, &ProtoTypeOf<SimpleResponse>()},
        {MessageCodeZU::GET_MATCH_REPLAY, &ProtoTypeOf<GetReplayResponse>()},
        {MessageCodeZU::GET_BATTLE_HISTORY, &ProtoTypeOf<GetBattleHistoryResponse>()},
        {MessageCodeZU::MAIL_MARK_AS_COMPLETED, &ProtoTypeOf<StringMessage>()},
        {MessageCodeZU::MAILS_BROADCAST, &ProtoTypeOf<StringMessage>()},
        {MessageCodeZU::LINK_REQUEST, &ProtoTypeOf<LinkSNResponse>()},
        {MessageCodeZU::UNLINK_REQUEST, &ProtoTypeOf<UnlinkSNResponse>()},
        {MessageCodeZU::BATTLE_SERVER_LOGIN, &ProtoTypeOf<BattleServerLoginResponse>()},
        {MessageCodeZU::WAITING_TIME_BROADCAST, &ProtoTypeOf<WaitingTimeLeftBroadcast>()},
        {MessageCodeZU::SUBSCRIBE_TO_BATTLE, &ProtoTypeOf<BattleLoadedResponse>()},
        {MessageCodeZU::RECONNECT_TO_BATTLE, &ProtoTypeOf<SimpleResponse>()},
        {MessageCodeZU::TICK_BROADCAST, &ProtoTypeOf<TickFinishedBroadcast>()},
        {MessageCodeZU::ACK_TICK, &ProtoTypeOf<SimpleResponse>()},
        {MessageCodeZU::SAVE_TICK_HASH, &ProtoTypeOf<SimpleResponse>()},
        {MessageCodeZU::SCHEDULE_BATTLE_ACTION, &ProtoTypeOf<ScheduleBattleActionResponse>()},
        {MessageCodeZU::FINISH_BATTLE, &ProtoTypeOf<FinishBattleResponse>()},
        {MessageCodeZU::SURRENDER, &ProtoTypeOf<SimpleResponse>()},
        {MessageCodeZU::BATTLE_FINISHED_BROADCAST, &ProtoTypeOf<BattleFinishedBroadcast>()},
    };
};

TypeDictionary& GetTypeDictionary() {
    // Made at the first call, so definitions that are built while statics are set up find it ready
    // in whatever order that happens, and never destroyed, so that it's there until the process
    // ends.
    static TypeDictionary& dictionary = *new TypeDictionary;
    return dictionary;
}

} // namespace

// Keeps the address and not a copy, so the type must live as long as the process.
void SerializationStrategyZU::RegisterResponseType(int code, const ProtoType& responseType) {
    TypeDictionary& dictionary = GetTypeDictionary();
    const std::lock_guard lock(dictionary.mutex);
    // An existing entry is left as it is. Registering 3 for another type would thus fail, and
    // SAVE_DECK would still be read as SimpleResponse; even the same type a second time throws.
    if (!dictionary.types.emplace(code, &responseType).second)
        throw ArgumentException("An item with the same key has already been added. Key: " + std::to_string(code));
}

// 39 shows the order that's needed: it isn't in the starting table, so this throws until something
// registers it, as Handlers::Instance() does by making ChangeUsername, and then gives
// ChangeUsernameResponse. The result is never nullptr, which Deserialize relies on.
const ProtoType* SerializationStrategyZU::FromHandlerCode(int handlerCode) const {
    TypeDictionary& dictionary = GetTypeDictionary();
    const std::lock_guard lock(dictionary.mutex);
    const auto found = dictionary.types.find(handlerCode);
    if (found == dictionary.types.end())
        throw ArgumentException("Could not find Type for handler code " + std::to_string(handlerCode));
    // The pointer is to the type and not into the map, so it stays good after the lock is
    // released, also when later insertions rehash.
    return found->second;
}

std::optional<std::string> SerializationStrategyZU::Serialize(const ProtoObject& proto) const {
    return ISerializationStrategy::Serialize(
        serializer, proto, Logger, "The message you're trying to send is not of a valid protobuf type {0}");
}

void SerializationStrategyZU::Serialize(const ProtoObject& proto, std::ostream& outputStream) const {
    // The string is complete before the first byte goes to the stream; without one, nothing is
    // written and the failure shows just in the log.
    if (const std::optional<std::string> payload = Serialize(proto))
        outputStream << *payload;
}

ProtoObject SerializationStrategyZU::Deserialize(std::string_view payload, const Message& message) const {
    // The lookup is outside the other overload's try, so an unknown code leaves as
    // ArgumentException, and a payload that can't be read as ProtoException.
    return Deserialize(payload, *FromHandlerCode(message.HandlerCode));
}

// For callers that know the type already; it takes no handler code, and so the error names the
// type instead.
ProtoObject SerializationStrategyZU::Deserialize(std::string_view payload, const ProtoType& type) const {
    try {
        return serializer.Deserialize(type, payload);
    } catch (const std::exception&) {
        throw ProtoException(std::string("The message could not be deserialized into a valid protobuf type, bailing. "
                                         "(type = ") +
                                 type.name + ")",
                             std::current_exception());
    }
}

} // namespace Kavrin::Communication
