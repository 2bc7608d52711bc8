/*
 * Plays one-shot sounds and looping music through two separate audio sources, so that starting or
 * stopping music leaves the sounds alone. Both sources must exist before anything plays, and Init
 * sees to that. The player's setting is asked anew when something is to start, while clip and
 * volume are stored regardless of it. UpdateAudioSources then brings the music in line after the
 * setting has changed.
 */
#include "engine/audio/SoundManager.h"

namespace Kavrin::Audio {

DESCRIBE(SoundManager) {
    type.Base<Util::Singleton::GenericBehaviourSingletonBase>()
        PRIVATE_FIELDS(SoundManager, audioSource, audioSourceBackgroundMusic);
}

void SoundManager::HandleWake() {
    GenericBehaviourSingleton::HandleWake();
    SoundInitialized = true;
}

// Whoever asks for it before start-up has made it from its template gets one that works, too.
void SoundManager::Init() {
    GenericBehaviourSingleton::Init();
    // Sources that the template brought along are kept; adding others would lose their settings.
    if (!audioSource)
        audioSource = GetSceneObject().AddComponent<AudioSource>();
    if (audioSourceBackgroundMusic)
        return;
    audioSourceBackgroundMusic = GetSceneObject().AddComponent<AudioSource>();
    audioSourceBackgroundMusic->SetLoops(true);
}

void SoundManager::Play(const Ref<Sound>& clip, float volume) {
    if (IsSoundEnabled())
        audioSource->PlayOneShot(clip, volume);
}

void SoundManager::PlayBackgroundMusicLoop(const Ref<Sound>& clip, float volume) {
    // Set even with sound off, so that UpdateAudioSources can start this clip later.
    audioSourceBackgroundMusic->SetVolume(volume);
    audioSourceBackgroundMusic->SetClip(clip);
    if (IsSoundEnabled())
        audioSourceBackgroundMusic->Play();
}

void SoundManager::StopBackgroundMusicLoop() {
    if (IsSoundEnabled())
        audioSourceBackgroundMusic->Stop();
}

void SoundManager::UpdateBackgroundMusicVolume(float volume) { audioSourceBackgroundMusic->SetVolume(volume); }

void SoundManager::PauseBackgroundMusic() {
    // Read before Pause, because afterwards the source no longer counts as playing.
    wasPlayingWhenPaused = audioSourceBackgroundMusic->IsPlaying();
    audioSourceBackgroundMusic->Pause();
}

void SoundManager::UnpauseBackgroundMusic() {
    if (wasPlayingWhenPaused)
        audioSourceBackgroundMusic->Play();
}

void SoundManager::UpdateAudioSources() {
    if (IsSoundEnabled())
        audioSourceBackgroundMusic->Play();
    else
        audioSourceBackgroundMusic->Stop();
}

} // namespace Kavrin::Audio
