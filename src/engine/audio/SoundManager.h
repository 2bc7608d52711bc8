#pragma once

#include "engine/singletons/GenericBehaviourSingleton.h"
#include "platform/audio/AudioSource.h"

namespace Kavrin::Audio {

// Plays the game's sounds over one another, and one piece of music in the background, as far as the player wants to hear
// them. Start-up makes it from its template.
class SoundManager final : public Util::Singleton::GenericBehaviourSingleton<SoundManager> {
public:
    // Whether the player has switched sound on. Start-up connects it; until then nothing sounds.
    inline static Callback<bool()> SoundEnabled;
    // Whether there has been one.
    inline static bool SoundInitialized = false;

    // Volumes go up to 2.
    void Play(const Ref<Sound>& clip, float volume);

    // With sound off it only remembers the clip.
    void PlayBackgroundMusicLoop(const Ref<Sound>& clip, float volume);
    void StopBackgroundMusicLoop();
    void UpdateBackgroundMusicVolume(float volume);
    float BackgroundMusicVolume() const { return audioSourceBackgroundMusic->Volume(); }
    void PauseBackgroundMusic();
    // Goes on when it played before the pause.
    void UnpauseBackgroundMusic();
    // After the player has switched sound on or off.
    void UpdateAudioSources();

protected:
    void HandleWake() override;
    void Init() override;

private:
    static bool IsSoundEnabled() { return SoundEnabled && SoundEnabled(); }

    Ref<AudioSource> audioSource;
    Ref<AudioSource> audioSourceBackgroundMusic;
    bool wasPlayingWhenPaused = false;

    REFLECTED(SoundManager);
};

} // namespace Kavrin::Audio
