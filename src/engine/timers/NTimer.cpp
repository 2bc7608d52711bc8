/*
 * Keeps waiting timers in one list sorted by due time, guarded by one mutex. Each update moves the
 * due ones out under the lock, runs their callbacks without it, and puts the repeating ones back
 * once all have run. Callbacks may therefore start and stop timers, their own included, without a
 * deadlock.
 */
#include "engine/timers/NTimer.h"

#include "core/containers/OrderedList.h"
#include "core/time/NTime.h"
#include "engine/frame/NEngineEvents.h"

#include <mutex>

namespace Kavrin::Util::EngineLib {

// All but the due time belongs to the queue's lock.
class NTimer::NTimerInfo : public ITimerInfo {
public:
    NTimerInfo(DateTime timeToExecuteAt, Callback<void()> callback)
        : timeToExecuteAt(timeToExecuteAt), callback(std::move(callback)) {
        if (!this->callback)
            throw ArgumentNullException("callback");
    }

    bool IsAlive() const override;
    void Terminate(bool executeCallback) override;

    // False when it doesn't run again.
    virtual bool RecalculateNextExecutionTime() { return false; }

    // The sort key of the queue: a change while queued would leave the list out of order.
    DateTime timeToExecuteAt; // changes only while it isn't queued
    Callback<void()> callback;
    bool isAlive = true;
};

class NTimer::NRepeatTimerInfo final : public NTimerInfo {
public:
    NRepeatTimerInfo(double duration, Callback<void()> callback)
        : NTimerInfo(BaseLib::NTime::Now().AddSeconds(duration), std::move(callback)), duration(duration) {}

    bool RecalculateNextExecutionTime() override {
        // Counts from the last due time, not from now, so delays don't add up: with a period of 2
        // s, a timer due at 10 that runs at 10.3 is next due at 12.
        timeToExecuteAt = timeToExecuteAt.AddSeconds(duration);
        return true;
    }

private:
    const double duration;
};

struct NTimer::State {
    using Timers = std::vector<Ptr<NTimerInfo>>;

    std::mutex mutex;
    BaseLib::OrderedList<Ptr<NTimerInfo>> timeQueue{[](const Ptr<NTimerInfo>& x, const Ptr<NTimerInfo>& y) {
        return x->timeToExecuteAt < y->timeToExecuteAt ? -1 : int(x->timeToExecuteAt > y->timeToExecuteAt);
    }};
    Timers listToExecuteInCurrentUpdate;
    Timers listToStartAgain;

    void TakeDueTimers();
    void Execute(const Ptr<NTimerInfo>& timer);
};

NTimer::State& NTimer::GetState() {
    static State& state = *new State;
    return state;
}

bool NTimer::NTimerInfo::IsAlive() const {
    const std::lock_guard lock(GetState().mutex);
    return isAlive;
}

void NTimer::NTimerInfo::Terminate(bool executeCallback) {
    Callback<void()> taken;
    {
        State& state = GetState();
        const std::lock_guard lock(state.mutex);
        // Taken out under the lock, so of two calls to Terminate only one can get the callback. It
        // runs after the lock is released, since it may use timers itself and the mutex isn't
        // recursive.
        taken = std::exchange(callback, nullptr);
        isAlive = false;
        state.timeQueue.RemoveAll([this](const Ptr<NTimerInfo>& timer) { return timer.Get() == this; });
    }
    if (executeCallback && taken)
        taken();
}

Ptr<NTimer::ITimerInfo> NTimer::Start(double delay, Callback<void()> callback) {
    return StartAt(BaseLib::NTime::Now().AddSeconds(delay), std::move(callback));
}

Ptr<NTimer::ITimerInfo> NTimer::StartAt(DateTime time, Callback<void()> callback) {
    return Add(MakePtr<NTimerInfo>(time, std::move(callback)));
}

Ptr<NTimer::ITimerInfo> NTimer::Repeat(double duration, Callback<void()> callback) {
    return Add(MakePtr<NRepeatTimerInfo>(duration, std::move(callback)));
}

Ptr<NTimer::ITimerInfo> NTimer::Add(Ptr<NTimerInfo> info) {
    State& state = GetState();
    const std::lock_guard lock(state.mutex);
    state.timeQueue.Add(info);
    return info;
}

void NTimer::TerminateAndClear(Ptr<ITimerInfo>& timer, bool executeCallback) {
    // The variable is emptied before the callback can run, so a new timer that the callback stores
    // there is kept.
    if (const Ptr<ITimerInfo> taken = std::exchange(timer, nullptr))
        taken->Terminate(executeCallback);
}

void NTimer::Initialize() {
    NEngineEvents::Update().Subscribe(Bind<&NTimer::OnUpdate>());
}

void NTimer::OnUpdate() {
    State& state = GetState();
    state.TakeDueTimers();
    for (const Ptr<NTimerInfo>& timer : state.listToExecuteInCurrentUpdate)
        state.Execute(timer);
    state.listToExecuteInCurrentUpdate.clear();

    if (state.listToStartAgain.empty())
        return;
    const std::lock_guard lock(state.mutex);
    // Only now, so a repeating timer runs once per update however late it is. One that was
    // terminated while in this list is queued all the same; when due, it has no callback and isn't
    // alive, and Execute drops it.
    state.timeQueue.AddRange(state.listToStartAgain);
    state.listToStartAgain.clear();
}

void NTimer::State::TakeDueTimers() {
    const std::lock_guard lock(mutex);
    if (timeQueue.Count() == 0)
        return;
    const DateTime now = BaseLib::NTime::Now();
    for (const Ptr<NTimerInfo>& timer : timeQueue) {
        if (timer->timeToExecuteAt > now)
            break;
        listToExecuteInCurrentUpdate.push_back(timer);
    }
    // The list was empty before the loop, so its size is the number of timers taken from the
    // front. With due times 3, 5 and 9 at time 6, two are taken and indices 0 and 1 removed.
    timeQueue.RemoveRange(0, int(listToExecuteInCurrentUpdate.size()));
}

void NTimer::State::Execute(const Ptr<NTimerInfo>& timer) {
    Callback<void()> callback;
    {
        const std::lock_guard lock(mutex);
        // A copy, because Terminate may clear the member while the callback runs.
        callback = timer->callback;
    }
    bool hasFailed = false;
    try {
        if (callback)
            callback();
    } catch (...) {
        hasFailed = true;
        NLog::CurrentFatalError("Exception thrown while executing NTimer callback.");
    }

    const std::lock_guard lock(mutex);
    // Stopped meanwhile, maybe by its own callback.
    if (!timer->isAlive)
        return;
    // The next time is worked out last, and only for a timer that goes on. A one-time timer
    // answers false here and so ends.
    timer->isAlive = !hasFailed && !callback.IsTargetGone() && timer->RecalculateNextExecutionTime();
    if (timer->isAlive)
        listToStartAgain.push_back(timer);
}

} // namespace Kavrin::Util::EngineLib
