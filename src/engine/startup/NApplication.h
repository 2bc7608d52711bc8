#pragma once

#include "platform/device/Folders.h"

namespace Kavrin::Util::EngineLib {

// Facts about the running program that every thread may read.
struct NApplication {
    static constexpr bool IsPlaying = true;
    static constexpr bool IsEditor = false;
    static constexpr bool IsBatchMode = false;

    static const std::filesystem::path& DataPath() { return Folders::Get().application; }
    static const std::filesystem::path& StreamingAssetsPath() { return Folders::Get().packagedContent; }
    static const std::filesystem::path& PersistentDataPath() { return Folders::Get().gameData; }
    static const std::filesystem::path& TemporaryCachePath() { return Folders::Get().temporary; }

    // Settles them. On the main thread, before others read them.
    static void Init() { Folders::Get(); }
};

} // namespace Kavrin::Util::EngineLib
