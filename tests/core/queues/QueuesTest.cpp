/*
 * Checks the order in which queues give back what was added, and how queued actions are run,
 * repeated and reported when they fail. Actions are added first and do nothing until ExecuteQueued
 * is called, which runs them on the calling thread. The fixture gathers their traces in a string,
 * and a fatal error handler collects the stack traces of those that fail.
 */
#include "core/queues/ActionQueue.h"

#include "core/logger/NLog.h"
#include "platform/base/Exception.h"
#include "platform/base/Log.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

using namespace Kavrin::Util::BaseLib;

namespace {

TEST(Queues, GiveTheFirstOrTheLastOne) {
    // The fourth Remove finds the queue empty and gives 0, the last digit of both orders.
    for (const auto& [type, order] : {std::pair{QueueType::FirstInFirstOut, "1230"}, {QueueType::FirstInLastOut, "3210"}}) {
        ConcurrentQueue<int> queue(type);
        for (const int number : {1, 2, 3})
            queue.Add(number);
        // The array keeps the order of adding for both types.
        EXPECT_EQ(queue.ToArray(), (std::vector{1, 2, 3}));
        std::string removed;
        for (int i = 0; i < 4; ++i)
            removed += std::to_string(queue.Remove());
        EXPECT_EQ(removed, order);
    }
}

struct Actions : testing::Test {
    ActionQueue queue;
    std::string calls;
    std::vector<std::string> stacks;
    LogCollector log;

    void SetUp() override {
        NLog::AddFatalErrorHandler(Bind([this](const std::string&, const std::string& stackTrace, const std::string&,
                                               const Object*) { stacks.push_back(stackTrace); }));
        log.Clear(); // of what the start had to say
    }
};

TEST_F(Actions, WhatIsAddedMeanwhileRunsTheNextTime) {
    queue.Add([this] {
        calls += 'a';
        queue.Add([this] { calls += 'c'; });
    });
    queue.Add([this] { calls += 'b'; });
    queue.ExecuteQueued();
    EXPECT_EQ(calls, "ab");
    // With false, the actions stay queued after they have run. So c runs here and once more in the
    // next call, which removes it, and the last call finds nothing.
    queue.ExecuteQueued(false);
    queue.ExecuteQueued();
    queue.ExecuteQueued();
    EXPECT_EQ(calls, "abcc");
}

// Kept out of line so that its name shows up as a frame of its own in the stack trace checked
// below.
[[gnu::noinline]] void AddAFailure(ActionQueue& queue, bool wrap) {
    queue.Add([] { throw Exception("no net"); }, wrap);
    EXPECT_GT(queue.Count(), 0);
}

TEST_F(Actions, AFailureIsReportedOnceAndTellsWhoAddedIt) {
    AddAFailure(queue, false);
    AddAFailure(queue, true);
    queue.Add(nullptr);
    queue.Add([this] { calls += 'a'; });
    queue.ExecuteQueued();
    EXPECT_EQ(calls, "a");
    // The two failures and the null action each give one report, and the valid action after them
    // still runs.
    ASSERT_EQ(stacks.size(), 3u);
    const auto lines = log.Lines();
    EXPECT_THAT(lines[0].text, testing::HasSubstr("Exception in executin actiong from action queue.: no net"));
    // The wrapped failure carries the stack of the place that added it. The unwrapped one has only
    // the general text of the queue.
    EXPECT_THAT(lines[1].text, testing::HasSubstr(" no net: no net\n------- External Stack Trace Start"));
    EXPECT_THAT(lines[1].text, testing::Not(testing::HasSubstr("action queue.")));
    EXPECT_THAT(stacks[1], testing::HasSubstr("(at ExternalStackTrace)\nAddAFailure"));
}

TEST_F(Actions, ComeFromEveryThread) {
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([this] {
            for (int j = 0; j < 250; ++j)
                queue.Add([this] { calls += 'a'; }, false);
        });
    // The actions run on this thread alone, so calls needs no lock. The loop goes on until all 4 *
    // 250 actions have run, even if the threads are still adding.
    while (calls.size() < 1000)
        queue.ExecuteQueued();
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(calls.size(), 1000u);
}

} // namespace
