/*
 * Records where a program is and later turns that into readable text. Capture stores only raw
 * return addresses, and Resolve does the slow part on request. For each address ResolveFrames asks
 * libbacktrace twice, for source lines with inlined calls and then for the linker's symbol, and
 * ReadSignature splits the demangled names. ToString prints the frames one per line.
 */
#include "platform/base/StackTrace.h"

#include "platform/base/TypeName.h"

#include <algorithm>
#include <backtrace.h>
#include <cxxabi.h>
#include <execinfo.h>
#include <filesystem>
#include <memory>
#include <mutex>

namespace {

constexpr int MostFrames = 64;

// Created once, on first use, and kept for the whole run, because libbacktrace caches what it
// reads in it and has no call to free it. The 1 allows use from several threads.
backtrace_state* SymbolState() {
    static backtrace_state* const state = backtrace_create_state(
        nullptr, 1, [](void*, const char*, int) {}, nullptr);
    return state;
}

std::string Demangle(const char* symbol) {
    int status = 0;
    // The demangler allocates its result with malloc, hence std::free. Names that aren't mangled,
    // such as main, fail and are returned as they are.
    const std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(symbol, nullptr, nullptr, &status), std::free);
    return status == 0 && text ? text.get() : symbol;
}

// Where the last top-level "::" of a qualified name stands, angle brackets and parentheses skipped.
std::size_t LastScope(const std::string& name) {
    int depth = 0;
    std::size_t found = std::string::npos;
    for (std::size_t i = 0; i < name.size(); ++i) {
        const char c = name[i];
        if (c == '<' || c == '(' || c == '{')
            ++depth;
        else if (c == '>' || c == ')' || c == '}')
            --depth;
        else if (c == ':' && depth == 0 && i + 1 < name.size() && name[i + 1] == ':')
            found = i++;
    }
    return found;
}

// The parenthesis that opens the parameter list: the last one at depth 0.
std::size_t ParameterStart(const std::string& signature) {
    int depth = 0;
    // Reading backwards passes a trailing const and finds the right pair in "Call::operator()(int)
    // const": the parenthesis before int, not the one in the operator's name.
    for (std::size_t i = signature.size(); i-- > 0;) {
        if (signature[i] == ')')
            ++depth;
        else if (signature[i] == '(' && --depth == 0)
            return i;
    }
    return std::string::npos;
}

std::vector<std::string> SplitParameters(const std::string& list) {
    std::vector<std::string> parameters;
    int depth = 0;
    std::string current;
    for (const char c : list) {
        if (c == '<' || c == '(')
            ++depth;
        if (c == '>' || c == ')')
            --depth;
        // Commas inside brackets don't separate: "int, std::map<int, float>" gives two parameters.
        // The blank after a separating comma is dropped because current is still empty then.
        if (c == ',' && depth == 0) {
            parameters.push_back(std::move(current));
            current.clear();
        } else if (c != ' ' || !current.empty()) {
            current += c;
        }
    }
    if (!current.empty())
        parameters.push_back(std::move(current));
    return parameters;
}

StackFrame ReadSignature(const std::string& signature) {
    StackFrame frame;
    std::string name = signature;
    if (const std::size_t start = ParameterStart(signature); start != std::string::npos) {
        const std::size_t end = signature.rfind(')');
        frame.parameterTypes = SplitParameters(signature.substr(start + 1, end - start - 1));
        name = signature.substr(0, start);
    }
    const std::size_t scope = LastScope(name);
    if (scope == std::string::npos) {
        frame.methodName = name;
        return frame;
    }
    // "Shop::Popup::Close" gives the type "Shop::Popup" and the method "Close". For "void
    // Popup::Show<int>" the type is first "void Popup", and the step below cuts it to "Popup". A
    // blank behind a bracket, as in "Map<int, float>", is left alone.
    frame.typeName = name.substr(0, scope);
    frame.methodName = name.substr(scope + 2);
    // A template function's text starts with its return type.
    if (const std::size_t blank = frame.typeName.find(' '); blank != std::string::npos && frame.typeName.find('<') > blank &&
                                                            frame.typeName.find('(') > blank)
        frame.typeName.erase(0, blank + 1);
    return frame;
}

// The call at an address, and the calls around it that the compiler put into the same function.
std::vector<StackFrame> ResolveFrames(void* address) {
    // A return address points behind the call.
    const auto counter = reinterpret_cast<std::uintptr_t>(address) - 1;
    const auto ignoreError = [](void*, const char*, int) {};
    std::vector<StackFrame> frames;
    backtrace_pcinfo(
        SymbolState(), counter,
        [](void* data, std::uintptr_t, const char* file, int line, const char* function) {
            StackFrame frame = function ? ReadSignature(Demangle(function)) : StackFrame();
            frame.file = file ? file : "";
            frame.line = line;
            static_cast<std::vector<StackFrame>*>(data)->push_back(std::move(frame));
            // Zero asks for the next enclosing inlined call; another value would end the walk.
            return 0;
        },
        ignoreError, &frames);
    // The linker's names are complete, and there when there are no line numbers.
    backtrace_syminfo(
        SymbolState(), counter,
        [](void* data, std::uintptr_t, const char* symbol, std::uintptr_t, std::uintptr_t) {
            if (!symbol)
                return;
            auto& found = *static_cast<std::vector<StackFrame>*>(data);
            // Without line information there is no frame yet, so an empty one is added to take the
            // name.
            if (found.empty())
                found.emplace_back();
            StackFrame frame = ReadSignature(Demangle(symbol));
            frame.file = std::move(found.back().file);
            frame.line = found.back().line;
            // Inlined calls come innermost first, so the last frame is the real function that the
            // symbol names. Only its name and parameters are replaced; file and line are kept.
            found.back() = std::move(frame);
        },
        ignoreError, &frames);
    return frames;
}

// Compilers note sources from the build's folder.
std::string FromWorkingFolder(std::string file) {
    std::error_code error;
    const std::string folder = std::filesystem::current_path(error).string() + "/";
    if (file.starts_with(folder))
        file.erase(0, folder.size());
    // A build in a subfolder notes "../src/Popup.cpp", which becomes "src/Popup.cpp".
    while (file.starts_with("../"))
        file.erase(0, 3);
    return file;
}

} // namespace

// Must not be inlined, or the return address would belong to the caller's caller and the trace
// would start too late.
[[gnu::noinline]] StackTrace StackTrace::Capture(int skip, int most) {
    void* frames[MostFrames];
    void** const end = frames + backtrace(frames, MostFrames);
    // Sanitizers put frames of their own in between, so the caller is looked for.
    void** const caller = std::find(frames, end, __builtin_return_address(0));
    // When the caller isn't found, caller equals end and the trace is empty. Both limits are cut
    // to the frames there are: with 10 frames from the caller on, skip 2 and most 3 keep the third
    // to the fifth. Zero or less for most means no limit.
    void** const first = caller + std::min<std::ptrdiff_t>(std::max(skip, 0), end - caller);
    void** const last = most > 0 ? first + std::min<std::ptrdiff_t>(most, end - first) : end;
    StackTrace trace;
    trace.addresses.assign(first, last);
    return trace;
}

std::vector<StackFrame> StackTrace::Resolve() const {
    // One thread reads the program's line numbers, and the others find them read.
    static std::mutex& mutex = *new std::mutex;
    // The mutex is never deleted, so a trace can still be resolved while static objects are
    // destroyed at exit.
    const std::lock_guard lock(mutex);
    std::vector<StackFrame> frames;
    for (void* address : addresses)
        for (StackFrame& frame : ResolveFrames(address))
            if (!frame.file.starts_with("/usr/include/c++/")) // how std::function gets to its function helps nobody
                frames.push_back(std::move(frame));
    return frames;
}

std::string ToString(const std::vector<StackFrame>& frames) {
    std::string text;
    for (const StackFrame& frame : frames) {
        // Frames with neither name nor file would only leave blank lines.
        if (frame.methodName.empty() && frame.file.empty())
            continue;
        text += text.empty() ? "" : "\n";
        if (!frame.methodName.empty()) {
            text += ReadableName(frame.typeName + (frame.typeName.empty() ? "" : "::") + frame.methodName) + " (";
            for (std::size_t i = 0; i < frame.parameterTypes.size(); ++i)
                text += (i ? ", " : "") + ReadableName(frame.parameterTypes[i]);
            text += ")";
        }
        if (frame.file.empty())
            continue;
        // A line number of zero or less means unknown and is left out, so the text ends in "(at
        // src/Popup.cpp)" instead of "(at src/Popup.cpp:12)".
        const std::string line = frame.line > 0 ? ":" + std::to_string(frame.line) : "";
        text += (frame.methodName.empty() ? "(at " : " (at ") + FromWorkingFolder(frame.file) + line + ")";
    }
    return text;
}
