/*
 * Sets up logging through a settings override, writes messages and fatal errors, and then looks at
 * what came out on two sides. The written lines end up in a LogCollector, while fatal errors also
 * go to handlers bound to a Reporter, which keeps their texts and stack traces. The fixture is
 * built anew for each test, so collected lines and reports start empty. Handlers have to be added
 * before the error they should see.
 */
#include "core/logger/NLog.h"
#include "core/logger/NLoggerSettings.h"
#include "core/logger/StackTraceUtil.h"
#include "platform/base/Exception.h"
#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/device/Folders.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <thread>

using namespace testing;
using Kavrin::Util::Logger::NLoggerSettings;
using Kavrin::Util::Logger::StackTraceUtil;

namespace {

struct Report {
    std::string message, stackTrace, tag;
};

struct Reporter {
    std::vector<Report> reports;

    void OnFatalError(const std::string& message, const std::string& stackTrace, const std::string& tag,
                      const Object*) {
        reports.push_back({message, stackTrace, tag});
    }
    // Misbehaves in two ways at once: it raises a fatal error while one is being handled, then
    // throws out of the handler.
    void Fail(const std::string&, const std::string&, const std::string&, const Object*) {
        NLog::FatalError("inner");
        throw Exception("broken reporter");
    }
};

struct Log : Test {
    ScratchFolders folders;
    LogCollector lines;
    Reporter reporter;

    void Override(const std::string& settings) {
        // The stream is a temporary, so the file is flushed and closed at the end of this
        // statement, before Initialize looks for it.
        std::ofstream(Folders::Get().gameData / "logger.override") << settings;
        NLog::Initialize();
    }
};

TEST_F(Log, SettingsSwitchTags) {
    // Net appears twice and the later entry wins, so its Info is off. Levels that an entry leaves
    // out, such as Info for Shop, stay allowed.
    Override(R"({"TagConfigurations": [{"Tag": "Net", "Info": true}, {"Tag": "Net", "Info": false},
                 {"Tag": "Shop", "Error": false}], "LogDateAtAppStart": true})");
    EXPECT_TRUE(lines.Contains("Loading overridden NLogger settings file."));
    EXPECT_TRUE(lines.Contains("Current date is "));
    lines.Clear();

    NLog::Logger().Info("1", "Net");
    NLog::Logger().Error("2", "Net");
    NLog::Logger().Info("3", "Shop");
    NLog::Logger().Error("4", "Shop");
    NLog::Logger().Info("5", "Other");
    NLog::Logger().Info("6");
    // Passes although Error is off for Shop, because that switch doesn't hold back fatal errors.
    NLog::FatalError("7", "Shop");
    NLog::Logger().Settings().AddOrUpdateTagConfig("Shop", false, true, true);
    NLog::Logger().Info("8", "Shop");
    NLog::Logger().Error(Exception("9"), "Shop");
    NLog::Logger().Settings().AddOrUpdateTagConfig("New", false, true, true);
    NLog::Logger().Info("10", "New");

    std::string seen;
    // Takes the character after the last space of the first line, so "... [Net] 2" gives "2".
    // Searching back from the first line break keeps a stack trace below the message out of it.
    for (const LogCollector::Line& line : lines.Lines())
        seen += line.text.substr(line.text.find_last_of(" ", line.text.find('\n')) + 1, 1);
    EXPECT_EQ(seen, "235679");
    EXPECT_THAT(lines.Lines().front().text, MatchesRegex("[0-9][0-9]:[0-9][0-9]:[0-9][0-9]\\.[0-9]+ \\[Net\\] 2"));
}

TEST_F(Log, BrokenSettingsAreReportedAndEverythingIsAllowed) {
    // The JSON breaks off inside the array. The settings then allow everything, and the unreadable
    // text is logged for diagnosis.
    Override("{\"TagConfigurations\": [");
    EXPECT_TRUE(lines.Contains("Error parsing NLoggerSettings from string (which is at the end of this message) "));
    EXPECT_TRUE(lines.Contains("----------- JSON string follows -----------{\"TagConfigurations\": ["));
    EXPECT_TRUE(NLog::Logger().Settings().CanLogInfo("Net"));
}

TEST_F(Log, FatalErrorsReachTheHandlersOnce) {
    // The failing handler comes first, to show that the next one still runs. The other is added
    // twice but is called once, and a single removal below takes it out.
    NLog::AddFatalErrorHandler(Bind<&Reporter::Fail>(&reporter));
    NLog::AddFatalErrorHandler(Bind<&Reporter::OnFatalError>(&reporter));
    NLog::AddFatalErrorHandler(Bind<&Reporter::OnFatalError>(&reporter));

    const NLogger logger("Match");
    const Exception exception("no ball");
    logger.FatalError("Kick failed", exception);
    ASSERT_EQ(reporter.reports.size(), 1u);
    const Report report = reporter.reports[0];
    // The time in the middle comes from the exception's own message, which the logger has
    // rewritten in place, as the next check shows.
    EXPECT_THAT(report.message, MatchesRegex("Exception: \\[Match\\] Kick failed: [0-9:.]+ \\[Match\\] Kick failed: no ball"));
    EXPECT_THAT(exception.Message(), EndsWith(" [Match] Kick failed: no ball"));
    EXPECT_THAT(report.stackTrace, HasSubstr("NLogTest.cpp:"));
    EXPECT_THAT(report.stackTrace, Not(HasSubstr("NLogger.FatalError")));
    EXPECT_EQ(report.tag, "Match");
    // The nested error was logged but didn't reach the handlers, or there would be a second
    // report.
    EXPECT_TRUE(lines.Contains("inner"));
    EXPECT_TRUE(lines.Contains("Exception caught while executing a FatalError handler with message \"Exception: "));

    NLog::RemoveFatalErrorHandler(Bind<&Reporter::OnFatalError>(&reporter));
    NLog::FatalError("unseen");
    EXPECT_EQ(reporter.reports.size(), 1u);
}

TEST_F(Log, TextsOfFatalErrors) {
    NLog::AddFatalErrorHandler(Bind<&Reporter::OnFatalError>(&reporter));
    NLog::FatalError(" ");
    EXPECT_EQ(reporter.reports[0].message, "(Log message isn't specified.)");
    try {
        std::vector<int>().at(1);
    } catch (...) {
        // Picks up the exception being handled without getting it as an argument, so it has to be
        // called inside the catch block.
        NLog::CurrentFatalError("Not ours", "Tag");
    }
    EXPECT_THAT(reporter.reports[1].message, AllOf(StartsWith("out_of_range: [Tag] Not ours: "), HasSubstr("vector")));
    EXPECT_TRUE(lines.Contains("[Tag] Not ours: vector"));

    NLog::FatalError("Late", "", nullptr, StackTraceUtil::GetCurrentExecutionStackTrace(0, 1));
    EXPECT_EQ(reporter.reports[2].message, "Late");
    EXPECT_THAT(reporter.reports[2].stackTrace, ContainsRegex("\\(at ExternalStackTrace\\)\n.*NLogTest.cpp:[0-9]+\\)$"));
    EXPECT_THAT(lines.Lines().back().text,
                ContainsRegex("Late\n------- External Stack Trace Start ------\n.*\n------- External Stack Trace End --------$"));
}

TEST_F(Log, EveryThreadMayReport) {
    // Atomic because handlers can run on several threads. Four threads with ten errors each give
    // 40, so no error may be dropped while another thread is reporting.
    std::atomic<int> count = 0;
    NLog::AddFatalErrorHandler(Bind([&](const std::string&, const std::string&, const std::string&, const Object*) { ++count; }));
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([&] {
            for (int j = 0; j < 10; ++j) {
                NLog::Logger().Settings().AddOrUpdateTagConfig(std::to_string(j), true, true, true);
                NLog::FatalError("from a thread", std::to_string(j));
            }
        });
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(count, 40);
}

} // namespace
