#pragma once

#include "platform/audio/Sound.h"

#include <mutex>
#include <span>

// Adds up what sounds at the same time. The main thread says what, and whoever plays or records it takes the result.
class AudioMixer {
public:
    static constexpr int Rate = 44100;

    using VoiceId = unsigned; // 0 is none

    static AudioMixer& Get();

    // Volumes go from 0 to 2.
    VoiceId Play(const Sound& sound, float volume, bool loops);
    // All of these do nothing for a voice that has ended.
    void SetVolume(VoiceId voice, float volume);
    void SetLooping(VoiceId voice, bool value);
    // It goes on from where it was.
    void SetPaused(VoiceId voice, bool value);
    void Stop(VoiceId voice);
    bool IsPlaying(VoiceId voice); // false while it is paused

    // The next samples, left and right in turn. Those who can't wait get silence in place of what isn't read yet.
    void Render(std::span<float> output, bool canWait);

private:
    struct Voice {
        VoiceId id = 0;
        std::shared_ptr<const SoundSamples> samples;
        double position = 0;
        float volume = 1; // what it is heading for
        float gain = 1;   // what it has now: jumps would click
        bool loops = false;
        bool isPaused = false;
        bool isStopped = false;
        bool isOver = false;
    };

    Voice* Find(VoiceId id);
    static void Add(Voice& voice, std::span<float> output, bool canWait);

    std::mutex mutex;
    std::vector<Voice> voices;
    VoiceId lastId = 0;
};
