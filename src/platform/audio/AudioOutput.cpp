#include "platform/audio/AudioOutput.h"

#include "platform/base/Clock.h"
#include "platform/base/Log.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/Time.h"

#include <SDL2/SDL.h>

#include <cmath>

namespace {

SDL_AudioDeviceID device = 0;
bool isStarted = false;

void FillDevice(void*, std::uint8_t* stream, int length) {
    AudioMixer::Get().Render({reinterpret_cast<float*>(stream), std::size_t(length) / sizeof(float)}, false);
}

void OpenDevice() {
    SDL_AudioSpec spec{};
    spec.freq = AudioMixer::Rate;
    spec.format = AUDIO_F32SYS;
    spec.channels = SoundSamples::Channels;
    spec.samples = 512; // less than a frame: a kick is heard when it is seen
    spec.callback = &FillDevice;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
        device = SDL_OpenAudioDevice(nullptr, 0, &spec, nullptr, 0);
    if (device)
        SDL_PauseAudioDevice(device, 0);
    else
        EngineLog::Info(std::string("There is no sound device: ") + SDL_GetError());
}

} // namespace

// Takes the mixer's sound in step with the frames.
struct AudioFrames {
    AudioRecorder* recorder = nullptr;
    double lastFrame = Time::UnscaledNow();
    double due = 0; // samples
    std::vector<float> buffer;

    static AudioFrames& Get() {
        static AudioFrames& frames = *new AudioFrames;
        return frames;
    }

    void Run() {
        const double now = Time::UnscaledNow();
        due += (now - std::exchange(lastFrame, now)) * AudioMixer::Rate;
        const auto count = std::size_t(due);
        due -= double(count);
        buffer.resize(count * SoundSamples::Channels);
        AudioMixer::Get().Render(buffer, true);
        if (recorder)
            recorder->samples.insert(recorder->samples.end(), buffer.begin(), buffer.end());
    }
};

void AudioOutput::Start() {
    if (std::exchange(isStarted, true))
        return;
    if (!Clock::IsSteppedByHand())
        OpenDevice();
    if (!device)
        FrameLoop::Add(FrameStage::Input, Bind<&AudioFrames::Run>(&AudioFrames::Get()));
}

void AudioOutput::SetPaused(bool value) {
    if (device)
        SDL_PauseAudioDevice(device, value);
}

AudioRecorder::AudioRecorder() {
    AudioOutput::Start();
    AudioFrames::Get().recorder = this;
}

AudioRecorder::~AudioRecorder() { AudioFrames::Get().recorder = nullptr; }

double AudioRecorder::Length() const { return double(samples.size()) / SoundSamples::Channels / AudioMixer::Rate; }

float AudioRecorder::Loudness(double from, double to) const {
    const auto index = [this](double seconds) {
        return std::min(std::size_t(std::max(seconds, 0.0) * AudioMixer::Rate) * SoundSamples::Channels, samples.size());
    };
    double sum = 0;
    for (std::size_t i = index(from); i < index(to); ++i)
        sum += double(samples[i]) * double(samples[i]);
    return index(to) > index(from) ? float(std::sqrt(sum / double(index(to) - index(from)))) : 0;
}
