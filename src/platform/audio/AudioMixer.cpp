#include "platform/audio/AudioMixer.h"

#include <algorithm>
#include <cmath>

namespace {

// From silence to full volume in a hundredth of a second; what goes on and on, in a third of one.
constexpr float GainStep = 100.0f / AudioMixer::Rate;
constexpr float LoopGainStep = 3.0f / AudioMixer::Rate;
// Above it, loud moments are pressed together, so that no sum is cut off.
constexpr float Knee = 0.8f;

float Volume(float value) {
    return value > 0 ? std::min(value, 2.0f) : 0;
}

float Limit(float value) {
    const float loud = std::abs(value) - Knee;
    return loud <= 0 ? value : std::copysign(Knee + (1 - Knee) * std::tanh(loud / (1 - Knee)), value);
}

} // namespace

AudioMixer& AudioMixer::Get() {
    static AudioMixer& mixer = *new AudioMixer;
    return mixer;
}

AudioMixer::VoiceId AudioMixer::Play(const Sound& sound, float volume, bool loops) {
    const std::shared_ptr<const SoundSamples>& samples = sound.Samples(); // may start to read them: the device needn't wait
    const std::lock_guard lock(mutex);
    std::erase_if(voices, [](const Voice& voice) { return voice.isOver; });
    voices.push_back({.id = ++lastId,
                      .samples = samples,
                      .volume = Volume(volume),
                      .gain = Volume(volume),
                      .loops = loops});
    return lastId;
}

AudioMixer::Voice* AudioMixer::Find(VoiceId id) {
    const auto found = std::find_if(voices.begin(), voices.end(), [id](const Voice& voice) { return voice.id == id; });
    return found != voices.end() && !found->isOver && !found->isStopped ? &*found : nullptr;
}

void AudioMixer::SetVolume(VoiceId id, float volume) {
    const std::lock_guard lock(mutex);
    if (Voice* voice = Find(id))
        voice->volume = Volume(volume);
}

void AudioMixer::SetLooping(VoiceId id, bool value) {
    const std::lock_guard lock(mutex);
    if (Voice* voice = Find(id))
        voice->loops = value;
}

void AudioMixer::SetPaused(VoiceId id, bool value) {
    const std::lock_guard lock(mutex);
    if (Voice* voice = Find(id))
        voice->isPaused = value;
}

void AudioMixer::Stop(VoiceId id) {
    const std::lock_guard lock(mutex);
    if (Voice* voice = Find(id))
        voice->isStopped = true;
}

bool AudioMixer::IsPlaying(VoiceId id) {
    const std::lock_guard lock(mutex);
    const Voice* voice = Find(id);
    return voice && !voice->isPaused;
}

void AudioMixer::Render(std::span<float> output, bool canWait) {
    std::fill(output.begin(), output.end(), 0.0f);
    const std::lock_guard lock(mutex);
    for (Voice& voice : voices)
        if (!voice.isOver)
            Add(voice, output, canWait);
    std::transform(output.begin(), output.end(), output.begin(), &Limit);
}

void AudioMixer::Add(Voice& voice, std::span<float> output, bool canWait) {
    const SoundSamples& samples = *voice.samples;
    const double step = double(samples.Rate()) / Rate;
    const auto count = double(samples.Count());
    const float gainStep = voice.loops ? LoopGainStep : GainStep;
    // One that is still being read begins a moment later rather than with a gap.
    const auto beginning = std::size_t(double(output.size() / 2) * step) + 2;
    if (!canWait && voice.position == 0 && samples.Ready() < std::min(samples.Count(), beginning))
        return;
    for (std::size_t i = 0; i + 1 < output.size(); i += 2) {
        const float wanted = voice.isPaused || voice.isStopped ? 0 : voice.volume;
        voice.gain += std::clamp(wanted - voice.gain, -gainStep, gainStep);
        if (voice.gain == 0 && (voice.isPaused || voice.isStopped)) {
            voice.isOver = voice.isStopped;
            return;
        }

        const auto index = std::size_t(voice.position);
        const std::size_t next = index + 1 < samples.Count() ? index + 1 : voice.loops ? 0 : index;
        if (samples.Ready() <= std::max(index, next)) {
            if (!canWait)
                return;
            samples.WaitFor(std::max(index, next) + 1);
        }
        const float between = float(voice.position - double(index));
        for (std::size_t ear = 0; ear < 2; ++ear) {
            const float here = samples.At(index)[ear];
            const float there = samples.At(next)[ear];
            output[i + ear] += voice.gain / 32768 * (here + (there - here) * between);
        }

        voice.position += step;
        if (voice.position >= count) {
            voice.isOver = !voice.loops;
            voice.position -= count;
            if (voice.isOver)
                return;
        }
    }
}
