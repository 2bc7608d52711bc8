/*
 * Wraps a C++ coroutine as a RoutineObject, so that Step resumes it up to its next co_yield and
 * Current tells what it yielded there.
 */
#include "platform/scene/Routine.h"

#include "platform/base/Exception.h"

const RoutineValue& RoutineObject::Current() const {
    static const RoutineValue none;
    return none;
}

class CoroutineObject final : public RoutineObject, public std::enable_shared_from_this<CoroutineObject> {
public:
    using Handle = std::coroutine_handle<Routine::promise_type>;

    explicit CoroutineObject(Handle handle) : handle(handle) {}
    // The coroutine suspends at its end too, so its frame lives until it is destroyed here.
    ~CoroutineObject() override { handle.destroy(); }

    bool Step() override {
        if (isRunning)
            throw InvalidOperationException("A routine can't step itself");
        // Resuming a finished coroutine is undefined behaviour. Free functions have no object link
        // set and skip the second check.
        if (handle.done() || (handle.promise().object.IsSet() && !handle.promise().object.IsAlive()))
            return false;
        const auto keep = shared_from_this(); // the step may drop the last reference
        isRunning = true;
        handle.promise().current = {};
        handle.resume();
        isRunning = false;
        // Rethrown only after isRunning is reset, and only once: the next Step returns false.
        if (const std::exception_ptr error = std::exchange(handle.promise().error, nullptr))
            std::rethrow_exception(error);
        return !handle.done();
    }

    const RoutineValue& Current() const override { return handle.promise().current; }

private:
    Handle handle;
    bool isRunning = false;
};

Routine Routine::promise_type::get_return_object() {
    return Routine(Ptr<RoutineObject>(MakePtr<CoroutineObject>(CoroutineObject::Handle::from_promise(*this))));
}
