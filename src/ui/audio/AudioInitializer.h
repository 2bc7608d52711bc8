#pragma once

#include "platform/base/Reflect.h"
#include "core/delegates/NDelegate.h"
#include "engine/components/BehaviourProxy.h"

#include <optional>

// Starts the sounds of an audio middleware, should the game get one. `ftue`: the first run, which has only the sounds of
// the package.
class AudioInitializer {
public:
    static bool IsInitialized() { return true; } // nobody waits for a middleware
    static void SetIsInitialized(bool value);
    inline static Kavrin::Util::BaseLib::NDelegate<bool> OnIsInitializedChanged;

    static void Initialize() {}
    static bool SwitchMode([[maybe_unused]] bool ftue, [[maybe_unused]] bool skipLoginSound) { return true; }
    static void SwitchModeInternal(bool ftue, bool skipLoginSound);
    // Notices when all banks are on the device.
    static void Update();
    static bool AllBanksLoadedCalled() { return allBanksLoadedCalled; }
    // Start-up tells here whether what the first run needs is downloaded.
    inline static Callback<bool()> IsFirstRunFetched;

private:
    inline static bool isInitialized = false;
    inline static std::optional<bool> isFtue;
    inline static bool allBanksLoadedCalled = false;

    REFLECTED(AudioInitializer);
};

// Loads the middleware's sound banks among the raw files of the bundles, once for each mode.
class AudioResourcesLoader {
public:
    static void LoadMainSounds(bool ftue);

private:
    inline static bool allFTUESoundsLoaded = false;
    inline static bool allNFTUESoundsLoaded = false;
};

// Put into a scene to hear a middleware without the rest of the game.
class TestAudioInitializer final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleWake() override;

    REFLECTED(TestAudioInitializer);
};
