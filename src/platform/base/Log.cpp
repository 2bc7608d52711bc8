/*
 * Passes log entries to stderr and to registered callbacks, one entry at a time under a
 * process-wide lock. The public functions differ only in the level and text they give to Write,
 * which does the delivery on the calling thread, so a slow sink holds up other threads that log.
 * LogCollector is one such sink, keeping copies of the entries in a list with a lock of its own.
 */
#include "platform/base/Log.h"

#include "platform/base/Exception.h"

#include <algorithm>
#include <cstdio>
#include <mutex>
#include <vector>

namespace {

struct SinkEntry {
    EngineLog::Sink sink;
    void* data;

    bool operator==(const SinkEntry&) const = default;
};

struct LogState {
    // Recursive: a sink may log.
    std::recursive_mutex mutex;
    std::vector<SinkEntry> sinks;
    bool console = true;
};

LogState& GetState() {
    // Never freed, so that destructors of static objects can still log while the process exits.
    static LogState& state = *new LogState;
    return state;
}

void Write(const LogEntry& entry) {
    LogState& state = GetState();
    const std::lock_guard lock(state.mutex);
    if (state.console) {
        // Indexed by LogLevel, so the order must follow that enum.
        static constexpr const char* Prefixes[] = {"", "warning: ", "error: ", "exception: "};
        std::fprintf(stderr, "%s%s\n", Prefixes[int(entry.level)], entry.text.c_str());
    }
    // Iterates over a copy, because a sink may add or remove sinks on this thread, which would
    // invalidate iterators into the list. A sink removed during the round is still called in it.
    const std::vector<SinkEntry> sinks = state.sinks;
    for (const SinkEntry& sink : sinks)
        sink.sink(entry, sink.data);
}

} // namespace

namespace EngineLog {

void Info(const std::string& text, const Object* context) {
    Write({LogLevel::Info, text, context});
}

void Warning(const std::string& text, const Object* context) {
    Write({LogLevel::Warning, text, context});
}

void Error(const std::string& text, const Object* context) {
    Write({LogLevel::Error, text, context});
}

void Exception(const std::exception& exception, const Object* context) {
    Write({LogLevel::Exception, Describe(exception), context, &exception});
}

void Exception(const std::exception& exception, const std::string& message, const Object* context) {
    Write({LogLevel::Exception, ClassNameOf(exception) + ": " + message, context, &exception});
}

void CurrentException(const Object* context) {
    try {
        // Rethrows to find out the type. With no exception being handled, this ends the process
        // through std::terminate.
        throw;
    } catch (const std::exception& exception) {
        Exception(exception, context);
    } catch (...) {
        Error("An error of an unknown kind was thrown", context);
    }
}

void AddSink(Sink sink, void* data) {
    LogState& state = GetState();
    const std::lock_guard lock(state.mutex);
    state.sinks.push_back({sink, data});
}

void RemoveSink(Sink sink, void* data) {
    LogState& state = GetState();
    const std::lock_guard lock(state.mutex);
    // Removes every equal pair, so one call undoes repeated additions of the same sink and data.
    std::erase(state.sinks, SinkEntry{sink, data});
}

void SetConsole(bool enabled) {
    LogState& state = GetState();
    const std::lock_guard lock(state.mutex);
    state.console = enabled;
}

} // namespace EngineLog

struct LogCollector::State {
    mutable std::mutex mutex;
    std::vector<Line> lines;

    // Runs with the log's lock held and then takes the collector's. Code that holds the
    // collector's lock must therefore not log, or two threads could block each other.
    static void Collect(const LogEntry& entry, void* data) {
        auto& state = *static_cast<State*>(data);
        const std::lock_guard lock(state.mutex);
        state.lines.push_back({entry.level, entry.text});
    }
};

LogCollector::LogCollector() : state(new State) {
    EngineLog::AddSink(&State::Collect, state);
}

LogCollector::~LogCollector() {
    // Must come before the delete: it waits for a delivery running on another thread, after which
    // no new one can reach the state.
    EngineLog::RemoveSink(&State::Collect, state);
    delete state;
}

std::vector<LogCollector::Line> LogCollector::Lines() const {
    const std::lock_guard lock(state->mutex);
    return state->lines;
}

int LogCollector::Count(LogLevel level) const {
    // Counts in a copy, so the lock is held only while copying.
    const auto lines = Lines();
    return int(std::count_if(lines.begin(), lines.end(), [level](const Line& line) { return line.level == level; }));
}

bool LogCollector::Contains(const std::string& text) const {
    const auto lines = Lines();
    return std::any_of(lines.begin(), lines.end(),
                       [&text](const Line& line) { return line.text.find(text) != std::string::npos; });
}

void LogCollector::Clear() {
    const std::lock_guard lock(state->mutex);
    state->lines.clear();
}
