#include "Journey.h"

#include "platform/scene/FrameLoop.h"
#include "ui/components/NComponent.h"

#include <iostream>
#include <random>

// Somebody who touches whatever is there, for as long as you like. Errors in the log and what the sanitizers find are
// faults; the output names each touch.
//
//     SEED=7 ROUNDS=1000 build/debug/test_journeys --gtest_also_run_disabled_tests --gtest_filter='Monkey*'
class Monkey : public Journey {
protected:
    static int Number(const char* name, int otherwise) {
        const char* const value = std::getenv(name);
        return value ? std::atoi(value) : otherwise;
    }
    double Share() { return std::uniform_real_distribution<double>(0.02, 0.98)(dice); }
    std::string Place() { return std::to_string(Share()) + " " + std::to_string(Share()); }

    std::string NextTouch() {
        const int kind = int(dice() % 20);
        if (kind < 2)
            return "0 key Escape";
        if (kind < 4)
            return "0 swipe " + Place() + " to " + Place() + " in 0.2";
        if (kind < 5) // two fingers
            return "0 press " + Place() + "; 0.4 move " + Place() + "; 0.5 tap " + Place() + " finger 1; 0.7 release";
        std::vector<std::string> buttons;
        for (const Ref<NComponent>& one : FindAll<NComponent>())
            if (one->Clickable() && one->GlobalVisible() && one->GlobalIsEnabled())
                buttons.push_back("\"" + PathOf(*one) + "\"");
        if (buttons.empty())
            return "0 tap " + Place();
        const std::string& button = buttons[dice() % buttons.size()];
        return "0 tap " + button + (kind == 5 ? "; 0.08 tap " + button : "");
    }

    std::mt19937 dice{unsigned(Number("SEED", 1))};
};

TEST_F(Monkey, DISABLED_TouchesWhateverIsThere) {
    Start();
    CloseNews();
    for (int round = Number("ROUNDS", 300); round > 0 && !FrameLoop::IsQuitRequested(); --round) {
        const std::string touch = NextTouch();
        if (touch.find("/Legal/") != touch.npos) // pages of the web, which a journey has no addresses for
            continue;
        std::cerr << "touches " << touch << std::endl;
        try {
            Do(touch);
        } catch (const KeyNotFoundException&) {
            // gone before the second tap
        }
    }
    Look("monkey");
}
