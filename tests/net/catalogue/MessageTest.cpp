#include "Hex.h"
#include "net/catalogue/AcceptFriendlyBattleRequest.h"
#include "net/catalogue/BatchEventRequest.h"
#include "net/catalogue/BattleInfo.h"
#include "net/catalogue/CardSettings.h"
#include "net/catalogue/ChatClientInfo.h"
#include "net/catalogue/ChatLoginResponse.h"
#include "net/catalogue/ChatMessageType.h"
#include "net/catalogue/CreepOwner.h"
#include "net/catalogue/FriendsHashChanged.h"
#include "net/catalogue/GWLoginRequest.h"
#include "net/catalogue/GetReplayResponse.h"
#include "net/catalogue/GetUserInfoResponse.h"
#include "net/catalogue/GetUsersAvailabilityRequest.h"
#include "net/catalogue/JoinClanRequest.h"
#include "net/catalogue/LevelSettings.h"
#include "net/catalogue/LinkSNResponse.h"
#include "net/catalogue/LiveEventState.h"
#include "net/catalogue/PlatformInfo.h"
#include "net/catalogue/ProcessTransactionResponse.h"
#include "net/catalogue/ProtoReader.h"
#include "net/catalogue/ProtoWriter.h"
#include "net/catalogue/PrototypeState.h"
#include "net/catalogue/Reward.h"
#include "net/catalogue/SavePrototypeStateRequest.h"
#include "net/catalogue/SaveTickHashRequest.h"
#include "net/catalogue/SearchClansClientRequest.h"
#include "net/catalogue/SearchClansRequest.h"
#include "net/catalogue/SendMessageRequest.h"
#include "net/catalogue/SetMemberRoleRequest.h"
#include "net/catalogue/SimpleResponse.h"
#include "net/catalogue/StringMessage.h"
#include "net/catalogue/TutorialEventRequest.h"
#include "net/catalogue/UDPPing.h"
#include "net/catalogue/UnitSpawnedEvent.h"
#include "net/catalogue/UserInfo.h"
#include "net/catalogue/UserWizardInfo.h"
#include "net/catalogue/Wallet.h"
#include "net/catalogue/WizardWorldServerInfo.h"

#include <gtest/gtest.h>
#include <limits>

using namespace Kavrin::Communication;
using namespace Kavrin::Analytics;

namespace {

constexpr float NaN = std::numeric_limits<float>::quiet_NaN();

template <class Model = Serializer>
std::string Written(const ProtoObject& value) {
    return ToHex(Model().Serialize(value));
}

template <class T, class Model = Serializer>
Ptr<T> Read(const std::string& hex) {
    return Model().Deserialize(ProtoTypeOf<T>(), FromHex(hex)).template As<T>();
}

TEST(Message, WritesWhatDiffersFromItsDefaults) {
    EXPECT_EQ(Written(SimpleResponse{}), "");
    EXPECT_EQ(Written(SimpleResponse{.status = SimpleStatus::Success}), "08 01");
    EXPECT_EQ(Written(LinkSNResponse{.status = LinkStatus::OK}), "08 00");
    EXPECT_EQ(Written(PlatformInfo{}), "");
    EXPECT_EQ(Written(PlatformInfo{.type = PlatformType::PLATFORM_UNKNOWN}), "08 FF FF FF FF FF FF FF FF FF 01");
    EXPECT_EQ(Written(SetMemberRoleRequest{.role = ClanRole::UndefinedClanRole}), "10 00");
    EXPECT_EQ(Written(TutorialEventRequest{}), "");
    EXPECT_EQ(Written(TutorialEventRequest{.tutorialId = 0}), "10 00");
    EXPECT_EQ(Written(TutorialEventRequest{.tutorialType = TutorialType::TutorialStep, .tutorialId = 304}),
              "08 02 10 B0 02");
    EXPECT_EQ(Written(SearchClansClientRequest{}), "");
    EXPECT_EQ(Written(SearchClansClientRequest{.maxScore = 0}), "21 00 00 00 00 00 00 00 00");
    EXPECT_EQ(Written(RemoteTick{}), "");
    EXPECT_EQ(Written(RemoteTick{.currentStateConsistent = false}), "30 00");
    EXPECT_EQ(Written(RemoteAction{.creepId = -2}), "40 FE FF FF FF FF FF FF FF FF 01");
    EXPECT_EQ(Written(FriendsHashChanged{.login_id = ~0ull}), "08 FF FF FF FF FF FF FF FF FF 01");
    EXPECT_EQ(Written(UnitSpawnedEvent{.x = 1.5f, .y = -0.0f}), "15 00 00 C0 3F");
    EXPECT_EQ(Written(UnitSpawnedEvent{.y = NaN}), "1D 00 00 C0 7F");
    EXPECT_EQ(Written(UserWizardInfo{.deckStrengthModification = 1.5}), "19 00 00 00 00 00 00 F8 3F");
}

TEST(Message, WritesTextsBytesListsAndNestedMessages) {
    EXPECT_EQ(Written(StringMessage{.message = "42"}), "0A 02 34 32");
    EXPECT_EQ(Written(SaveTickHashRequest{}), "");
    EXPECT_EQ(Written(SaveTickHashRequest{.hashCode = ""}), "12 00");
    EXPECT_EQ(Written(SavePrototypeStateRequest{.prototypeState = PrototypeState{}}), "0A 00");
    EXPECT_EQ(Written(CurrencyTransaction{.softCurrency = 100, .reason = Reason{.type = ReasonType::BattleGain}}),
              "08 64 1A 02 08 03");
    EXPECT_EQ(Written(SocialNetworkLoginInfo{.syncAction = SyncAction::DELETE}), "A0 06 02");
    EXPECT_EQ(Written(GetUsersAvailabilityRequest{.userIds = {5, 0}}), "08 05 08 00");
    EXPECT_EQ(Written(RemoteAction{.initialTargets = {5, 7}}), "A0 01 05 A0 01 07");
    EXPECT_EQ(Written(SearchClansRequest{.tagsToExclude = {"", "x"}}), "3A 00 3A 01 78");
    EXPECT_EQ(Written(CardSettings{.availableForWizards = {WizardType::UndefinedWizard}}), "28 00");
    // Field 30 is declared before others, but written last.
    EXPECT_EQ(Written(UserInfo{.previousLocalPosition = 3, .currentGlobalPosition = 5}), "68 03 F0 01 05");

    // Lengths that need more than one byte, also behind a buffer that had to grow.
    const std::string text(5000, 'x');
    const std::string written =
        Serializer().Serialize(GetUserInfoResponse{.userInfo = {{.name = text}, {.name = text}}});
    EXPECT_EQ(ToHex(written.substr(0, 6)), "12 8B 27 12 88 27");
    EXPECT_EQ(written.size(), 2 * 5006u);
    EXPECT_EQ(Read<GetUserInfoResponse>(ToHex(written))->userInfo.at(1).name, text);
}

TEST(Message, FailsToWriteNumbersThatAreNoMembers) {
    ProtoWriter writer;
    EXPECT_THROW(Serializer::Write(Reward{.type = RewardType(3)}, writer), ProtoException);
    EXPECT_EQ(ToHex(writer.Written()), "08");
    EXPECT_THROW(Written(SimpleResponse{.status = SimpleStatus(0)}), ProtoException);
    EXPECT_THROW(Written(CardSettings{.availableForWizards = {WizardType(2)}}), ProtoException);
    EXPECT_THROW(Written<ChatSerializer>(Participant{.status = PresenceStatus(0)}), ProtoException);
}

struct Rewriting {
    const ProtoType& type;
    const char* input;
    const char* output; // of the message that was read; "fails" when it can't be read
};

TEST(Message, ReadsWhatOthersWrite) {
    const Rewriting cases[] = {
        // Numbers that are no members read as the first member, not as the default.
        {ProtoTypeOf<SimpleResponse>(), "08 00", "08 01"},
        {ProtoTypeOf<SimpleResponse>(), "08 03", "08 01"},
        {ProtoTypeOf<Reward>(), "08 03", ""},
        {ProtoTypeOf<PlatformInfo>(), "08 07", "08 FF FF FF FF FF FF FF FF FF 01"},
        {ProtoTypeOf<BattleInfo>(), "18 07", "18 00"},
        {ProtoTypeOf<CardSettings>(), "28 02", "28 00"},
        // The last value counts, bytes are joined, nested messages are merged.
        {ProtoTypeOf<StringMessage>(), "0A 01 61 0A 01 62", "0A 01 62"},
        {ProtoTypeOf<SaveTickHashRequest>(), "12 01 01 08 05 12 01 02", "08 05 12 02 01 02"},
        {ProtoTypeOf<BattleInfo>(), "22 05 C0 01 03 50 01 22 05 C0 01 04 50 00", "22 06 C0 01 03 C0 01 04"},
        // Packed lists, also before single elements, but not directly behind them.
        {ProtoTypeOf<RemoteAction>(), "A2 01 02 05 07", "A0 01 05 A0 01 07"},
        {ProtoTypeOf<RemoteAction>(), "A2 01 01 05 A0 01 07", "A0 01 05 A0 01 07"},
        {ProtoTypeOf<RemoteAction>(), "A0 01 05 A2 01 01 07", "fails"},
        {ProtoTypeOf<RemoteAction>(), "A0 01 05 70 01 A2 01 01 07", "70 01 A0 01 05 A0 01 07"},
        {ProtoTypeOf<RemoteAction>(), "A2 01 02 05 87", "fails"},
        // Unknown fields stay as they are and go to the end, whatever their encoding.
        {ProtoTypeOf<UDPPing>(), "08 85 00 10 01 18 02", "10 01 18 02 08 85 00"},
        {ProtoTypeOf<PrototypeState>(), "0D 01 02 03 04 11 01 02 03 04 05 06 07 08 1A 01 FF",
         "0D 01 02 03 04 11 01 02 03 04 05 06 07 08 1A 01 FF"},
        {ProtoTypeOf<PrototypeState>(), "0B 13 08 01 14 0C", "0B 13 08 01 14 0C"},
        {ProtoTypeOf<PrototypeState>(), "0B 13 0C 14", "fails"},
        {ProtoTypeOf<PrototypeState>(), "0B 08 01", "fails"},
        {ProtoTypeOf<PrototypeState>(), "0C", "fails"},
        {ProtoTypeOf<PrototypeState>(), "0F", "fails"},
        // Fixed widths suit integers and each other, as long as the value fits.
        {ProtoTypeOf<PlatformInfo>(), "15 FE FF FF FF", "10 FE FF FF FF FF FF FF FF FF 01"},
        {ProtoTypeOf<PlatformInfo>(), "11 05 00 00 00 00 00 00 00", "10 05"},
        {ProtoTypeOf<PlatformInfo>(), "11 00 00 00 80 00 00 00 00", "fails"},
        {ProtoTypeOf<PlatformInfo>(), "10 FF FF FF FF 0F", "10 FF FF FF FF FF FF FF FF FF 01"},
        {ProtoTypeOf<PlatformInfo>(), "10 FF FF FF FF 1F", "fails"},
        {ProtoTypeOf<PlatformInfo>(), "12 01 05", "fails"},
        {ProtoTypeOf<UnitSpawnedEvent>(), "11 00 00 00 00 00 00 F8 3F", "15 00 00 C0 3F"},
        {ProtoTypeOf<UnitSpawnedEvent>(), "11 FF FF FF FF FF FF EF 7F", "fails"},
        {ProtoTypeOf<UnitSpawnedEvent>(), "10 01", "fails"},
        {ProtoTypeOf<UserWizardInfo>(), "1D 00 00 C0 3F", "19 00 00 00 00 00 00 F8 3F"},
        {ProtoTypeOf<ProcessTransactionResponse>(), "08 02", "fails"},
        {ProtoTypeOf<ProcessTransactionResponse>(), "0D 01 00 00 00", "08 01"},
        // Damaged input.
        {ProtoTypeOf<StringMessage>(), "08 01", "fails"},
        {ProtoTypeOf<StringMessage>(), "0A 02 61", "fails"},
        {ProtoTypeOf<StringMessage>(), "0A FF FF FF FF FF FF FF FF FF 01", "fails"},
        {ProtoTypeOf<StringMessage>(), "02 00", "fails"},
        {ProtoTypeOf<FriendsHashChanged>(), "08 FF FF FF FF FF FF FF FF FF 02", "fails"},
        {ProtoTypeOf<FriendsHashChanged>(), "08 80", "fails"},
        {ProtoTypeOf<SavePrototypeStateRequest>(), "0A 01 08 01", "fails"},
        // Text that isn't UTF-8.
        {ProtoTypeOf<StringMessage>(), "0A 02 C3 A9", "0A 02 C3 A9"},
        {ProtoTypeOf<StringMessage>(), "0A 03 61 FF 62", "0A 05 61 EF BF BD 62"},
        {ProtoTypeOf<StringMessage>(), "0A 05 F0 9F 98 ED A0", "0A 09 EF BF BD EF BF BD EF BF BD"},
    };
    const Serializer serializer;
    for (const auto& [type, input, output] : cases) {
        std::string rewritten = "fails";
        try {
            rewritten = ToHex(serializer.Serialize(serializer.Deserialize(type, FromHex(input))));
        } catch (const ProtoException&) {
        }
        EXPECT_EQ(rewritten, output) << type.name << " from " << input;
    }
}

TEST(Message, DefaultsStayWhereTheInputIsSilent) {
    EXPECT_EQ(Read<SimpleResponse>("")->status, SimpleStatus::Failed);
    EXPECT_EQ(Read<SetMemberRoleRequest>("")->role, ClanRole::ClanRegular);
    EXPECT_EQ(Read<RemoteTick>("")->currentStateConsistent, true);
    EXPECT_EQ(Read<TutorialEventRequest>("")->tutorialId, -1);
    EXPECT_EQ(Read<JoinClanRequest>("")->joinType, JoinClanRequest::JoinType::JoinOpenClan);
    EXPECT_FALSE(Read<BattleInfo>("")->leftPlayer);
    EXPECT_THROW(Read<BattleInfo>("")->leftPlayer->clanName, NullReferenceException);
}

TEST(Message, ChatAndAnalyticsWriteWhatWasSet) {
    ChatMessage message;
    EXPECT_EQ(Written<ChatSerializer>(message), "");
    message.msg.SetSpecified(true);
    EXPECT_EQ(Written<ChatSerializer>(message), "0A 00");
    message.msg = "hi";
    EXPECT_EQ(Written<ChatSerializer>(SendMessageRequest{.msg = message, .roomId = "r1"}),
              "0A 04 0A 02 68 69 12 02 72 31");
    message.msg.SetSpecified(true);
    EXPECT_EQ(*message.msg, "hi");
    message.msg.SetSpecified(false);
    EXPECT_EQ(*message.msg, "");
    EXPECT_EQ(Written<ChatSerializer>(message), "");

    SendMessageRequest request;
    EXPECT_EQ(*request.originGwId, -1);
    request.originGwId = -1;
    EXPECT_EQ(Written<ChatSerializer>(request), "18 FF FF FF FF FF FF FF FF FF 01");

    const Ptr<Participant> participant = Read<Participant, ChatSerializer>("10 07");
    EXPECT_EQ(*participant->status, PresenceStatus::AVAILABLE);
    EXPECT_TRUE(participant->status.IsSpecified());
    EXPECT_EQ(*Participant().status, PresenceStatus::OFFLINE);

    EXPECT_EQ(Written<AnalyticsSerializer>(Event{.loginId = 0}), "18 00");
    EXPECT_EQ(Written<AnalyticsSerializer>(Event::Pair{.key = "", .value = "x"}), "0A 00 12 01 78");
    EXPECT_EQ(Written<AnalyticsSerializer>(Event::Pair{.value = "x"}), "12 01 78");
    EXPECT_EQ((Read<Event, AnalyticsSerializer>("3A 02 61 62 3A 02 63 64")->customEventProto), "abcd");
}

TEST(TypeModel, NumbersTypesByName) {
    const std::pair<const ProtoType*, int> keys[] = {
        {&ProtoTypeOf<AcceptFriendlyBattleRequest>(), 0},
        {&ProtoTypeOf<JoinClanRequest::JoinType>(), 201},
        {&ProtoTypeOf<SimpleResponse>(), 306},
        {&ProtoTypeOf<Wallet>(), 371},
        {&ProtoTypeOf<WizardWorldServerInfo>(), 383},
        {&ProtoTypeOf<ChatMessage>(), -1},
        {&ProtoTypeOf<BatchEventRequest>(), -1},
    };
    for (const auto& [type, key] : keys)
        EXPECT_EQ(Serializer().KeyOf(*type), key) << type->name;
    EXPECT_EQ(Serializer().KnownTypes().size(), 384u);
    EXPECT_EQ(ChatSerializer().KeyOf(ProtoTypeOf<PresenceStatus>()), 8);
    EXPECT_EQ(AnalyticsSerializer().KeyOf(ProtoTypeOf<Event::Pair>()), 3);
}

TEST(TypeModel, DispatchesByKey) {
    const Serializer serializer;
    constexpr int walletKey = 371;
    constexpr int statusKey = 307;
    ProtoWriter writer;
    serializer.Serialize(384, Wallet{}, writer);
    serializer.Serialize(-1, Wallet{}, writer);
    EXPECT_THROW(serializer.Serialize(walletKey, Reward{.rating = 1}, writer), InvalidCastException);
    EXPECT_THROW(serializer.Serialize(walletKey, nullptr, writer), NullReferenceException);
    EXPECT_EQ(ToHex(writer.Written()), "");
    serializer.Serialize(statusKey, SimpleStatus::Failed, writer);
    EXPECT_EQ(ToHex(writer.Written()), "08 02");
    EXPECT_EQ(Written(CreepOwner::UndefinedCreepOwner), "08 00");
    EXPECT_EQ(Written(ChatMessageType::UndefinedChatMessage), "08 FF FF FF FF 07");
    EXPECT_EQ(*Read<ChatMessageType>("08 E8 07"), ChatMessageType::UndefinedChatMessage);

    ProtoReader reader("\x08\x05");
    EXPECT_FALSE(serializer.Deserialize(384, nullptr, reader));
    EXPECT_THROW(serializer.Deserialize(walletKey, Reward{}, reader), InvalidCastException);
    const Ptr<Wallet> wallet = MakePtr<Wallet>(Wallet{.hardCurrency = 7, .upgradeCurrencies = {{.amount = 1}}});
    EXPECT_EQ(serializer.Deserialize(walletKey, wallet, reader).As<Wallet>(), wallet);
    EXPECT_EQ(Written(wallet), "08 05 10 07 32 02 08 01");

    const Ptr<Wallet> clone = serializer.DeepClone(wallet).As<Wallet>();
    clone->upgradeCurrencies.emplace_back();
    EXPECT_EQ(wallet->upgradeCurrencies.size(), 1u);
    EXPECT_EQ(clone->hardCurrency, 7);
    EXPECT_FALSE(serializer.DeepClone(nullptr));
    EXPECT_THROW(serializer.Serialize(ChatMessage{}), ProtoException);
}

TEST(ProtoObject, GivesOnlyWhatItHolds) {
    const ProtoObject object = Wallet{.xp = 3};
    EXPECT_EQ(object.As<Wallet>()->xp, 3);
    EXPECT_THROW(object.As<Reward>(), InvalidCastException);
    EXPECT_FALSE(ProtoObject().As<Reward>());
}

} // namespace
