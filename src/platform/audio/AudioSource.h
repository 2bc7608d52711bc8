#pragma once

#include "platform/audio/AudioMixer.h"
#include "platform/scene/Component.h"

// Plays one sound of its own, such as music, and any number of short ones beside it.
class AudioSource final : public Component {
public:
    const Ref<Sound>& Clip() const { return clip; }
    // Another one ends what plays, and is silent until Play.
    void SetClip(const Ref<Sound>& value);
    // Of everything that it plays, also now. Up to 2.
    float Volume() const { return volume; }
    void SetVolume(float value);
    bool Loops() const { return loops; }
    void SetLoops(bool value);

    // From the start, or after a pause from where it was.
    void Play();
    void Pause();
    void Stop();
    bool IsPlaying() const;

    // Once, over all that sounds already. Its volume counts times that of the source.
    void PlayOneShot(const Ref<Sound>& sound, float volumeScale = 1);

    // The short ones that sound now. For tests.
    std::vector<Ref<Sound>> OneShots() const;

protected:
    void HandleDisable() override;
    void HandlePause(bool isPaused) override;

private:
    struct OneShot {
        AudioMixer::VoiceId voice = 0;
        float volumeScale = 1;
        Ref<Sound> sound;
    };

    Ref<Sound> clip;
    float volume = 1;
    bool loops = false;

    AudioMixer::VoiceId voice = 0;
    bool isPaused = false;
    std::vector<OneShot> oneShots;

    REFLECTED(AudioSource);
};

// Where the player's ears are. Sounds here come from no place, so it makes no difference to them.
class AudioListener final : public Component {
    REFLECTED(AudioListener);
};
