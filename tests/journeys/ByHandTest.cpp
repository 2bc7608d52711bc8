#include "Journey.h"

#include "platform/base/Clock.h"

#include <iostream>

// For somebody who looks: each line of the input is a touch, and the picture after it lies in build/journeys/.
//
//     printf 'wait Hint/Words\nswipe 0.5 0.3 to 0.5 0.6 in 0.2\nrest 3\ntap 0.5 0.1\n' |
//         build/debug/test_journeys --gtest_also_run_disabled_tests --gtest_filter='ByHand*'
class ByHand : public Journey {
protected:
    ByHand() : Journey(false) {}
};

TEST_F(ByHand, DISABLED_Play) {
    areErrorsExpected = true;
    Start();
    int number = 0;
    for (std::string line; std::getline(std::cin, line) && line != "quit";) {
        const std::string word = line.substr(0, line.find(' '));
        const std::string rest = line.size() > word.size() ? line.substr(word.size() + 1) : "";
        try {
            if (word == "wait")
                WaitFor(rest);
            else if (word == "rest")
                Rest(std::stod(rest));
            else if (word == "press")
                Tap(rest);
            else
                Do("0 " + line);
        } catch (const std::exception& fault) {
            std::cerr << "PICTURE: " << fault.what() << std::endl;
        }
        const std::string name = "hand_" + std::to_string(++number);
        Look(name);
        std::cerr << "PICTURE " << name << " after " << line << ", " << int(Clock::SinceStart()) << " s" << std::endl;
    }
}
