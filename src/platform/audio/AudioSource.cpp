#include "platform/audio/AudioSource.h"

#include "platform/audio/AudioOutput.h"

DESCRIBE(AudioSource) {
    type.Base<Component>()
        PRIVATE_FIELDS(AudioSource, clip, volume, loops);
}

DESCRIBE(AudioListener) { type.Base<Component>(); }

void AudioSource::SetClip(const Ref<Sound>& value) {
    if (value == clip)
        return;
    Stop();
    clip = value;
}

void AudioSource::SetVolume(float value) {
    volume = value;
    AudioMixer::Get().SetVolume(voice, volume);
    for (const OneShot& shot : oneShots)
        AudioMixer::Get().SetVolume(shot.voice, volume * shot.volumeScale);
}

void AudioSource::SetLoops(bool value) {
    loops = value;
    AudioMixer::Get().SetLooping(voice, value);
}

void AudioSource::Play() {
    if (!clip || !IsEnabledAndActive())
        return;
    if (std::exchange(isPaused, false))
        return AudioMixer::Get().SetPaused(voice, false);
    AudioOutput::Start();
    AudioMixer::Get().Stop(voice);
    voice = AudioMixer::Get().Play(*clip, volume, loops);
}

void AudioSource::Pause() {
    if (!IsPlaying())
        return;
    isPaused = true;
    AudioMixer::Get().SetPaused(voice, true);
}

void AudioSource::Stop() {
    AudioMixer::Get().Stop(voice);
    isPaused = false;
}

bool AudioSource::IsPlaying() const { return AudioMixer::Get().IsPlaying(voice); }

void AudioSource::PlayOneShot(const Ref<Sound>& sound, float volumeScale) {
    if (!sound || !IsEnabledAndActive())
        return;
    AudioOutput::Start();
    std::erase_if(oneShots, [](const OneShot& shot) { return !AudioMixer::Get().IsPlaying(shot.voice); });
    oneShots.push_back({AudioMixer::Get().Play(*sound, volume * volumeScale, false), volumeScale, sound});
}

std::vector<Ref<Sound>> AudioSource::OneShots() const {
    std::vector<Ref<Sound>> sounds;
    for (const OneShot& shot : oneShots)
        if (AudioMixer::Get().IsPlaying(shot.voice))
            sounds.push_back(shot.sound);
    return sounds;
}

void AudioSource::HandleDisable() {
    Stop();
    for (const OneShot& shot : std::exchange(oneShots, {}))
        AudioMixer::Get().Stop(shot.voice);
}

void AudioSource::HandlePause(bool isGamePaused) { AudioOutput::SetPaused(isGamePaused); }
