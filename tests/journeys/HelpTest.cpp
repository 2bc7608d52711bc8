#include "Journey.h"

#include "login/user/UserModelTX.h"
#include "server/subjects/Desk.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <future>

namespace {

class HelpJourney : public Journey {
protected:
    void OpenSettings(const std::string& row = {}) {
        WaitForMenu();
        Tap("Money/Settings");
        WaitFor("SettingsPopup/Card");
        if (!row.empty())
            Tap("Rows/" + row);
    }
    void Write(const std::string& words) {
        Tap("Writing/Field");
        Type(words);
        Key("Return");
        Tap("Writing/Send");
    }
};

TEST_F(HelpJourney, APlayerIsAskedForHisOpinion) {
    areErrorsExpected = true; // the store has no page here
    Start();
    WaitForMenu();
    const auto ask = [this] {
        server->WithGame([](GameServer& game) {
            game.Transact([&] {
                for (const std::int64_t id : game.Store().Players())
                    game.Find(id)->Push("rate_this_app_broadcast", Json::Object().Set("shouldShowConfirmationPopup", true));
            });
        });
        WaitFor("RateThisAppPopup/Card");
    };
    ask();
    Look("help_rate");
    Key("Escape");
    EXPECT_TRUE(IsShown("RateThisAppPopup/Card"));
    Tap("Card/No");
    WaitUntilGone("RateThisAppPopup/Card");
    ask();
    Tap("Now/Button");
    WaitUntilGone("RateThisAppPopup/Card");
    EXPECT_TRUE(IsShown("Money/Settings")) << "the header is back";
}

// --- The support desk ---

class SupportJourney : public HelpJourney {
protected:
    void OpenChat() {
        OpenSettings("Support");
        WaitFor("HelpshiftPopup/Card");
        WaitUntilGone("Content/Spinner");
    }
    // As those who answer see it.
    Json Agent(const std::string& path, const Json& body = {}) {
        DeskAnswer answer;
        server->WithGame([&](GameServer& game) {
            answer = AskDesk(game, body.IsNull() ? "GET" : "POST", "agent/tickets" + path, "", body.IsNull() ? "" : body.Write());
        });
        EXPECT_LT(answer.status, 300) << answer.body.Write();
        return answer.body;
    }
    std::string Row(int index, const std::string& part) { return "ItemRenderer00" + std::to_string(index) + "/" + part; }
};

TEST_F(SupportJourney, APlayerWritesAndIsAnswered) {
    Start();
    OpenChat();
    Look("help_chat_empty");
    Write("Hi! My match stopped after two [b]goals{c}.");
    WaitFor(Row(0, "Bubble/Words"));
    EXPECT_EQ(TextOf(Row(0, "Bubble/Words")), "Hi! My match stopped after two [b]goals{c}.");
    const std::string ticket = "/" + std::to_string(Agent("")[std::size_t(0)]["id"].Integer());
    Tap("HelpshiftPopup/Card/Close");

    Rest(200);
    Agent(ticket + "/reply", Json::Object().Set("body", "Sorry about that! We have put the coins back into your purse."));
    Tap("Rows/Support");
    WaitFor(Row(1, "Bubble/Words"));
    Rest(130);
    Write("They are here. Thank you!");
    WaitFor(Row(2, "Bubble/Words"));
    EXPECT_EQ(Agent("").Items().size(), 1u) << "one ticket still";
    Look("help_chat");
    Tap("HelpshiftPopup/Card/Close");

    Agent(ticket + "/close", Json::Object());
    Tap("Rows/Support");
    WaitFor("List/ItemRenderer003");
    Look("help_chat_closed");
    Tap("List/ItemRenderer003");
    Rest(1.5);
    Look("help_chat_rated");
    Tap("HelpshiftPopup/Card/Close");
    const auto rating = [&] {
        const Json entries = Agent("")[std::size_t(0)]["entries"];
        return entries[entries.Items().size() - 1]["text"].Text();
    };
    EXPECT_TRUE(host->StepUntil([&] { return rating() == "102"; }, 10)) << "four stars: " << rating();
}

TEST_F(SupportJourney, WhatTheDeskDoesntGetIsStillThere) {
    areErrorsExpected = true;
    Start();
    OpenChat();
    using Answer = LocalServer::Answer;
    const std::vector<std::pair<const char*, std::optional<Answer>>> failures = {
        {"refuses", Answer{.status = 401, .body = "{}"}},
        {"breaks", Answer{.status = 500}},
        {"answers rubbish", Answer{.status = 201, .body = "<html>"}},
        {"answers something else", Answer{.status = 201, .body = "{\"id\": []}"}}};
    for (const auto& [what, answer] : failures) {
        server->Replace("/desk/api/v2/tickets/", [answer = answer](const LocalServer::Request&) { return answer; });
        Write("Hello");
        Rest(1);
        EXPECT_EQ(TextOf("Field/Label"), "Hello") << "when the desk " << what;
        EXPECT_FALSE(IsShown("Content/Spinner"));
        Tap("Writing/Field");
        for (int i = 0; i < 5; ++i)
            Key("Backspace");
        Key("Return");
    }
    Look("help_chat_failed");
}

TEST_F(SupportJourney, WhatTheDeskWritesIsShownAsLetters) {
    Start();
    OpenChat();
    Write("Hello");
    WaitFor(Row(0, "Bubble/Words"));
    Tap("HelpshiftPopup/Card/Close");
    const std::string words = "[b]{c}[-]\nSecond line " + std::string(19'900, 'W') + Json::Parse("\"\\ud83d\"").Text();
    Agent("/" + std::to_string(Agent("")[std::size_t(0)]["id"].Integer()) + "/reply", Json::Object().Set("body", words));
    Tap("Rows/Support");
    WaitFor(Row(1, "Bubble/Words"));
    EXPECT_TRUE(TextOf(Row(1, "Bubble/Words")).starts_with("[b]{c}[-]\nSecond"));
    Look("help_chat_long");
    Do("0 swipe 0.5 0.3 to 0.5 0.8 in 0.2"); // to its beginning
    Rest(2);
    Look("help_chat_long_up");
    Write("Pardon?");
    WaitFor(Row(2, "Bubble/Words"));
}

TEST_F(SupportJourney, ASlowDeskTellsEverythingOnce) {
    Start();
    OpenChat();
    Write("Hello");
    WaitFor(Row(0, "Bubble/Words"));
    Tap("HelpshiftPopup/Card/Close");
    const std::string ticket = "/" + std::to_string(Agent("")[std::size_t(0)]["id"].Integer());
    Agent(ticket + "/reply", Json::Object().Set("body", "How can we help?"));
    LocalServer::Answer conversation;
    server->WithGame([&](GameServer& game) {
        conversation.body = AskDesk(game, "GET", "api/v2/tickets" + ticket + "/conversations", "", "").body.Write();
    });
    std::atomic<int> asked = 0;
    std::promise<void> end;
    server->Replace("/desk/api/v2/tickets" + ticket + "/conversations",
                    [&, wait = end.get_future().share()](const LocalServer::Request&) {
                        ++asked;
                        wait.wait();
                        return conversation;
                    });
    Tap("Rows/Support");
    ASSERT_TRUE(host->StepUntil([&] { return asked > 0; }, 10));
    Tap("HelpshiftPopup/Card/Close");
    Tap("Rows/Support"); // again, while the first answer is on its way
    end.set_value();
    WaitFor(Row(1, "Bubble/Words"));
    ASSERT_TRUE(host->StepUntil([&] { return asked > 1; }, 10));
    Rest(1);
    EXPECT_FALSE(IsShown(Row(2, "Bubble/Words"))) << TextOf(Row(2, "Bubble/Words"));
}

TEST_F(SupportJourney, ASilentDeskKeepsNobody) {
    areErrorsExpected = true;
    Start();
    using Answer = LocalServer::Answer;
    server->Replace("/desk/api/v2/contacts/", [](const LocalServer::Request&) -> std::optional<Answer> { return std::nullopt; });
    OpenSettings("Support");
    WaitFor("HelpshiftPopup/Card");
    Rest(3);
    EXPECT_TRUE(IsShown("Content/Spinner"));
    Tap("HelpshiftPopup/Card/Close");
    server->Replace("/desk/api/v2/contacts/", [](const LocalServer::Request&) { return Answer{.status = 503}; });
    Tap("Rows/Support");
    WaitFor("HelpshiftPopup/Card");
    WaitUntilGone("Content/Spinner");
    EXPECT_TRUE(IsShown("Writing/Field"));
}

// --- Two phones ---

class DISABLED_Recovery : public HelpJourney {
protected:
    // What the player has written down.
    static std::filesystem::path Note(const char* name) { return std::filesystem::path(std::getenv("HOME")) / name; }
    static std::string Read(const char* name) {
        std::ifstream file(Note(name));
        return {std::istreambuf_iterator<char>(file), {}};
    }
    static void WriteDown(const char* name, const std::string& text) { std::ofstream(Note(name)) << text; }
    static std::string Me() {
        return UserModelTX::Instance().Me() ? std::to_string(UserModelTX::Instance().UserId()) : "";
    }
    void TypeCode(const std::string& code) {
        Tap("Other/Field");
        Type(code);
        Key("Return");
        Tap("Other/Use");
    }
    void WaitForOldAccount() {
        ASSERT_TRUE(host->StepUntil([] { return Me() == Read("player"); }, 30));
        WaitForMenu();
        Rest(2);
        while (IsShown("EventInfoPopup/Card")) // what runs now
            Tap("Card/Close");
    }
};

TEST(Journeys, AnAccountMovesToAnotherPhone) {
    JourneySteps steps;
    steps.TakePhone("first");
    steps.Run("DISABLED_Recovery.TheFirstPhoneShowsItsCode");
    steps.Run("DISABLED_Recovery.TheFirstPhoneHasLostItsData");
    steps.TakePhone("second");
    steps.Run("DISABLED_Recovery.TheSecondTakesIt");
    steps.Run("DISABLED_Recovery.TheSecondStartsAgain");
    steps.TakePhone("third");
    steps.Run("DISABLED_Recovery.TheThirdHasTheSocialAccount");
}

TEST_F(DISABLED_Recovery, TheFirstPhoneShowsItsCode) {
    Start();
    OpenSettings("Accounts/Friends");
    Rest(2);
    Tap("Accounts/Native");
    Rest(2);
    Tap("Rows/Restore");
    WaitFor("RecoverAccountPopup/Card");
    Look("help_restore");
    Tap("Mine/Show");
    ASSERT_TRUE(host->StepUntil([&] { return TextOf("Mine/Code").size() == 11; }, 10)) << TextOf("Mine/Code");
    Rest();
    Look("help_restore_code");
    WriteDown("code", TextOf("Mine/Code"));
    WriteDown("player", Me());
    std::filesystem::copy(Folders::Get().gameData / "social-network", Note("social-network"));
}

TEST_F(DISABLED_Recovery, TheFirstPhoneHasLostItsData) {
    std::filesystem::remove_all(Folders::Get().gameData);
    std::filesystem::create_directories(Folders::Get().gameData);
    Start();
    WaitForOldAccount();
}

TEST_F(DISABLED_Recovery, TheSecondTakesIt) {
    Start();
    OpenSettings("Support");
    WaitFor("HelpshiftPopup/Card");
    Write("I am somebody else.");
    WaitFor("ItemRenderer000/Bubble/Words");
    Tap("HelpshiftPopup/Card/Close");
    const std::string before = Me();
    EXPECT_NE(before, Read("player"));
    Tap("Rows/Restore");
    WaitFor("RecoverAccountPopup/Card");
    Tap("Other/Use"); // untouched
    WaitFor("Buttons/Confirm");
    Look("help_restore_wrong");
    Tap("Buttons/Confirm");
    EXPECT_EQ(Me(), before);
    EXPECT_FALSE(IsShown("SpinnerPopup"));
    TypeCode(Read("code"));
    WaitForOldAccount();
    OpenSettings("Support");
    WaitFor("HelpshiftPopup/Card");
    Rest(2);
    EXPECT_FALSE(IsShown("ItemRenderer000/Bubble/Words")) << "his own words only";
}

TEST_F(DISABLED_Recovery, TheSecondStartsAgain) {
    Start();
    WaitForOldAccount();
}

TEST_F(DISABLED_Recovery, TheThirdHasTheSocialAccount) {
    std::filesystem::create_directories(Folders::Get().gameData);
    std::filesystem::copy(Note("social-network"), Folders::Get().gameData / "social-network");
    Start();
    OpenSettings("Restore");
    WaitFor("RecoverAccountPopup/Card");
    EXPECT_NE(Me(), Read("player"));
    Tap("Networks/Native"); // nobody plays with this one
    WaitFor("Buttons/Confirm");
    Tap("Buttons/Confirm");
    Tap("Networks/Friends");
    WaitForOldAccount();
}

} // namespace
