#pragma once

#include "platform/base/Object.h"

#include <exception>
#include <string>
#include <vector>

enum class LogLevel { Info, Warning, Error, Exception };

struct LogEntry {
    LogLevel level = LogLevel::Info;
    std::string text;
    const Object* context = nullptr;      // the object that the entry is about, for the length of the call
    const std::exception* error = nullptr; // with LogLevel::Exception
};

// The engine's log. Usable from every thread. Entries go to the standard error output and to every sink.
namespace EngineLog {

void Info(const std::string& text, const Object* context = nullptr);
void Warning(const std::string& text, const Object* context = nullptr);
void Error(const std::string& text, const Object* context = nullptr);
void Exception(const std::exception& exception, const Object* context = nullptr);
// With another message than its own.
void Exception(const std::exception& exception, const std::string& message, const Object* context = nullptr);
// The exception that is being handled: for catch (...) blocks.
void CurrentException(const Object* context = nullptr);

using Sink = void (*)(const LogEntry& entry, void* data);
void AddSink(Sink sink, void* data = nullptr);
void RemoveSink(Sink sink, void* data = nullptr);
// Whether entries also go to the standard error output; on at the start.
void SetConsole(bool enabled);

} // namespace EngineLog

// Collects what is logged while it lives. Tests and tools look at it.
class LogCollector {
public:
    struct Line {
        LogLevel level;
        std::string text;
    };

    LogCollector();
    ~LogCollector();
    LogCollector(const LogCollector&) = delete;

    std::vector<Line> Lines() const;
    int Count(LogLevel level) const;
    // Whether a line holds the text.
    bool Contains(const std::string& text) const;
    void Clear();

private:
    struct State;
    State* state;
};
