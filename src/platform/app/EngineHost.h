#pragma once

#include "platform/render/Screen.h"

#include <functional>
#include <optional>
#include <string>

// Runs the game: in its window until the player closes it, or stepped by hand for tests and tools. One for a process.
class EngineHost {
public:
    struct Options {
        // Loaded before the first frame; none when empty.
        std::string scene;
        // Without it nothing is drawn.
        std::optional<Screen::Options> screen;
        // Time passes only in Step, and texts are American wherever it runs.
        bool isSteppedByHand = true;
    };

    explicit EngineHost(const Options& options);
    ~EngineHost();
    EngineHost(const EngineHost&) = delete;

    // Until the game is to end.
    void Run();

    void Step(int frames = 1, double secondsPerFrame = 1.0 / 60);
    // Steps until the condition holds and gives worker threads time in between. False when it still doesn't after so
    // many seconds of game time, and the threads have had as long by the machine's clock: a step takes less than the frame
    // that it stands for, and on a busy machine they would come too late.
    bool StepUntil(const std::function<bool()>& condition, double seconds = 10);
    // Steps through so many seconds of game time, and gives worker threads time in between.
    void Rest(double seconds);

private:
    // Takes in what the window has to tell.
    static void ReadWindow();
};
