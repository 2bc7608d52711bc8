#include "Journey.h"

#include "gameworld/sessions/SessionEndedPopup.h"
#include "login/networks/LocalGameServices.h"
#include "store/shop/NotEnoughResourcesPopup.h"

#include <fstream>
#include <sstream>

namespace {

using MenuJourneys = Journey;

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
    WaitForMenu();
    const std::string name = TextOf("Player/Avatar/Name");
    Answer("change_user_name", BadAnswers[0]);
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
    WaitForMenu();
    Tap("Money/Settings");
    GameServices::Set(MakePtr<GameServices>()); // a device without an account
    Tap("Accounts/Native");
    WaitFor("Card/Content/Message");
    Look("no_network");
    Tap("Buttons/Confirm");
    WaitUntilGone("Card/Content/Message");
    EXPECT_FALSE(IsShown("SpinnerPopup"));
    LocalGameServices::Install();
    for (const std::string network : {"Accounts/Native", "Accounts/Friends"}) {
        Tap(network);
        Rest(1);
        EXPECT_EQ(TextOf(network + "/Lines/Words"), "Saved");
        EXPECT_FALSE(IsShown("SpinnerPopup"));
    }
    Tap("Card/Close");
    EXPECT_TRUE(IsShown("Screens/Home"));
}

// For somebody who looks: JOURNEY_DEVICE=phone JOURNEY_LANGUAGE=ru_RU, with --gtest_also_run_disabled_tests
TEST_F(MenuJourneys, DISABLED_Pages) {
    areErrorsExpected = true;
    Start();
    Rest(0.1);
    Look("page_loading");
    WaitForMenu();
    Rest(2);
    Look("page_menu");
    Tap("Play/Button");
    Rest();
    Look("page_play");
    Do("0 key Escape");
    Rest();
    Do("0 key Escape");
    Rest();
    Look("page_leave");
    Do("0 key Escape");
    Rest();
    Tap("Money/Settings");
    Look("page_settings");
    Tap("Content/Rows/Language");
    Look("page_languages");
    Tap("Content/Rows/Language");
    Tap("Card/Close");
    Tap("Page/Player/Avatar");
    WaitFor("Card/Content/Rows");
    Look("page_profile");
    Tap("Who/Edit");
    Look("page_name");
    Tap("Card/Close");
    Tap("Card/Close");
    NotEnoughResourcesPopup::Show(CurrencyType::Coins);
    Rest(1);
    Look("page_no_coins");
    Tap("Card/Close");
    SessionEndedPopup::Show();
    Rest(1);
    Look("page_session_ended");
    server->WithGame([](GameServer& game) { game.CloseConnections(); });
    Rest(2);
    Look("page_lost");
}

TEST_F(MenuJourneys, WhatTheServerRefusesChangesNothing) {
    areErrorsExpected = true;
    Start();
    WaitForMenu();
    Tap("Money/Settings");
    const auto expect = [this](const char* words) {
        EXPECT_EQ(TextOf("Accounts/Friends/Lines/Words"), words);
        EXPECT_FALSE(IsShown("SpinnerPopup"));
    };
    for (const char* const answer : BadAnswers) {
        SCOPED_TRACE(answer);
        Answer("sn_link", answer);
        Tap("Accounts/Friends");
        WaitFor("Card/Content/Message");
        Tap("Buttons/Confirm");
        WaitUntilGone("Card/Content/Message");
        expect("Connect");
    }
    Answer("sn_link");
    Tap("Accounts/Friends");
    Rest(1);
    expect("Saved");
    Answer("sn_unlink", BadAnswers[0]);
    Tap("Accounts/Friends");
    Rest(1);
    expect("Saved");
    Answer("sn_unlink");
    Tap("Accounts/Friends");
    Rest(1);
    expect("Connect");

    for (const char* const event : {"sound_enabled", "change_user_locale", "getUserInfo"})
        Answer(event, BadAnswers[0]);
    Tap("Sound/Switch");
    Tap("Content/Rows/Language");
    Tap("Panel/Content/ItemRenderer001");
    expect("Verbinden"); // this device speaks it all the same
    Tap("Card/Close");
    Tap("Page/Player/Avatar");
    Rest(1);
    EXPECT_FALSE(IsShown("SpinnerPopup"));
    EXPECT_FALSE(IsShown("Card/Content/Rows"));
    EXPECT_FALSE(IsShown("Content/Loading"));
    EXPECT_TRUE(IsShown("Content/NoAnswer/Words"));
    Look("profile_refused");
    Tap("Card/Close");
    Answer("getUserInfo");
    Tap("Page/Player/Avatar");
    WaitFor("Card/Content/Rows");
}

} // namespace
