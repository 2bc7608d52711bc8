/*
 * Loads sound banks from the raw files of the bundles and starts the audio events.
 * SwitchModeInternal loads the banks of its mode first, so that they are there for the events it
 * posts, and passes on the music and effects preferences last. Update polls separately for the
 * first run's content.
 */
#include "ui/audio/AudioInitializer.h"

#include "content/bundles/AssetBundleConfiguration.h"
#include "content/bundles/AssetBundleManager.h"
#include "engine/audio/AudioSystem.h"
#include "engine/debug/Commands.h"
#include "platform/base/Log.h"
#include "settings/modules/OptionalModulesSettingsZU.h"
#include "ui/audio/AudioPreferences.h"

#include <algorithm>

using Kavrin::Audio::AudioSystem;

DESCRIBE(AudioInitializer) {
    type COMMANDS(AudioInitializer, SwitchMode);
}

DESCRIBE(TestAudioInitializer) {
    type.Base<BehaviourProxy>();
}

void AudioInitializer::SetIsInitialized(bool value) {
    // exchange returns the old value, so listeners hear only of real changes.
    if (std::exchange(isInitialized, value) != value)
        OnIsInitializedChanged.Dispatch(value);
}

void AudioInitializer::SwitchModeInternal(bool ftue, bool skipLoginSound) {
    AudioResourcesLoader::LoadMainSounds(ftue);
    AudioSystem::PostEvent("FLOW_NON_FTUE_START");
    if (!ftue && !skipLoginSound)
        AudioSystem::PostEvent("FLOW_LOGO_STINGER");
    SetIsInitialized(true);
    isFtue = ftue;
    AudioPreferences::Instance().PostGlobalMusicPreference();
    AudioPreferences::Instance().PostGlobalSFXPreference();
}

void AudioInitializer::Update() {
    // Once true it stays true and the callback isn't asked again. An unset callback counts as no.
    if (!allBanksLoadedCalled)
        allBanksLoadedCalled = (IsFirstRunFetched && IsFirstRunFetched()) || AssetBundleManager::SimulationMode();
}

static void LoadBank(const std::string& path) {
    if (const auto bytes = AssetBundleManager::LoadRawFile(path))
        AudioSystem::Load(path, *bytes);
}

void AudioResourcesLoader::LoadMainSounds(bool ftue) {
    // Each mode has its own flag. A missing Init bank leaves it false, so the next call tries
    // again.
    bool& isLoaded = ftue ? allFTUESoundsLoaded : allNFTUESoundsLoaded;
    const auto* const settings = OptionalModulesSettingsZU::Instance();
    if (isLoaded || (settings && settings->DoNotLoadAudio))
        return;
    auto files = AssetBundleConfiguration::I()->RawFilesConfig();
    const auto first = std::ranges::find_if(
        files, [](const auto& file) { return file.IsEmbedded && file.Type == "soundbank" && file.Name == "Init"; });
    if (first == files.end())
        return EngineLog::Warning("Audio middleware not set up.");
    // Has to happen before the partition, which reorders the list and may leave another file where
    // first points.
    LoadBank(first->Path);
    std::ranges::partition(files, [](const auto& file) { return file.Name.ends_with("meta"); });
    for (const auto& file : files)
        if (file.IsEmbedded == ftue && file.Name != "Init")
            LoadBank(file.Path);
    isLoaded = true;
}

void TestAudioInitializer::HandleWake() {
    BehaviourProxy::HandleWake();
    // A system that already runs keeps its logging settings.
    if (AudioSystem::IsInitialized())
        return;
    AudioInitializer::Initialize();
    AudioSystem::FullDebugLogging = false;
    AudioSystem::ParameterLogging = false;
    AudioSystem::EventLogging = true;
}
