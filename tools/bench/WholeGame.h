#pragma once

#include "Figure.h"

#include "platform/device/Folders.h"
#include "server/LocalServer.h"

#include <functional>
#include <memory>
#include <string>

class EngineHost;

// The whole game with its server in the same process, stepped as fast as it goes. Nothing is drawn.
class WholeGame {
public:
    // New players begin in the menu, or with the tutorial.
    explicit WholeGame(bool tutorialFinished = true);
    ~WholeGame();
    WholeGame(const WholeGame&) = delete;

    // Both throw when it doesn't come to that within a minute of the game. Answers come in the next frame.
    void Until(const std::function<bool()>& condition);
    // Leaves the other threads a moment in each frame: for files that come over the network.
    void WaitFor(const std::function<bool()>& condition);
    void WaitForMenu();
    // The lines of a TouchScript, to their end.
    void Do(const std::string& touches);

    LocalServer& Server() { return *server; }

private:
    ScratchHome home;
    std::unique_ptr<LocalServer> server;
    std::unique_ptr<EngineHost> host;
};

// As long as people need for that part of the game, so many times faster.
Figure FasterThanPlayed(std::shared_ptr<WholeGame> game, void (*play)(WholeGame&), int times, const char* share);
