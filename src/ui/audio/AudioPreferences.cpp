/*
 * Stores the two sound switches and tells the audio system of them by events. Each setter stores
 * first, because the posting method reads the stored value back.
 */
#include "ui/audio/AudioPreferences.h"

#include "engine/audio/AudioSystem.h"
#include "engine/frame/NEngineEvents.h"

using Kavrin::Audio::AudioSystem;
using Kavrin::Util::EngineLib::NEngineEvents;

DESCRIBE(AudioPreferences) {
    type.Base<Kavrin::Util::Singleton::GenericBehaviourSingletonBase>();
}

void AudioPreferences::Init() {
    GenericBehaviourSingleton::Init();
    // Quitting counts too, so that a passing silence isn't left behind as the stored preference.
    NEngineEvents::ApplicationQuit().Subscribe(Bind<&AudioPreferences::BringMusicBack>(this));
    NEngineEvents::ApplicationEnteredForeground().Subscribe(Bind<&AudioPreferences::BringMusicBack>(this));
}

void AudioPreferences::BringMusicBack() {
    // exchange empties the kept value, so the music is restored once and a later event changes
    // nothing.
    if (const std::optional<bool> before = std::exchange(previousGlobalMusicEnabled, std::nullopt))
        SetGlobalMusicEnabled(*before);
}

void AudioPreferences::SetGlobalMusicEnabled(bool value) {
    globalMusicEnabled.SetValue(value);
    PostGlobalMusicPreference();
}
void AudioPreferences::SetGlobalSFXEnabled(bool value) {
    globalSFXEnabled.SetValue(value);
    PostGlobalSFXPreference();
}

void AudioPreferences::PostGlobalMusicPreference() const {
    AudioSystem::PostEvent(GlobalMusicEnabled() ? "GLOBAL_AUDIOOPTIONS_MUSIC_ENABLED" : "GLOBAL_AUDIOOPTIONS_MUSIC_DISABLED");
}
void AudioPreferences::PostGlobalSFXPreference() const {
    AudioSystem::PostEvent(GlobalSFXEnabled() ? "GLOBAL_AUDIOOPTIONS_SFX_ENABLED" : "GLOBAL_AUDIOOPTIONS_SFX_DISABLED");
}
