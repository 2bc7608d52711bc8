/*
 * Queues answers and runs them in the order given, in the input stage of a later frame. The queue
 * has no lock, so both sides must stay on one thread.
 */
#include "platform/device/DeviceAnswers.h"

#include "platform/base/Log.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/Time.h"

#include <deque>

namespace {

struct Answer {
    int frame; // in which it was given
    std::function<void()> work;
};

std::deque<Answer>& Answers() {
    static auto& answers = *new std::deque<Answer>;
    return answers;
}

void GiveAnswers() {
    std::deque<Answer>& answers = Answers();
    // An answer given in frame 7 waits until the count is 8. One added by running work waits too,
    // so the loop ends.
    while (!answers.empty() && answers.front().frame < Time::FrameCount()) {
        // Taken out before it runs: if it throws, it isn't repeated, and those behind it still get
        // their turn.
        const std::function<void()> work = std::move(answers.front().work);
        answers.pop_front();
        try {
            work();
        } catch (...) {
            EngineLog::CurrentException();
        }
    }
}

} // namespace

void AnswerInNextFrame(std::function<void()> answer) {
    FrameLoop::Add(FrameStage::Input, Bind<&GiveAnswers>());
    Answers().push_back({Time::FrameCount(), std::move(answer)});
}
