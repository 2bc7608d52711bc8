#include "tests/server/ServerTest.h"

namespace {

using TutorialServer = ServerTest;

TEST_F(TutorialServer, WhatWasLearntStaysLearnt) {
    GameServer server({.clock = [this] { return now; }, .tutorialFinished = false});
    Json player = LogIn(server, client);
    const Json id = IdOf(player);
    const auto expect = [&](bool shot, bool meta) {
        EXPECT_EQ(player["tutorialShotExplanationFinished"].Bool(), shot);
        EXPECT_EQ(player["tutorialMetaExplanationFinished"].Bool(), meta);
    };
    const auto tell = [&](bool shot, bool meta) {
        Ask(server, client, "tutorial_explanation_finished", Json::Object().Set("shotTutorialFinished", shot).Set("metaTutorialFinished", meta));
        player = Ask(server, client, "login", Json::Object().Set("userId", id));
    };
    expect(false, false);
    tell(true, false);
    expect(true, false);
    tell(false, false);
    expect(true, false);
    tell(false, true);
    expect(true, true);
}

} // namespace
