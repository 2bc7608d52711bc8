/*
 * Drives a Communicator against real loopback sockets and judges it by the events it raises. The
 * fixture's Note handler turns an event into a line of text, the context followed by the event's
 * name, and the tests wait for these lines or compare them in order. Step moves the program's own
 * clock, so timeouts of many seconds pass quickly, while Wait is for what the sockets do in real
 * time. The last test counts threads and descriptors to show that connections are given back.
 */
#include "SessionTest.h"

#include "engine/dns/DnsResolver.h"
#include "net/transport/Communicator.h"

#include <arpa/inet.h>
#include <filesystem>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using namespace Kavrin::Communication;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

class ConnectionTest : public SessionTest {
public:
    ConnectionTest() { communicator->EventDelegates().Add(Bind<&ConnectionTest::Note>(this)); }
    // Runs before the members are destroyed, so events raised while the communicator goes down no
    // longer reach a fixture that is half gone.
    ~ConnectionTest() override { communicator->EventDelegates().Remove(Bind<&ConnectionTest::Note>(this)); }

    void NoteBytes(EventCode code, const std::any&, const EventData& data) {
        // The data is a variant, and std::get would throw for an event that carries something
        // other than a string.
        if (code == EventCode::ReceiveFinished)
            datagrams.push_back(std::get<std::string>(data));
    }
    void Note(EventCode code, const std::any& context, const EventData&) {
        notes.push_back(ToString(context) + " " + ToString(code));
    }
    // Takes itself off the list while that list is being called, which is the case the test below
    // is about.
    void Leave(EventCode, const std::any&, const EventData&) {
        communicator->EventDelegates().Remove(Bind<&ConnectionTest::Leave>(this));
        notes.push_back("left");
    }
    void Connect(const std::string& hostname, int port, const std::string& context = "1") {
        communicator->Connect({.Hostname = hostname, .Port = port}, context);
    }
    bool WaitForNotes(std::size_t count) {
        return Wait([&] { return notes.size() >= count; });
    }
    // The temporary listener gets a free port and closes it at the end of the statement. Nobody
    // listens there afterwards, so connecting is refused at once instead of hanging.
    int RefusedPort() { return Listener().Port(); }

    const Ptr<Communicator> communicator = MakePtr<Communicator>();
    std::vector<std::string> datagrams;
};

TEST_F(ConnectionTest, TheFirstAddressThatAnswersIsUsed) {
    const Listener other("127.0.0.2");
    // Nobody listens on the same port of the first one. Which of the two is heard first is open.
    DnsResolver::AddToCache("game.test", {"127.0.0.1", "127.0.0.2"});
    Connect("game.test", other.Port());
    ASSERT_TRUE(WaitForNotes(1));
    EXPECT_THAT(TakeNotes(), ElementsAre("1 ConnectFinished"));
    EXPECT_TRUE(communicator->IsConnected());
    EXPECT_TRUE(communicator->IsCurrentHost({.Hostname = "game.test", .Port = other.Port()}));
    // Host names are compared with regard to case.
    EXPECT_FALSE(communicator->IsCurrentHost({.Hostname = "Game.test", .Port = other.Port()}));
    // The buffer size can't be changed once the connection stands.
    EXPECT_THROW(communicator->SetReceiveBufferSize(1), InvalidOperationException);
    // Fifty seconds in which a late failure of the losing address, or a timeout of the finished
    // attempt, would show up as a note.
    Step(5, 10);
    EXPECT_THAT(TakeNotes(), ElementsAre());
}

TEST_F(ConnectionTest, HandlersMayLeaveWhileTheyAreCalled) {
    communicator->EventDelegates().Add(Bind<&ConnectionTest::Leave>(this));
    communicator->EventDelegates().Add(Bind<&ConnectionTest::Note>(this));
    Connect("127.0.0.1", server.Port());
    ASSERT_TRUE(WaitForNotes(3));
    // The second Note comes after Leave in the list. It would be missing if the removal shifted
    // the list under the running call.
    EXPECT_THAT(notes, ElementsAre("1 ConnectFinished", "left", "1 ConnectFinished"));
}

TEST_F(ConnectionTest, FailuresAreToldAndCounted) {
    DnsResolver::AddToCache("game.test", {"127.0.0.1", "127.0.0.2"});
    Connect("game.test", RefusedPort());
    ASSERT_TRUE(WaitForNotes(1));
    // Both addresses refuse and are counted one by one, but the attempt as a whole is told as a
    // single failure.
    EXPECT_EQ(communicator->ConnectionFailureCount(), 2);
    EXPECT_EQ(communicator->ConnectionTimedOutCount(), 0);
    // Who doesn't react hears of it again when the time for connecting is over.
    Step(3, 5);
    EXPECT_THAT(TakeNotes(), ElementsAre("1 ConnectFailed", "1 ConnectFailed"));
    EXPECT_EQ(communicator->ConnectionTimedOutCount(), 1);

    // A name that can't be resolved has a counter of its own. The failure count is still 2 further
    // down.
    Connect("no host", 1);
    ASSERT_TRUE(WaitForNotes(1));
    EXPECT_EQ(communicator->DnsResolveFailedCount(), 1);

    notes.clear();
    communicator->Connect({.Hostname = "game.test", .Port = 1, .Protocol = Socket::Protocol(1)}, {});
    Step();
    // An empty context leaves nothing before the space. The unknown protocol fails without a
    // socket being counted as failed.
    EXPECT_THAT(TakeNotes(), ElementsAre(" ConnectFailed"));
    EXPECT_EQ(communicator->ConnectionFailureCount(), 2);

    // Cut to 16 bits this would be the server's own port, and the connection would succeed. With
    // port 40000, for example, 105536 is asked for and has to be refused as out of range.
    Connect("127.0.0.1", server.Port() + 0x10000);
    ASSERT_TRUE(WaitForNotes(1));
    EXPECT_THAT(notes, ElementsAre("1 ConnectFailed"));
}

TEST_F(ConnectionTest, AHostThatHangsDoesntHoldUpTheNext) {
    const HangingListener hanging;
    Connect("127.0.0.1", hanging.Port(), "hanging");
    Step(5);
    Connect("127.0.0.1", server.Port(), "second");
    const auto peer = Accept(server);
    ASSERT_TRUE(WaitForNotes(1));
    // Twenty seconds, so that the time limit of the abandoned first attempt passes. Neither an
    // event nor a count may come of it.
    Step(20, 1);
    EXPECT_THAT(TakeNotes(), ElementsAre("second ConnectFinished"));
    EXPECT_EQ(communicator->ConnectionFailureCount(), 0);
    communicator->Send("bytes");
    EXPECT_TRUE(Wait([&] { return !notes.empty(); }));
    EXPECT_FALSE(peer->IsClosedByClient());

    Connect("127.0.0.1", hanging.Port(), "hanging");
    Step(3);
    // Drops what leaving the second connection has noted, so that the two lines below belong to
    // the hanging attempt alone.
    notes.clear();
    Step(1, 10);
    ASSERT_TRUE(WaitForNotes(2));
    EXPECT_THAT(notes, ElementsAre("hanging ConnectFailed", "hanging ConnectFailed"));
    EXPECT_EQ(communicator->ConnectionTimedOutCount(), 1);
}

TEST_F(ConnectionTest, AServerThatFallsSilentIsGivenUp) {
    Connect("127.0.0.1", server.Port());
    const auto peer = Accept(server);
    ASSERT_TRUE(WaitForNotes(1));
    // Sends one message, takes it off the wire and waits until SendFinished is noted, so the clock
    // is moved only after the message is out. ASSERT_TRUE leaves just the lambda, not the test.
    const auto send = [&](bool timeoutEnabled) {
        notes.clear();
        communicator->Send(MakePtr<Message>(Message{.TimeoutEnabled = timeoutEnabled}));
        Next(*peer);
        ASSERT_TRUE(WaitForNotes(1));
    };
    // Without TimeoutEnabled no answer is expected, so twenty silent seconds do no harm.
    send(false);
    Step(2, 10);
    EXPECT_TRUE(communicator->IsConnected());

    send(true);
    Step(1, 9);
    // A whole frame ends the waiting. The eighteen seconds that follow would otherwise be too
    // long.
    peer->Write({.type = Response});
    ASSERT_TRUE(WaitForNotes(2));
    Step(2, 9);
    EXPECT_TRUE(communicator->IsConnected());

    // Half a frame isn't enough.
    send(true);
    Step(1, 9);
    peer->WriteBytes("abc");
    std::this_thread::sleep_for(std::chrono::milliseconds(500)); // nobody tells that it has come
    Step(1, 9);
    EXPECT_TRUE(communicator->IsConnected());
    // The three bytes in the middle let the connection outlast 9 + 9 seconds, but they don't end
    // the waiting. Four more seconds make thirteen since they came, and that is too long.
    Step(2, 2);
    EXPECT_THAT(notes, ElementsAre("1 SendFinished", "1 DisconnectedTimeout"));
    EXPECT_FALSE(communicator->IsConnected());
    EXPECT_TRUE(Wait([&] { return peer->IsClosedByClient(); }));
}

TEST_F(ConnectionTest, AServerThatFallsSilentWithinAFrameIsGivenUpThoughNothingWasAsked) {
    Connect("127.0.0.1", server.Port());
    const auto peer = Accept(server);
    ASSERT_TRUE(WaitForNotes(1));
    Step(5, 10);
    EXPECT_TRUE(communicator->IsConnected());
    peer->WriteBytes("abc");
    // The clock has to move inside the condition: the arrival of the bytes raises no event, so it
    // is unknown from when on the silence counts.
    EXPECT_TRUE(Wait([&] {
        Step(1, 1);
        return !communicator->IsConnected();
    }));
    Step();
    EXPECT_THAT(notes, ElementsAre("1 ConnectFinished", "1 DisconnectedTimeout"));
}

TEST_F(ConnectionTest, WhatIsNoFrameEndsTheConnection) {
    Connect("127.0.0.1", server.Port());
    const auto peer = Accept(server);
    ASSERT_TRUE(WaitForNotes(1));
    peer->Write({.type = 0x13, .id = -5, .code = -1001, .payload = "abc"});
    // The length says 3, but type, id and code alone take 7 bytes. The explicit size of 11 is
    // needed because the text contains zero bytes.
    peer->WriteBytes(std::string("\0\0\0\3abc\0\0\0\0", 11));
    ASSERT_TRUE(WaitForNotes(3));
    EXPECT_THAT(notes, ElementsAre("1 ConnectFinished", "1 ReceiveFinished", "1 ReceiveFailed"));
    EXPECT_FALSE(communicator->IsConnected());
}

TEST_F(ConnectionTest, DatagramsComeWhole) {
    // Port 0 lets the system choose. getsockname writes the chosen port back into the same
    // structure, where Connect finds it.
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    const auto target = reinterpret_cast<sockaddr*>(&address);
    const int peer = socket(AF_INET, SOCK_DGRAM, 0);
    ASSERT_EQ(bind(peer, target, size) | getsockname(peer, target, &size), 0);
    communicator->Connect({.Hostname = "127.0.0.1", .Port = ntohs(address.sin_port), .Protocol = Socket::Protocol::Udp},
                          {});
    ASSERT_TRUE(WaitForNotes(1));
    communicator->EventDelegates().Add(Bind<&ConnectionTest::NoteBytes>(this));
    communicator->Send("hello");
    ASSERT_TRUE(WaitForNotes(2));
    char buffer[10];
    // Overwrites the address with that of the sender, so from here on target is the client and the
    // two sendto calls reach it.
    ASSERT_EQ(recvfrom(peer, buffer, sizeof buffer, 0, target, &size), 5);
    sendto(peer, std::string(300, 'a').data(), 300, 0, target, size);
    sendto(peer, "bc", 2, 0, target, size);
    EXPECT_TRUE(Wait([&] { return datagrams.size() == 2; }));
    // Two sends arrive as two events, neither joined nor cut, and without the length prefix that a
    // stream needs.
    EXPECT_THAT(datagrams, ElementsAre(std::string(300, 'a'), "bc"));
    close(peer);
}

// Listing /proc/self/fd opens a descriptor that is counted too. It is there in each count alike
// and so cancels out.
int CountEntries(const char* folder) {
    return int(std::distance(std::filesystem::directory_iterator(folder), {}));
}

TEST_F(ConnectionTest, AThousandConnectionsLeaveNothingBehind) {
    const HangingListener hanging;
    const int refusedPort = RefusedPort();
    // One connection goes ahead of the counting, so that threads and files which are created once
    // and kept belong to the baseline.
    Connect("127.0.0.1", refusedPort);
    ASSERT_TRUE(WaitForNotes(1));
    communicator->Disconnect();
    Step(5);
    const int threads = CountEntries("/proc/self/task");
    const int files = CountEntries("/proc/self/fd");

    for (int i = 0; i < 1000; ++i) {
        notes.clear();
        Connect("127.0.0.1", server.Port());
        // The peer closes its descriptor at the end of each round. Kept alive, the server's side
        // would spoil the count.
        const auto peer = Accept(server);
        // Some end before the client knows that it is connected.
        if (i % 2) {
            ASSERT_TRUE(WaitForNotes(1));
        }
        communicator->Disconnect();
    }
    for (int i = 0; i < 1000; ++i) {
        notes.clear();
        Connect("127.0.0.1", refusedPort);
        ASSERT_TRUE(WaitForNotes(1));
        communicator->Disconnect();
    }
    for (int i = 0; i < 1000; ++i) {
        Connect("127.0.0.1", hanging.Port());
        Step();
        communicator->Disconnect();
    }
    // Given up without a single step in between, unlike the rounds above.
    Connect("127.0.0.1", hanging.Port());
    communicator->Disconnect();

    // Threads and descriptors may go a while after Disconnect has returned, hence the waiting.
    // Fewer than before is fine as well.
    EXPECT_TRUE(Wait([&] { return CountEntries("/proc/self/task") <= threads; })) << CountEntries("/proc/self/task");
    EXPECT_TRUE(Wait([&] { return CountEntries("/proc/self/fd") <= files; })) << CountEntries("/proc/self/fd");
}

} // namespace
