#pragma once

#include "platform/device/Folders.h"

namespace Kavrin::Util::EngineLib {

// Facts about the running program that every thread may read.
struct NApplication {
    static constexpr bool IsPlaying = true;
    static constexpr bool IsEditor = false;
    static constexpr bool IsBatchMode = false;

    // The application package, a ZIP file.
    static std::filesystem::path DataPath() { return Folders::Get().package / "game.zip"; }
    // In there. AssetBundle::Load takes such paths.
    static std::filesystem::path StreamingAssetsPath() { return DataPath() / "assets"; }
    static const std::filesystem::path& PersistentDataPath() { return Folders::Get().gameData; }
    static const std::filesystem::path& TemporaryCachePath() { return Folders::Get().temporary; }

    // Settles them. On the main thread, before others read them.
    static void Init() { Folders::Get(); }
};

} // namespace Kavrin::Util::EngineLib
