#pragma once

#include "platform/app/EngineHost.h"
#include "platform/base/Log.h"
#include "platform/device/Folders.h"
#include "server/LocalServer.h"
#include "tools/show/Devices.h"

#include <gtest/gtest.h>

#include <array>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

class NComponent;

// A player's way through the game, by touches on a small screen. The picture of each place that was looked at lies in
// build/journeys/.
//
// It begins in a fresh home folder, with a server of its own. A second start of the game is a process of its own: then the
// steps are tests of a DISABLED_ suite, which JourneySteps run one after the other with the same folder and server.
class Journey : public testing::Test {
protected:
    // New players begin in the menu, unless the tutorial is what it is about.
    explicit Journey(bool tutorialFinished = true);
    ~Journey() override;

    // Opens the game in its first scene. From here on an answer of the server always comes in the next frame: game time
    // stands still until then.
    void Start();
    // On another device of scripts/show, in another language; for those who look also by JOURNEY_DEVICE=tablet and
    // JOURNEY_LANGUAGE=de_DE. There each place that is looked at is searched for cut words and the like.
    std::string deviceName;
    std::string language;
    // Errors in the log are faults, unless the journey goes through some.
    bool areErrorsExpected = false;

    // Objects are named by their path, or by their name alone.
    bool IsShown(const std::string& object) const;
    void WaitFor(const std::string& object, double seconds = 30);
    // At the day's second login its news cover the menu, perhaps before any of it was seen.
    void WaitForMenu(double seconds = 30);
    void WaitUntilGone(const std::string& object, double seconds = 30);
    void Tap(const std::string& object);
    void Tap(const NComponent& component);
    // The same without any rest after it.
    void Press(const std::string& object);
    std::string TapOn(const std::string& object); // as a touch script
    void Type(const std::string& text);
    void Key(const std::string& key);
    void Do(const std::string& touches);
    // Ends with the finger's lift, whatever follows.
    void Touch(const std::string& touches, double secondsAfter = 0.02);
    // Taps through the show of a pack.
    void OpenPack();
    // What the menu has to tell: offers, events, the league. Then the home page lies open.
    void CloseNews();
    // Whether the last picture before the menu, which stays while that is read, showed a match that was still bright.
    bool wasMatchSeenBeforeMenu = false;
    // Lets everything come to rest.
    void Rest(double seconds = 0.6);
    // From here on frames meet the steps of the physics as they do in every other run.
    void MeetPhysicsSteps();
    // The phone sleeps, and its connection dies.
    void PutAway(double hours);
    // The words that a label shows.
    std::string TextOf(const std::string& object) const;
    // Also of one that is covered or hidden.
    std::string WordsOf(const std::string& object) const;
    void Look(const std::string& name);
    // From now on the server refuses what this message asks, or answers with rubbish; without an answer it is itself again.
    void Answer(const std::string& event, const char* answer = nullptr);
    static constexpr std::array BadAnswers = {R"(["ERROR"])", R"(["}{"])", R"([{"success":false}])"};
    // In place of the one before, on the game's own clock unless it has another.
    void OpenServer(GameServer::Options options, int port = 0);
    // One that keeps its players on the disk. Called again, the server dies and comes back at the same port.
    void OpenLastingServer();
    // Ends a step as the phone does when it needs the memory.
    [[noreturn]] void Kill();

    std::unique_ptr<ScratchFolders> folders; // none in a step
    std::unique_ptr<LocalServer> server;     // none in a step
    std::unique_ptr<EngineHost> host;
    LogCollector log;

private:
    void TellFaults();
    Ref<NComponent> FindToTouch(const std::string& object);
    void WaitForAny(const std::vector<std::string>& objects, double seconds);
    void WaitForAnswers();
    void WatchMatch();

    bool waitsForAnswers = true;
    Device shownOn{};
    std::vector<std::string> faults;
    int lastingPort = 0; // none yet
};

// From the scene's root on.
std::string PathOf(const NComponent& component);

// A test of a DISABLED_ suite in a process of its own, which is returned. What it writes goes to the file, if there is one.
int BeginStep(const std::string& step, std::vector<std::string> variables = {}, const std::filesystem::path& output = {});

// For a server that the steps share: matches are played faster than our clock, so its own runs so many times as fast.
std::function<std::int64_t()> QuickClock(int speed = 200);

// What the steps have in common: a fresh home folder, and a server that goes on between them.
class JourneySteps {
public:
    JourneySteps() : JourneySteps(LocalServer::Options()) {}
    explicit JourneySteps(LocalServer::Options options);
    ~JourneySteps();
    JourneySteps(const JourneySteps&) = delete;

    // "DISABLED_NewPlayer.FirstStart"; fails when the step does. With a signal it has to end by that.
    void Run(const std::string& step, int signal = 0);
    // On which the next steps are played, with a data folder of its own; HOME stays the same.
    void TakePhone(const std::string& name);
    // Two at the same time: returns the process, which End waits for. 0 when all went well.
    int Begin(const std::string& step, const std::vector<std::string>& variables = {});
    static int End(int process);

    LocalServer& Server();

private:
    struct Services;
    std::unique_ptr<Services> services;
    std::string phone;
};
