#include "core/events/EventDispatcher.h"
#include "core/injection/InjectionMapper.h"
#include "core/logger/NLog.h"
#include "platform/base/Exception.h"
#include "platform/base/Log.h"
#include "platform/device/Folders.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>

using namespace Kavrin::Util::EventManagement;
using namespace Kavrin::Util::InjectionMapping;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

const EventManager::EventType Scored = EventManager::CreateEventType("Scored");

// A source of the framework, and the game's own in its place.
struct Source : EventDispatcher {
    explicit Source(Ref<IEventDispatcher> parent) : parent(parent) {}
    Ref<IEventDispatcher> ParentEventDispatcher() const override { return parent; }
    virtual std::string Name() const { return "framework"; }
    Ref<IEventDispatcher> parent;
};
struct GameSource : Source {
    using Source::Source;
    std::string Name() const override { return "game"; }
};

struct Player {
    std::string calls;
    std::vector<std::string> fatalErrors;

    void Miss(EventManager::EventArgs&) {
        NLog::Logger().Info("silenced", "Training");
        NLog::Logger().Info("written", "Match");
        throw InvalidOperationException("over the bar");
    }
    void Cheer() { calls += "cheer "; }
    void Celebrate(EventManager::EventArgs& args) {
        calls += "celebrate ";
        args.Consume();
    }
    void Wonder() { calls += "wonder "; }
    void OnFatalError(const std::string& message, const std::string& stackTrace, const std::string&, const Object*) {
        fatalErrors.push_back(message + "\n" + stackTrace);
    }
};

// What every game program does first: settings of the log, classes of its own, events with a handler that fails.
TEST(FirstSteps, LogInjectionAndEventsWorkTogether) {
    const ScratchFolders folders;
    LogCollector log;
    std::ofstream(Folders::Get().gameData / "logger.override")
        << R"({"TagConfigurations": [{"Tag": "Training", "Info": false}]})";
    NLog::Initialize();
    Player player;
    NLog::AddFatalErrorHandler(Bind<&Player::OnFatalError>(&player));

    using Parent = Ref<IEventDispatcher>;
    InjectionMapper::RegisterInstantiator<Source, Parent>([](Parent parent) { return MakePtr<Source>(parent); });
    InjectionMapper::RegisterInstantiator<Source, Parent>([](Parent parent) { return MakePtr<GameSource>(parent); });
    const auto stadium = InjectionMapper::Instantiate<Source, Parent>(nullptr);
    const auto stand = InjectionMapper::Instantiate<Source, Parent>(stadium.Get());
    const auto goal = InjectionMapper::Instantiate<Source, Parent>(stand.Get());
    EXPECT_EQ(goal->Name(), "game");

    goal->Subscribe(Scored, Bind<&Player::Miss>(&player));
    goal->Subscribe(Scored, Bind<&Player::Cheer>(&player));
    stand->Subscribe(Scored, Bind<&Player::Celebrate>(&player));
    stand->Subscribe(Scored, Bind<&Player::Cheer>(&player));
    stadium->Subscribe(Scored, Bind<&Player::Wonder>(&player));
    goal->Dispatch(Scored);

    EXPECT_EQ(player.calls, "cheer celebrate cheer ");
    EXPECT_THAT(player.fatalErrors,
                ElementsAre(AllOf(StartsWith("InvalidOperationException: Exception caught while executing an "
                                             "EventDispatcher handler: "),
                                  HasSubstr("over the bar\n"), HasSubstr("FirstStepsTest.cpp:"))));
    EXPECT_EQ(log.Count(LogLevel::Exception), 1);
    EXPECT_TRUE(log.Contains("[Match] written"));
    EXPECT_FALSE(log.Contains("silenced"));
}

} // namespace
