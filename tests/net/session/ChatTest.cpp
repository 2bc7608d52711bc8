/*
 * Plays the chat server for a client built on ChatModelBase, from a refused login to a lost
 * connection. Chat turns the model's callbacks into notes, and the test compares them and their
 * order. On the server's side Next reads what the client sent and Write answers it. The steps
 * build on each other, as the client can't send before its login is answered.
 */
#include "SessionTest.h"

#include "net/chat/ChatModelBase.h"

using namespace Kavrin::Communication;
using Kavrin::Chat::ChatModelBase;
using Kavrin::Chat::ChatSerializationStrategy;
using testing::ElementsAre;

namespace {

class Chat : public ChatModelBase<Chat> {
public:
    std::vector<std::string> notes;

private:
    void OnChatServerLogin(const Nested<ChatHistory>& history) override {
        ChatModelBase::OnChatServerLogin(history);
        notes.push_back("login");
    }
    void OnNewMessageReceived(const ChatMessage& message) override { notes.push_back(message.msg); }
    // Every type but Away is noted as "there". The test sends type 2, which has to arrive as Away.
    void OnFriendOnlineStatusChanged(const std::string& userId, DefaultChatTypes type) override {
        notes.push_back(userId + " is " + (type == DefaultChatTypes::Away ? "away" : "there"));
    }
    void OnConnectionError() override {
        ChatModelBase::OnConnectionError();
        notes.push_back("error");
    }
};

class ChatTest : public SessionTest {
protected:
    void Login(int port) { chat.LoginToChatServer("127.0.0.1", port, "", "user", "secret", "room", nullptr); }
    template <class T>
    static Ptr<T> Read(const Frame& frame) {
        return ChatSerializer().Deserialize(ProtoTypeOf<T>(), frame.payload).template As<T>();
    }
    static std::string Written(const ProtoObject& message) { return ChatSerializer().Serialize(message); }

    Chat& chat = Chat::Instance();
};

TEST_F(ChatTest, TalksInARoom) {
    Login(0);
    EXPECT_TRUE(log.Contains("Wrong chat server arguments (Params: URL = 127.0.0.1; Port = 0; Alias = ; "
                             "Username = user; Room = room)"));
    EXPECT_FALSE(log.Contains("secret"));
    Login(server.Port());
    Login(server.Port());
    EXPECT_TRUE(log.Contains("Tried loging to chat even though already logged."));

    const auto peer = Accept(server);
    const Frame login = Next(*peer);
    EXPECT_EQ(login.code, 2320);
    const auto request = Read<ChatLoginRequest>(login);
    EXPECT_EQ(*request->chatNodeAddress, "127.0.0.1:" + std::to_string(server.Port()));
    EXPECT_TRUE(request->alias.IsSpecified());
    EXPECT_FALSE(chat.SendMessage("too early"));

    // What comes before the answer waits for it.
    const auto say = [&](const ChatMessage& message) {
        peer->Write({Broadcast, 0, 2300, Written(NewMessageBroadcast{.msg = message})});
    };
    say({.msg = "hello"});
    say({.senderId = "friend", .type = 2});
    // The answer carries the id of the request. The login has to be noted first, although both
    // broadcasts were sent before it.
    peer->Write({Response, login.id, 2320,
                 Written(ChatLoginResponse{.settings = ChatSettings{.maxMsgLengthChars = 5}})});
    ASSERT_TRUE(Wait([&] { return chat.notes.size() == 3; }));
    EXPECT_THAT(chat.notes, ElementsAre("login", "hello", "friend is away"));

    // Cut after five units, but not inside a character.
    EXPECT_FALSE(chat.SendMessage("   "));
    // Without the outer spaces, "goal" takes four UTF-16 units and the ball the fifth, so the rest
    // goes. In the next text the face takes units five and six, so it is dropped whole and "goal"
    // remains.
    EXPECT_TRUE(chat.SendMessage("  goal⚽😀! "));
    EXPECT_TRUE(chat.SendMessage("goal😀"));
    EXPECT_EQ(*Read<SendMessageRequest>(Next(*peer))->msg->msg, "goal⚽");
    EXPECT_EQ(*Read<SendMessageRequest>(Next(*peer))->msg->msg, "goal");
    peer->Write({Response, 1, 2310, "anything"});

    chat.notes.clear();
    // Closing on purpose must not be noted as an error, and a new login has to work afterwards.
    chat.Clear();
    Step(5);
    EXPECT_THAT(chat.notes, ElementsAre());
    Login(server.Port());
    auto next = Accept(server);
    Next(*next);
    // Drops the server's end before the login is answered. The steps after the first note show
    // that the error is reported just once.
    next = nullptr;
    ASSERT_TRUE(Wait([&] { return !chat.notes.empty(); }));
    Step(5);
    EXPECT_THAT(chat.notes, ElementsAre("error"));
}

} // namespace
