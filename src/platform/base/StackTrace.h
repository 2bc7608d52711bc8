#pragma once

#include <string>
#include <vector>

// One frame of a call stack, readable.
struct StackFrame {
    std::string typeName;   // with its namespaces, "Kavrin::Util::BaseLib::NDelegate"; empty for free functions
    std::string methodName; // "Dispatch"
    std::vector<std::string> parameterTypes;
    std::string file;
    int line = 0;
};

// A line per frame: "Type.Method (parameters) (at file:line)".
std::string ToString(const std::vector<StackFrame>& frames);

// A captured call stack: a list of addresses. Names and lines are looked up only by Resolve.
class StackTrace {
public:
    StackTrace() = default;

    // The frames above the caller, without `skip` more of them; at most `most` when that is above 0.
    static StackTrace Capture(int skip = 0, int most = 0);

    bool IsEmpty() const { return addresses.empty(); }
    const std::vector<void*>& Addresses() const { return addresses; }
    void Append(const StackTrace& other) { addresses.insert(addresses.end(), other.addresses.begin(), other.addresses.end()); }

    std::vector<StackFrame> Resolve() const;
    std::string ToString() const { return ::ToString(Resolve()); }

private:
    std::vector<void*> addresses;
};
