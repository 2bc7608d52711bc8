#pragma once

#include "platform/base/Lifetime.h"
#include "platform/base/Ptr.h"
#include "platform/base/Reflect.h"

#include <coroutine>
#include <exception>
#include <memory>
#include <type_traits>
#include <variant>

class RunningRoutine;

// Waits that a routine can ask for.
struct WaitForSeconds {
    float seconds = 0; // of game time
};
struct WaitForRealSeconds {
    float seconds = 0;
};
struct WaitForEndOfFrame {};

// Something that is run step by step. Each step goes on to the next wait.
class RoutineObject;

// What a routine waits for: nothing means the next frame, another routine that this one ends. A value of any other type
// means the next frame, too; those who step routines by hand may want to know it.
using RoutineValue = std::variant<std::monostate, WaitForSeconds, WaitForRealSeconds, WaitForEndOfFrame,
                                  Ptr<RoutineObject>, Ptr<RunningRoutine>, Value>;

class RoutineObject {
public:
    virtual ~RoutineObject() = default;

    // False when it has ended.
    virtual bool Step() = 0;
    virtual const RoutineValue& Current() const;
};

// A wait that is asked once per frame and lets go in the first frame in which it says no.
class WaitInstruction : public RoutineObject {
public:
    virtual bool KeepWaiting() = 0;

    bool Step() final { return KeepWaiting(); }
};

// Thrown by a wait that nobody will ever end: its routine ends there, without a report.
struct RoutineAbandoned {};

// What coroutines return:
//
//     Routine Popup::CloseAfterSound() {
//         co_yield WaitForSeconds(0.5f);   // or nullptr: the next frame
//         co_yield FadeOut();              // another routine, until it ends
//         Close();
//     }
//
// It begins with the first step. A member function of an object that is gone isn't resumed. Write routines as member
// functions, or as free functions that take their arguments by value: a capturing lambda goes before its coroutine does.
// Choose between two routines before the co_yield: g++ 12 destroys both sides of a "?:" in it.
class [[nodiscard]] Routine {
public:
    Routine() = default;
    Routine(Ptr<RoutineObject> object) : object(std::move(object)) {}
    template <class T>
        requires std::is_convertible_v<T*, RoutineObject*>
    Routine(const Ptr<T>& object) : object(object) {}

    bool Step() const { return object->Step(); }
    const RoutineValue& Current() const { return object->Current(); }

    explicit operator bool() const { return bool(object); }
    const Ptr<RoutineObject>& GetObject() const { return object; }

    class promise_type;

private:
    Ptr<RoutineObject> object;
};

// A routine that the frame loop runs.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(Ptr<RunningRoutine> running) : running(std::move(running)) {}

    bool IsRunning() const;
    void Stop() const;

    const Ptr<RunningRoutine>& GetRunning() const { return running; }
    friend bool operator==(const RoutineHandle&, const RoutineHandle&) = default;

private:
    Ptr<RunningRoutine> running;
};

class Routine::promise_type {
public:
    // Takes the function's arguments; a member function's first one is its object.
    template <class... Arguments>
    explicit promise_type(Arguments&... arguments) {
        NoteObject(arguments...);
    }

    Routine get_return_object();
    std::suspend_always initial_suspend() const noexcept { return {}; }
    std::suspend_always final_suspend() const noexcept { return {}; }
    void unhandled_exception() { error = std::current_exception(); }
    void return_void() const {}

    template <class T>
    std::suspend_always yield_value(T&& value) {
        using Yielded = std::decay_t<T>;
        if constexpr (std::is_null_pointer_v<Yielded>)
            current = std::monostate();
        else if constexpr (std::is_convertible_v<T, Routine>)
            current = Routine(value).GetObject();
        else if constexpr (std::is_same_v<Yielded, RoutineHandle>)
            current = value.GetRunning();
        else if constexpr (std::is_same_v<Yielded, WaitForSeconds> || std::is_same_v<Yielded, WaitForRealSeconds> ||
                           std::is_same_v<Yielded, WaitForEndOfFrame>)
            current = value;
        else if constexpr (std::is_convertible_v<T, std::string>)
            current = Value::Of(std::string(value));
        else
            current = Value::Of(Yielded(value));
        return {};
    }

private:
    friend class CoroutineObject;

    void NoteObject() {}
    template <class T, class... Others>
    void NoteObject(T& first, Others&...) {
        if constexpr (requires { first.GetLifetime().GetLink(); })
            object = first.GetLifetime().GetLink();
    }

    RoutineValue current;
    std::exception_ptr error;
    Link object;
};
