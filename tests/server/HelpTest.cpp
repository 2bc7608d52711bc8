#include "records/login/RecoveryRecords.h"
#include "server/subjects/Account.h"
#include "server/subjects/Desk.h"
#include "server/subjects/Help.h"
#include "server/subjects/Network.h"
#include "tests/server/ServerTest.h"

namespace {

class HelpServerTest : public ServerTest {
protected:
    RecoverAccountResponse Recover(SocialNetworkType type, const std::string& id) {
        const RecoverAccountRequest request{{.type = type, .id = id}};
        return Ask(*server, other, "recover_account", Json::Parse(WriteRecordJson(request))).As<RecoverAccountResponse>();
    }

    std::unique_ptr<GameServer> server = Start();
    std::int64_t id = IdOf(LogIn(*server, client)).Integer();
    std::shared_ptr<Client> other = std::make_shared<Client>();
    std::int64_t otherId = IdOf(LogIn(*server, other)).Integer();
};

TEST_F(HelpServerTest, ACodeOpensItsAccount) {
    const auto codeOf = [&](const auto& game) { return Ask(*server, game, "get_recovery_code", Json::Object())["snIdentity"]["id"].Text(); };
    const std::string code = codeOf(client);
    EXPECT_EQ(code.size(), 11u) << "ten letters in two groups: " << code;
    EXPECT_EQ(codeOf(client), code);
    EXPECT_NE(codeOf(other), code);

    std::string asCopied = " ";
    for (const char letter : code)
        asCopied += letter == '-' ? ' ' : char(std::tolower(letter));
    for (const std::string& written : {code, asCopied}) {
        const RecoverAccountResponse answer = Recover(SocialNetworkType::RECOVER_ACCOUNT, written);
        EXPECT_EQ(answer.status, RecoverAccountStatus::Ok) << written;
        EXPECT_EQ(answer.userId, id);
    }
    for (const std::string& wrong : {std::string("Type your code"), std::string(), code.substr(1)})
        EXPECT_EQ(Recover(SocialNetworkType::RECOVER_ACCOUNT, wrong).status, RecoverAccountStatus::NoAccount) << wrong;

    // Nobody makes a code of his own.
    const Json own = Json::Object().Set("snIdentity", Json::Object().Set("type", 100).Set("id", "A"));
    EXPECT_TRUE(Ask(*server, other, "sn_link", own).IsNull());
    const auto third = std::make_shared<Client>();
    server->Opened(third);
    Ask(*server, third, "login", own);
    EXPECT_EQ(Recover(SocialNetworkType::RECOVER_ACCOUNT, "A").status, RecoverAccountStatus::NoAccount);
}

TEST_F(HelpServerTest, ASocialAccountOpensOneOnlyForItsOwner) {
    const std::string person = (*AnswerOfNetwork(*server, "me/", "", "a secret"))["id"].Text();
    Ask(*server, client, "sn_link", Json::Object().Set("snIdentity", Json::Object().Set("type", 2).Set("id", person)));
    EXPECT_EQ(Recover(SocialNetworkType::FACEBOOK, person).userId, id);
    now += 61'000;
    AnswerOfNetwork(*server, person + "/permissions", ""); // his friends know the id, too
    EXPECT_EQ(Recover(SocialNetworkType::FACEBOOK, person).status, RecoverAccountStatus::Error);
    AnswerOfNetwork(*server, "me/permissions", "", "a secret");
    EXPECT_EQ(Recover(SocialNetworkType::FACEBOOK, person).status, RecoverAccountStatus::Ok);
    EXPECT_EQ(Recover(SocialNetworkType::GOOGLE_PLUS, person).status, RecoverAccountStatus::NoAccount);
}

TEST_F(HelpServerTest, WhoKnowsTheGameIsAskedOnce) {
    const auto win = [&](int duelsSoFar) {
        client->packets.clear();
        server->Transact([&] {
            ServedPlayer& player = *server->Find(id);
            AccountOf(player).stats.duelWon = duelsSoFar;
            AskForRating(player);
        });
        return client->packets.size();
    };
    EXPECT_EQ(win(19), 0u);
    EXPECT_EQ(win(20), 1u);
    EXPECT_EQ(win(21), 0u);
}

TEST_F(HelpServerTest, TheDeskKeepsWhatIsWritten) {
    const auto get = [&](const std::string& path, const std::string& query = "") { return AskDesk(*server, "GET", path, query, "").body; };
    const auto post = [&](const std::string& path, const Json& body) { return AskDesk(*server, "POST", path, "", body.Write()); };
    const std::string phone = "phone=" + std::to_string(id) + "&";
    EXPECT_TRUE(get("api/v2/contacts/", phone).Items().empty());
    const Json words = Json::Object().Set("phone", std::to_string(id)).Set("subject", "S").Set("description", "Hello [b]").Set("tags", Json::List({"de_DE"}));
    const DeskAnswer first = post("api/v2/tickets/", words);
    ASSERT_EQ(first.status, 201);
    const std::string contact = std::to_string(get("api/v2/contacts/", phone)[std::size_t(0)]["id"].Integer());
    EXPECT_EQ(contact, std::to_string(first.body["requester_id"].Integer()));

    const std::string number = std::to_string(first.body["id"].Integer());
    EXPECT_EQ(post("agent/tickets/" + number + "/reply", Json::Object().Set("body", "Hello, too")).status, 201);
    EXPECT_EQ(post("agent/tickets/" + number + "/close", Json::Object()).status, 200);
    EXPECT_EQ(post("api/v2/tickets/" + number + "/satisfaction_ratings", Json::Parse(R"({"ratings":{"default_question":102}})")).status, 201);
    post("api/v2/tickets/", words);
    const Json tickets = get("api/v2/tickets/", "requester_id=" + contact + "&");
    ASSERT_EQ(tickets.Items().size(), 2u);
    EXPECT_EQ(tickets[std::size_t(1)]["status"].Integer(), 5);
    EXPECT_EQ(tickets[std::size_t(1)]["description_text"].Text(), "Hello [b]");
    const Json conversation = get("api/v2/tickets/" + number + "/conversations");
    EXPECT_EQ(conversation[std::size_t(0)]["incoming"], Json(false));
    EXPECT_EQ(conversation[std::size_t(1)]["source"].Integer(), 6);

    for (const char* path : {"api/v2/tickets/x/notes", "api/v2/tickets/1/notes", "agent/tickets/99999999999999999999/reply"})
        EXPECT_EQ(post(path, Json::Object().Set("body", "?")).status, 400) << path;
    EXPECT_EQ(AskDesk(*server, "GET", "api/v2/tickets/", "requester_id=-9223372036854775807&", "").status, 400);
    EXPECT_EQ(post("nothing", {}).status, 404);
}

} // namespace
