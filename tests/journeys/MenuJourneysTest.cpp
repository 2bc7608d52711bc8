#include "Journey.h"

#include <fstream>
#include <sstream>

namespace {

class MenuJourneys : public Journey {
protected:
    // From then on the server refuses it.
    void Refuse(const std::string& event) {
        server->WithGame([&event](GameServer& game) {
            game.On(event, [](ServedPlayer&) -> Json { throw std::runtime_error("refused"); });
        });
    }
};

TEST_F(MenuJourneys, AnotherGameIsShownAfterTheLoginAndFromTheHeader) {
    server->Replace("/settings", [this](const LocalServer::Request&) {
        const std::string text = R"({"CrossPromotionSettings": {"CrossPromotions": [{"Location": "WW", "ShowOnLogin": true,
            "ActionUrl": "ftp://nowhere", "ActionButtonKey": "caption_other_game_button", "DescriptionKey": "caption_other_game_text",
            "ImageUrl": "SERVER/other_game.jpg", "IconUrl": "SERVER/other_game_icon.jpg"}]}})";
        std::string body;
        for (std::size_t i = 0; i < text.size(); ++i)
            if (text.compare(i, 6, "SERVER") == 0) {
                body += server->Url("");
                i += 5;
            } else {
                body += text[i];
            }
        return LocalServer::Answer{.body = body};
    });
    for (const std::string name : {"/other_game.jpg", "/other_game_icon.jpg"})
        server->Replace(name, [name](const LocalServer::Request&) {
            std::ostringstream picture;
            picture << std::ifstream("assets/Torvane/promo" + name).rdbuf();
            return LocalServer::Answer{.body = picture.str()};
        });
    Start();
    WaitFor("CrossPromoPopup/Card");
    Rest(1);
    Look("other_game");
    EXPECT_EQ(TextOf("Below/Words"), "Try this one, too!");
    Tap("Card/Close");
    Look("other_game_in_header");
    EXPECT_FALSE(IsShown("OtherGame/News")) << "he has seen it";
    Tap("Money/OtherGame");
    WaitFor("CrossPromoPopup/Card");
}

TEST_F(MenuJourneys, ARefusedNameTurnsBackIntoTheOldOne) {
    areErrorsExpected = true;
    Start();
    WaitFor("TabBar");
    const std::string name = TextOf("Player/Avatar/Name");
    Refuse("change_user_name");
    Tap("Page/Player/Avatar");
    WaitFor("Card/Content/Rows");
    Tap("Who/Edit");
    Tap("Content/Field");
    Type("X");
    Tap("Save/Button");
    Rest(1);
    EXPECT_EQ(TextOf("Who/Name"), name);
    EXPECT_FALSE(IsShown("SpinnerPopup"));
    Tap("Card/Close");
    EXPECT_EQ(TextOf("Player/Avatar/Name"), name);
}

TEST_F(MenuJourneys, AnAccountIsLinkedWhereThereIsANetwork) {
    areErrorsExpected = true;
    Start();
    WaitFor("TabBar");
    Tap("Money/Settings");
    Tap("Accounts/Native");
    WaitFor("Card/Content/Message");
    Look("no_network");
    Tap("Buttons/Confirm");
    WaitUntilGone("Card/Content/Message");
    EXPECT_FALSE(IsShown("SpinnerPopup"));
    Tap("Accounts/Friends");
    Rest(1);
    EXPECT_EQ(TextOf("Accounts/Friends/Words"), "Saved");
    EXPECT_FALSE(IsShown("SpinnerPopup"));
    Tap("Card/Close");
    EXPECT_TRUE(IsShown("Screens/Home"));
}

} // namespace
