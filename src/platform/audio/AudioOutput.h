#pragma once

#include "platform/audio/AudioMixer.h"

#include <string>
#include <vector>

// Brings the mixer's sound to the player. Without a device, or with a host that is stepped by hand, it goes on frame by
// frame in silence.
namespace AudioOutput {

// At the first sound.
void Start();
// While the game is in the background.
void SetPaused(bool value);

} // namespace AudioOutput

// Keeps what would be heard while it lives. For tests, whose host is stepped by hand.
class AudioRecorder {
public:
    AudioRecorder();
    ~AudioRecorder();
    AudioRecorder(const AudioRecorder&) = delete;

    double Length() const; // in seconds
    // From the beginning, left and right in turn.
    const std::vector<float>& Samples() const { return samples; }
    // The mean strength of a part: a full sine has 0.7.
    float Loudness(double from, double to) const;

private:
    friend struct AudioFrames;

    std::vector<float> samples;
};
