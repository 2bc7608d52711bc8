/*
 * Tests whole sessions against a scripted server, first as a plain connection and then with the
 * session layer switched on. The plain one numbers its messages and stays down once it is closed.
 * The layer adds a handshake that yields a session id, pings, acknowledgements, repeated requests
 * and reconnecting. Events, messages and callbacks end up as text in the shared notes, while the
 * frames are read and written through the peer. The ids in the expected frames follow from all
 * that was sent before, so an added message shifts the ones after it.
 */
#include "SessionTest.h"

#include "../catalogue/Hex.h"
#include "net/catalogue/BatchEventRequest.h"
#include "net/catalogue/SimpleResponse.h"
#include "net/catalogue/Wallet.h"
#include "net/session/HandlerDefinition.h"
#include "net/session/SerializationStrategyAnalytics.h"
#include "platform/scene/FrameLoop.h"

#include <thread>

using namespace Kavrin::Communication;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr int EventBatch = 12002;
constexpr int WalletBroadcast = 2, SaveDeck = 3, GetServerTime = -1001;

using PlainSession = SessionTest;

TEST_F(PlainSession, ANewSessionSendsTheNextBatch) {
    // Empty settings leave the session layer off, so there is no handshake and the first message
    // has id 0.
    const auto connect = [&] { return Connect(server.Port(), {}, MakePtr<SerializationStrategyAnalytics>()); };
    auto session = connect();
    auto peer = Accept(server);
    // Made before the connection stands and therefore dropped. It doesn't use up an id either: the
    // first frame below is "one" with id 0.
    session->Send(EventBatch, Kavrin::Analytics::BatchEventRequest{.game = "early"});
    ASSERT_TRUE(Wait([&] { return session->IsConnected(); }));
    session->Send(EventBatch, Kavrin::Analytics::BatchEventRequest{.game = "one"});
    // The payload is protobuf: 0A is field 1 with a length, 03 that length, and the rest the
    // letters of "one".
    EXPECT_EQ(Next(*peer), (Frame{Request, 0, EventBatch, FromHex("0A 03 6F 6E 65")}));
    peer->Write({Response, 0, EventBatch, FromHex("10 01")});
    ASSERT_TRUE(Wait([&] { return notes.size() == 2; }));
    EXPECT_THAT(TakeNotes(), ElementsAre("Connected", "12002: BatchEventResponse"));

    peer = nullptr;
    ASSERT_TRUE(Wait([&] { return !notes.empty(); }));
    EXPECT_THAT(TakeNotes(), ElementsAre("Disconnected"));
    EXPECT_FALSE(session->IsConnected());
    // A plain session doesn't come back by itself, not even after a hundred seconds.
    Step(10, 10);
    EXPECT_FALSE(server.Accept());

    session = connect();
    peer = Accept(server);
    ASSERT_TRUE(Wait([&] { return session->IsConnected(); }));
    session->Send(EventBatch, Kavrin::Analytics::BatchEventRequest{.game = "two"});
    EXPECT_EQ(Next(*peer), (Frame{Request, 0, EventBatch, FromHex("0A 03 74 77 6F")}));
}

TEST_F(PlainSession, WhatWasSentArrivesBeforeTheEnd) {
    // Both endings must let go of what is still queued only after it is written: the explicit one
    // and the end of the program.
    const std::function<void(Session&)> endings[] = {[](Session& session) { session.Disconnect(); },
                                                     [](Session&) { FrameLoop::Quit(); }};
    for (const auto& end : endings) {
        const auto session = Connect(server.Port(), {}, MakePtr<SerializationStrategyAnalytics>());
        const auto peer = Accept(server);
        ASSERT_TRUE(Wait([&] { return session->IsConnected(); }));
        for (int i = 0; i < 20; ++i)
            session->Send(EventBatch, Kavrin::Analytics::BatchEventRequest{.game = std::string(1000, 'x')});
        end(*session);
        // The session counts as closed at once, although its messages are still on their way to
        // the peer.
        EXPECT_FALSE(session->IsConnected());
        for (int i = 0; i < 20; ++i) {
            SCOPED_TRACE(i);
            EXPECT_EQ(Next(*peer).id, i);
        }
    }
}

TEST_F(PlainSession, WhatCantBeWrittenIsntSent) {
    const auto session = Connect(server.Port(), {});
    const auto peer = Accept(server);
    ASSERT_TRUE(Wait([&] { return session->IsConnected(); }));
    // The default strategy writes protobuf types and can't handle this one. The message is logged
    // and takes no id, so the next frame still has id 0.
    session->Send(SaveDeck, Kavrin::Analytics::BatchEventRequest{});
    EXPECT_TRUE(log.Contains("The message you're trying to send is not of a valid protobuf type "
                             "Kavrin.Analytics.BatchEventRequest"));
    // No message is a valid request and becomes an empty payload.
    session->Send(SaveDeck, nullptr);
    EXPECT_EQ(Next(*peer), (Frame{Request, 0, SaveDeck, ""}));

    // What can't be read is reported, and the next message comes.
    peer->Write({Response, 0, SaveDeck, "\xFF"});
    peer->Write({Response, 0, 12345, ""});
    peer->Write({Broadcast, 0, WalletBroadcast, ""});
    ASSERT_TRUE(Wait([&] { return notes.size() == 2; }));
    EXPECT_EQ(notes[1], "2: Wallet");
    EXPECT_TRUE(log.Contains("Error processing message HC=3"));
    EXPECT_TRUE(log.Contains("Could not find Type for handler code 12345"));
}

TEST_F(PlainSession, LivesAsLongAsItIsHeldOrHasAHost) {
    // Just a weak pointer is kept, so from here on the open connection alone holds the session.
    // Closing the peer takes that hold away as well.
    std::weak_ptr<Session> session = Connect(server.Port(), {}).Shared();
    auto peer = Accept(server);
    Step(10);
    EXPECT_FALSE(session.expired());
    peer = nullptr;
    EXPECT_TRUE(Wait([&] { return session.expired(); }));
}

// With the session layer. The server's answers carry the transactions of the requests.
class LayerTest : public SessionTest {
public:
    // In seconds, as Step takes them. The settings want milliseconds, hence the factor of 1000 and
    // a reconnect interval of five seconds.
    static constexpr int PingInterval = 20;
    static SessionSettings Settings() {
        return {.UseSessionLayerLogic = true, .PingInterval = PingInterval * 1000, .ReconnectInterval = 5000};
    }

    // Plays the server's part of the greeting: the handshake is answered under its own id with the
    // session id "id", and the client's first ping follows. On a new session these two use ids 0
    // and 1, so the next message has id 2. The notes are emptied, so that a test sees just what
    // happens afterwards. ASSERT macros can't be used here, since the function returns a value.
    std::unique_ptr<Peer> Establish() {
        auto peer = Accept(server);
        const Frame handshake = Next(*peer);
        EXPECT_EQ(handshake.type, Handshake);
        peer->Write({Handshake, handshake.id, 0, "id"});
        EXPECT_EQ(Next(*peer).type, Ping);
        Step(3);
        notes.clear();
        return peer;
    }
    void Answer(int code, const ProtoObject& message) {
        notes.push_back("answer " + std::to_string(code) + (message ? "" : " without a message"));
    }
};

TEST_F(LayerTest, AsksForAnIdAndPings) {
    const auto session = Connect(server.Port(), Settings());
    session->Send(SaveDeck, SimpleResponse{}); // too early
    const auto peer = Accept(server);
    // An empty payload asks for a new session id. A session that already has one sends it instead.
    EXPECT_EQ(Next(*peer), (Frame{Handshake, 0, 0, ""}));
    // The socket is connected, but the session counts as such only after the handshake is
    // answered.
    EXPECT_FALSE(session->IsConnected());
    peer->Write({Handshake, 0, 0, "abc"});
    EXPECT_EQ(Next(*peer), (Frame{Ping, 1, 0, ""}));
    Step();
    EXPECT_THAT(TakeNotes(), ElementsAre("Connected", "ServerConnected"));
    EXPECT_EQ(session->SessionID(), "abc");

    peer->Write({Ping, 1, 1, ""});
    // Code 0 asks for an answer and code 1 is one. Of these two pings just the second is answered,
    // and the 50 has no influence on the client's own numbering.
    peer->Write({Ping, 50, 0, ""});
    EXPECT_EQ(Next(*peer), (Frame{Ping, 2, 1, ""}));
    // Nineteen seconds are too few for the next ping. With the following 1.5 the interval of
    // twenty is exceeded.
    Step(1, PingInterval - 1);
    EXPECT_FALSE(peer->Read());
    Step(1, 1.5);
    EXPECT_EQ(Next(*peer), (Frame{Ping, 3, 0, ""}));
    EXPECT_THAT(notes, IsEmpty());

    session->Disconnect();
    // The server is told of the end before the connection closes, so that it needn't keep the
    // session.
    EXPECT_EQ(Next(*peer), (Frame{SessionKill, 4, 0, ""}));
    ASSERT_TRUE(Wait([&] { return !notes.empty(); }));
    EXPECT_THAT(notes, ElementsAre("Disconnected"));
    EXPECT_FALSE(session->CurrentHost());
}

TEST_F(LayerTest, AServerThatOnlyAnswersHandshakesIsLeftInPeace) {
    const auto session = Connect(server.Port(), Settings());
    // The peer is a local object, so the connection closes as soon as the lambda returns.
    const auto greetAndLeave = [this] {
        const auto peer = Accept(server);
        peer->Write({Handshake, Next(*peer).id, 0, "id"});
        EXPECT_EQ(Next(*peer).type, Ping);
    };
    greetAndLeave();
    greetAndLeave(); // at once
    ASSERT_TRUE(Wait([&] { return std::count(notes.begin(), notes.end(), "ServerDisconnected") == 2; }));
    // Two losses in a row without a sign of life beyond the handshake: the third attempt has to
    // wait for the reconnect interval of five seconds.
    Step(10);
    EXPECT_FALSE(server.Accept());
    Step(1, 5.1);
    auto peer = Accept(server);
    peer->Write({Handshake, Next(*peer).id, 0, "id"});
    EXPECT_EQ(Next(*peer).type, Ping);
    // Any message beyond the handshake shows that the server is really working, so the next loss
    // is again followed by an immediate attempt.
    peer->Write({Ping, 1, 0, ""});
    EXPECT_EQ(Next(*peer).type, Ping); // it has been heard
    peer = nullptr;
    Accept(server); // at once
}

TEST_F(LayerTest, RequestsSurviveALostConnection) {
    const auto session = Connect(server.Port(), Settings());
    auto peer = Establish();
    const auto answer = Bind<&LayerTest::Answer>(this);

    // One is written before the server closes the connection, one is made while there is none.
    session->Send(SaveDeck, SimpleResponse{}, answer);
    // Written but not answered, so it is kept and goes out once more under the same id after
    // reconnecting.
    EXPECT_EQ(Next(*peer), (Frame{Request, 2, SaveDeck, ""}));
    peer = nullptr;
    ASSERT_TRUE(Wait([&] { return !session->IsServerConnected(); }));
    session->Send(WalletBroadcast, SimpleResponse{.status = SimpleStatus::Success}, answer);

    peer = Accept(server);
    // The handshake takes id 4 from the same counter, after the waiting request with id 3. It
    // still leaves first, since the server must know the session before it gets requests.
    EXPECT_EQ(Next(*peer), (Frame{Handshake, 4, 0, "id"}));
    // Made while the handshake isn't answered; must not overtake it.
    session->Send(GetServerTime, nullptr, answer);
    Step(10);
    EXPECT_FALSE(peer->Read());
    peer->Write({Handshake, 4, 0, "id"});
    // The waiting requests follow in the order of their ids: 2 for the second time, then 3 and 5.
    EXPECT_EQ(Next(*peer), (Frame{Request, 2, SaveDeck, ""}));
    EXPECT_EQ(Next(*peer), (Frame{Request, 3, WalletBroadcast, FromHex("08 01")}));
    EXPECT_EQ(Next(*peer), (Frame{Request, 5, GetServerTime, ""}));
    peer->Write({Response, 2, SaveDeck, ""});
    peer->Write({Response, 3, WalletBroadcast, ""});
    EXPECT_EQ(Next(*peer), (Frame{Ack, 2, SaveDeck, ""}));
    EXPECT_EQ(Next(*peer), (Frame{Ack, 3, WalletBroadcast, ""}));
    ASSERT_TRUE(Wait([&] { return notes.size() >= 6; }));
    // The callback of a request is called before the general listeners. The answer's type follows
    // from its code, so code 2 arrives as a Wallet although a SimpleResponse was sent.
    EXPECT_THAT(notes, ElementsAre("ServerDisconnected", "ServerConnected", "answer 3", "3: SimpleResponse", "answer 2",
                                   "2: Wallet"));
}

// A server may take one that comes late for a double.
TEST_F(LayerTest, RequestsOfSeveralThreadsLeaveInTheirOrder) {
    const auto session = Connect(server.Port(), Settings());
    const auto peer = Establish();
    constexpr int Threads = 4, Requests = 250;
    // Declared after the session, so the threads are joined before it goes, even if an assertion
    // ends the test early.
    std::vector<std::jthread> threads;
    for (int i = 0; i < Threads; ++i)
        threads.emplace_back([&] {
            for (int request = 0; request < Requests; ++request)
                session->Send(GetServerTime, nullptr, Bind<&LayerTest::Answer>(this));
        });
    // 4 times 250 requests get the ids 2 to 1001. Taking an id and queueing the message must be
    // one step, or a thread could be overtaken between them and the sequence would jump.
    for (int id = 2; id < 2 + Threads * Requests; ++id)
        ASSERT_EQ(Next(*peer).id, id);
}

TEST_F(LayerTest, AnExpiredSessionEnds) {
    const auto session = Connect(server.Port(), Settings());
    auto peer = Establish();
    peer = nullptr;
    peer = Accept(server);
    EXPECT_EQ(Next(*peer).payload, "id");
    notes.clear();
    // A different id means that the server no longer knows the old session. That is the end of it:
    // the client doesn't take on the new id and doesn't reconnect.
    peer->Write({Handshake, 2, 0, "another"});
    ASSERT_TRUE(Wait([&] { return notes.size() >= 2; }));
    Step(10, 10);
    EXPECT_THAT(notes, ElementsAre("SessionExpired", "Disconnected"));
    EXPECT_FALSE(server.Accept());
    EXPECT_FALSE(session->IsConnected());
}

TEST_F(LayerTest, WhoIsToldToEndDoesntComeBack) {
    const auto session = Connect(server.Port(), Settings());
    auto peer = Establish();
    peer = nullptr;
    peer = Accept(server);
    EXPECT_EQ(Next(*peer).type, Handshake);
    notes.clear();
    // The handshake is still unanswered at this point. The end is sent all the same and doesn't
    // wait for the answer.
    session->Disconnect();
    EXPECT_EQ(Next(*peer).type, SessionKill);
    ASSERT_TRUE(Wait([&] { return !notes.empty(); }));
    Step(10, 10);
    EXPECT_THAT(notes, ElementsAre("Disconnected"));
    EXPECT_FALSE(server.Accept());
}

TEST_F(LayerTest, ReconnectsAfterAWhile) {
    const int port = Listener().Port();
    const auto session = Connect(port, Settings());
    ASSERT_TRUE(Wait([&] { return !notes.empty(); }));
    EXPECT_THAT(TakeNotes(), ElementsAre("ServerDisconnected"));
    Step(1, 4);
    EXPECT_TRUE(notes.empty());
    // Four seconds were too few. Together with these it is 5.5, past the interval, and the second
    // attempt fails like the first.
    Step(1, 1.5);
    ASSERT_TRUE(Wait([&] { return !notes.empty(); }));
    session->Disconnect();
    Step(10, 10);
    EXPECT_THAT(notes, ElementsAre("ServerDisconnected", "Disconnected"));

    // A server that wants encryption is asked again, but not without a pause.
    session->Connect("127.0.0.1", server.Port(), Settings(), MakePtr<SerializationStrategyZU>(), true);
    auto peer = Accept(server);
    Next(*peer);
    peer->Write({0x13, 0, 0, "id"});
    ASSERT_TRUE(Wait([&] { return peer->IsClosedByClient(); }));
    EXPECT_FALSE(server.Accept());
    // Six seconds exceed the reconnect interval, and the new attempt gets a regular handshake.
    Step(1, 6);
    peer = Establish();
    EXPECT_TRUE(Wait([&] { return session->IsConnected(); }));
}

TEST_F(LayerTest, AHostThatHangsDoesntHoldUpTheNext) {
    const HangingListener hanging;
    const auto session = Connect(hanging.Port(), Settings());
    Step(5);
    // Takes no settings. The handshake in Establish shows that those of the first Connect remain
    // in force.
    session->Connect({.Hostname = "127.0.0.1", .Port = server.Port()});
    const auto peer = Establish();
    Step(1, 11); // when the first attempt would have timed out
    Step(5);
    EXPECT_THAT(notes, IsEmpty());
    EXPECT_TRUE(session->IsServerConnected());
    EXPECT_EQ(session->CurrentPort(), server.Port());
}

TEST_F(LayerTest, EveryMessageCountsOnce) {
    const auto session = Connect(server.Port(), Settings());
    const auto peer = Establish();
    session->Subscribe(WalletBroadcast, Bind<&LayerTest::Answer>(this));
    // Subscribing the same callback again has no effect: each Wallet below gives a single "answer
    // 2".
    session->Subscribe(WalletBroadcast, Bind<&LayerTest::Answer>(this));
    // An id counts only if it is higher than the last one. Of 5, 5, 4 and 6 the second 5 and the 4
    // are dropped without an Ack, which leaves 5 and 6.
    for (const int id : {5, 5, 4, 6})
        peer->Write({Broadcast, id, WalletBroadcast, ""});
    EXPECT_EQ(Next(*peer), (Frame{Ack, 5, WalletBroadcast, ""}));
    EXPECT_EQ(Next(*peer), (Frame{Ack, 6, WalletBroadcast, ""}));
    ASSERT_TRUE(Wait([&] { return notes.size() >= 4; }));
    EXPECT_THAT(TakeNotes(), ElementsAre("2: Wallet", "answer 2", "2: Wallet", "answer 2"));
    session->Unsubscribe(WalletBroadcast, Bind<&LayerTest::Answer>(this));

    // Postponing holds back the delivery, not the Ack, so the server doesn't have to repeat
    // anything. Responses pass as usual, which is why the SimpleResponse is noted before the
    // earlier Wallet.
    session->SetPostponeBroadcasts(true);
    peer->Write({Broadcast, 7, WalletBroadcast, ""});
    peer->Write({Broadcast, 8, 3005, ""}); // may be lost, so nobody confirms it
    peer->Write({Response, 9, SaveDeck, ""});
    EXPECT_EQ(Next(*peer), (Frame{Ack, 7, WalletBroadcast, ""}));
    EXPECT_EQ(Next(*peer), (Frame{Ack, 9, SaveDeck, ""}));
    ASSERT_TRUE(Wait([&] { return !notes.empty(); }));
    EXPECT_THAT(TakeNotes(), ElementsAre("3: SimpleResponse"));
    // What was held back is now delivered in the order of its arrival.
    session->SetPostponeBroadcasts(false);
    Step();
    EXPECT_THAT(notes, ElementsAre("2: Wallet", "3005: TickFinishedBroadcast"));
}

} // namespace
