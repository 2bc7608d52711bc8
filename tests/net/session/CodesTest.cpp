/*
 * Pins down which handler codes exist, which of them can be lost, which message type belongs to a
 * code, and how a handler turns a call into a frame and an answer into a callback. The tables
 * behind the codes are static and grow: the layer's own codes come first, the fixture's start-up
 * adds more, and the first use of the handler table adds the rest. The expected counts therefore
 * hold only at their place in a test.
 */
#include "SessionTest.h"

#include "core/injection/InjectionMapper.h"
#include "net/catalogue/BatchEventResponse.h"
#include "net/catalogue/ChangeUsernameRequest.h"
#include "net/catalogue/ClanInvite.h"
#include "net/catalogue/LiveEventState.h"
#include "net/catalogue/SavePrototypeStateRequest.h"
#include "net/catalogue/SimpleResponse.h"
#include "net/catalogue/StringMessage.h"
#include "net/catalogue/Wallet.h"
#include "net/session/Handlers.h"
#include "net/session/MessageCodeZU.h"
#include "net/session/SerializationStrategyAnalytics.h"

using namespace Kavrin::Communication;
using Kavrin::Util::InjectionMapping::InjectionMapper;
using testing::ElementsAre;
using testing::Throws;

namespace {

// Tries the whole range of a signed 16-bit number, the width a code has in a frame. The result is
// ascending, which the ordered ElementsAre lists rely on.
std::vector<int> CodesWith(bool (*property)(int)) {
    std::vector<int> codes;
    for (int code = -32768; code < 32768; ++code)
        if (property(code))
            codes.push_back(code);
    return codes;
}

TEST(HandlerCode, ThrowsForeverWithoutTheStartUp) {
    // A first use without the substitution fails for good. Registering it afterwards doesn't help,
    // so it has to come before anything touches HandlerCode.
    EXPECT_THROW(HandlerCode::RequiresAck(1), Exception);
    InjectionMapper::RegisterSubstitution<HandlerCode, HandlerCode>();
    EXPECT_THROW(HandlerCode::RequiresAck(1), Exception);
}

TEST(HandlerCode, KnowsItsOwnWithoutTheGames) {
    InjectionMapper::RegisterSubstitution<HandlerCode, HandlerCode>();
    // -1004 is defined but missing from the next list, so it is the one code here that can't be
    // lost.
    EXPECT_THAT(CodesWith(&HandlerCode::IsDefined), ElementsAre(-1006, -1004, -1003, -1002, -1001, 0, 1));
    EXPECT_THAT(CodesWith(&HandlerCode::CanBeLost), ElementsAre(-1006, -1003, -1002, -1001, 0, 1));
}

using Codes = SessionTest;

TEST_F(Codes, OfTheGameJoinThem) {
    const auto CodesThatCanBeLost = ElementsAre(-1006, -1003, -1002, -1001, 0, 1, 3001, 3003, 3005, 3006, 3007);
    EXPECT_THAT(CodesWith(&HandlerCode::CanBeLost), CodesThatCanBeLost);
    EXPECT_EQ(CodesWith(&HandlerCode::IsDefined).size(), 48u);
    const SerializationStrategyZU strategy;
    // 75 gets its type from the handler table, which isn't built yet. Further down the same code
    // yields SimpleResponse.
    EXPECT_THROW(strategy.FromHandlerCode(75), ArgumentException);

    // The table of handlers brings its own at its first use.
    Handlers::Instance();
    // Defining 3001 once more must not take it off the list of those that can be lost.
    HandlerCode::DefineCode(3001, false);
    EXPECT_THAT(CodesWith(&HandlerCode::CanBeLost), CodesThatCanBeLost);
    EXPECT_EQ(CodesWith(&HandlerCode::IsDefined).size(), 107u);

    const std::vector<std::pair<int, const ProtoType*>> types{
        {2, &ProtoTypeOf<Wallet>()},         {-1004, &ProtoTypeOf<StringMessage>()},
        {75, &ProtoTypeOf<SimpleResponse>()}, {86, &ProtoTypeOf<LiveEventState>()},
        {71, &ProtoTypeOf<ClanInvite>()},
    };
    for (const auto& [code, type] : types)
        EXPECT_EQ(strategy.FromHandlerCode(code), type) << code;
    EXPECT_THROW(strategy.FromHandlerCode(-1002), ArgumentException);
    // A code keeps its first type: another one is refused, and the next line still finds Wallet.
    EXPECT_THROW(SerializationStrategyZU::RegisterResponseType(2, ProtoTypeOf<StringMessage>()), ArgumentException);
    EXPECT_EQ(strategy.FromHandlerCode(2), &ProtoTypeOf<Wallet>());
}

class HandlerTest : public SessionTest {
public:
    void NoteAnswer(Ptr<SimpleResponse> response) { notes.push_back(response ? "answer" : "none"); }
};

TEST_F(HandlerTest, SendsToItsServerAndReadsTheAnswer) {
    const auto& handler = Handlers::Instance().SavePrototypeState;
    handler.Send(handler.CreateRequest()); // nothing happens while there is no connection

    // The handler sends through the shared session of its server, so the test has to connect this
    // one and not one of its own.
    Session& session = *Session::Instance()[ServerType::Gameworld];
    session.Connect("127.0.0.1", server.Port(), {}, MakePtr<SerializationStrategyZU>(), true);
    const auto peer = Accept(server);
    ASSERT_TRUE(Wait([&] { return session.IsConnected(); }));
    const auto callback = Bind<&HandlerTest::NoteAnswer>(this);
    handler.Send({}, callback);
    EXPECT_EQ(Next(*peer), (Frame{Request, 0, 75, ""}));
    peer->Write({Response, 0, 75, ""});
    EXPECT_TRUE(Wait([&] { return !notes.empty(); }));

    // An answer of another kind is reported and reaches nobody.
    handler.Send({}, callback);
    Next(*peer);
    // The id fits the second request, but code 2 stands for Wallet while the callback takes a
    // SimpleResponse.
    peer->Write({Response, 1, 2, ""});
    EXPECT_TRUE(Wait([&] { return log.Contains("Exception caught in a OnReceive handler."); }));
    EXPECT_THAT(TakeNotes(), ElementsAre("answer"));

    Handlers::Instance().LiveEventBroadcast.Subscribe(Bind<&HandlerTest::NoteMessage>(this));
    Handlers::Instance().LiveEventBroadcast.Simulate(LiveEventState{});
    Step();
    EXPECT_THAT(notes, ElementsAre("86: LiveEventState"));
}

TEST_F(HandlerTest, NeedsAServer) {
    const HandlerDefinition<SimpleResponse, SimpleResponse> handler(30000, HandlerDefinitionBase::NoDefaultServer,
                                                                    true);
    EXPECT_FALSE(HandlerCode::RequiresAck(30000));
    EXPECT_THAT([&] { handler.Send({}); },
                Throws<InvalidOperationException>(
                    testing::Property(&Exception::Message, "Default server not set for handler 30000")));
    handler.Send({}, nullptr, ServerType::Gameworld);
}

} // namespace
