#include "Journey.h"
#include "Marksman.h"

#include "match/controllers/MatchControllerManager.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "platform/base/Clock.h"
#include "platform/device/services/RewardedVideos.h"
#include "platform/input/TouchScript.h"
#include "pvp/match/PvPMatchModel.h"

#include <iostream>
#include <sstream>

// For somebody who looks: each line of the input is a touch, and the picture after it lies in build/journeys/. Beside touches
// it takes "wait OBJECT", "press OBJECT", "rest SECONDS", "film EVERY COUNT TOUCHES" with pictures while it happens, "sleep HOURS"
// for a phone that is put away, and in solo matches and duels "goal" and "target" for a shot that is well aimed.
//
//     printf 'wait Hint/Words\nswipe 0.5 0.3 to 0.5 0.6 in 0.2\nrest 3\ntap 0.5 0.1\n' |
//         build/debug/test_journeys --gtest_also_run_disabled_tests --gtest_filter='ByHand*'
class ByHand : public Journey {
protected:
    ByHand() : Journey(false) {
        // As ./play has it: with a gift each day, and videos.
        OpenServer({.tutorialFinished = false, .tellsDailyGift = true});
        RewardedVideos::Set(nullptr);
    }

    void Film(const std::string& name, const std::string& rest) {
        std::istringstream words(rest);
        double every = 1;
        int count = 0;
        words >> every >> count >> std::ws;
        std::string touches;
        std::getline(words, touches);
        TouchScript script("0 " + touches);
        for (int picture = 1, frame = 0; picture <= count; ++frame) {
            script.Feed(frame / 60.0);
            host->Step();
            if (frame / 60.0 >= every * picture)
                Look(name + "_" + std::to_string(picture++));
        }
    }
    static Marksman Aim() {
        if (MatchControllerManager::MatchMode == MatchMode::Single)
            return Marksman(SingleplayerMatchModel::Instance());
        return Marksman(PvPMatchModel::Instance());
    }
};

TEST_F(ByHand, DISABLED_Play) {
    areErrorsExpected = true;
    Start();
    int number = 0;
    for (std::string line; std::getline(std::cin, line) && line != "quit";) {
        const std::string name = "hand_" + std::to_string(++number);
        const std::string word = line.substr(0, line.find(' '));
        const std::string rest = line.size() > word.size() ? line.substr(word.size() + 1) : "";
        try {
            if (word == "wait")
                WaitFor(rest);
            else if (word == "rest")
                Rest(std::stod(rest));
            else if (word == "press")
                Tap(rest);
            else if (word == "film")
                Film(name, rest);
            else if (word == "sleep")
                PutAway(std::stod(rest));
            else if (word == "goal")
                Do(Aim().Goal());
            else if (word == "target")
                Do(Aim().GoalThroughTarget());
            else
                Do("0 " + line);
        } catch (const std::exception& fault) {
            std::cerr << "PICTURE: " << fault.what() << std::endl;
        }
        Look(name);
        std::cerr << "PICTURE " << name << " after " << line << ", " << int(Clock::SinceStart()) << " s" << std::endl;
    }
}
