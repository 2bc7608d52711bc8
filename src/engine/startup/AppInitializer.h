#pragma once

#include <string_view>

namespace Kavrin::Util::AppInitialization {

// The start of the game, in two phases that run once each. Their steps stand in the class AppInitializerExecutor, which
// lies above everything and is found by its name; where it is missing, there is nothing to do.
class AppInitializer {
public:
    static constexpr std::string_view ExecutorClassName = "AppInitializerExecutor";
    static constexpr std::string_view InitializeNonMainThreadStuffMethodName = "InitializeNonMainThreadStuff";
    static constexpr std::string_view InitializeMainThreadStuffMethodName = "InitializeMainThreadStuff";

    // The program's first call, on its main thread, before any scene is loaded.
    static void Start();

    // Fills the registry of replaceable classes. Its first reader calls it, too.
    static void InitializeNonMainThreadStuff();
    static void InitializeMainThreadStuff();
    static bool InitializationOfNonMainThreadStuffInProgress();
    static bool InitializationOfMainThreadStuffInProgress();

    // False everywhere before Start.
    static bool AmIOnMainThread();
};

} // namespace Kavrin::Util::AppInitialization
