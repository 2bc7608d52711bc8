#pragma once

#include "platform/app/EngineHost.h"
#include "platform/base/Log.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

// A player's way through the game, by touches on a small screen. The picture of each place that was looked at lies in
// build/journeys/.
//
// A start of the game is a process of its own: steps are tests of a DISABLED_ suite, which the journey's test runs one after
// the other with the same home folder and server.
class Journey : public testing::Test {
protected:
    // Opens the game in its first scene.
    Journey();
    ~Journey() override;

    // Objects are named by their path, or by their name alone.
    bool IsShown(const std::string& object) const;
    void WaitFor(const std::string& object, double seconds = 30);
    void WaitUntilGone(const std::string& object, double seconds = 30);
    void Tap(const std::string& object);
    void Type(const std::string& text);
    void Key(const std::string& key);
    void Do(const std::string& touches);
    // Lets everything come to rest.
    void Rest(double seconds = 0.6);
    // The words that a label shows.
    std::string TextOf(const std::string& object) const;
    // All words that can be seen.
    std::vector<std::string> VisibleTexts() const;
    void Look(const std::string& name);

    EngineHost host;
    LogCollector log;
};

// What the steps have in common: a fresh home folder, and a server that goes on between them.
class JourneySteps {
public:
    JourneySteps();
    ~JourneySteps();
    JourneySteps(const JourneySteps&) = delete;

    // "DISABLED_NewPlayer.FirstStart"; fails when the step does.
    void Run(const std::string& step);

private:
    struct Services;
    std::unique_ptr<Services> services;
};
