#pragma once

#include "match/pitch/PitchController.h"
#include "platform/app/EngineHost.h"

#include <functional>
#include <optional>
#include <string>

// "3: Left45 from 17.2 m, Goal, post".
std::string Describe(const PitchController::Shot& shot);

// The pitch without a window, as fast as it can be computed. With a screen it draws when somebody asks the cameras to.
class Range {
public:
    explicit Range(const EngineHost::Options& options = {});

    std::function<void()> Watch; // after each frame

    // Who shoots sees the pitch before his swipe, a touch script, is asked for.
    PitchController::Shot Shoot(const PitchController::Situation& situation, const std::function<std::string()>& swipe);
    PitchController::Shot Shoot(const PitchController::Situation& situation, const std::string& swipe);

    // The pitch from its beginning, and its own next shot.
    void Restart(int seed);
    PitchController::Shot ShootNext(const std::function<std::string()>& swipe);

    void Wait(int frames) { host.Step(frames); }

    // For those who only count, until the next Restart: a shot ends once it is decided, and what is only there to be seen rests.
    void Hurry();

    const PitchController::Shot& CurrentShot() const { return pitch->CurrentShot(); }
    float GoalkeeperStats() const { return pitch->GoalkeeperStats(); }

private:
    PitchController::Shot Play(const std::string& swipe);

    EngineHost host;
    Ref<PitchController> pitch;
    bool isHurried = false;
    std::optional<PitchController::Shot> finished;
};
