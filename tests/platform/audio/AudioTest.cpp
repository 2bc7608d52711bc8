#include "platform/app/EngineHost.h"
#include "platform/assets/AssetStore.h"
#include "platform/audio/AudioOutput.h"
#include "platform/audio/AudioSource.h"
#include "platform/base/Exception.h"
#include "platform/base/Log.h"
#include "platform/scene/FrameLoop.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <numbers>

namespace {

constexpr int Rate = AudioMixer::Rate;

// A tone of 100 whole waves a second.
std::vector<std::uint8_t> MakeWav(double seconds, double strength, int rate = Rate) {
    const auto count = std::uint32_t(seconds * rate);
    std::vector<std::uint8_t> file;
    const auto add = [&file](auto value) {
        const auto* bytes = reinterpret_cast<const std::uint8_t*>(&value);
        file.insert(file.end(), bytes, bytes + sizeof(value));
    };
    const auto name = [&file](const char* text) { file.insert(file.end(), text, text + 4); };
    name("RIFF"), add(36 + count * 2), name("WAVE");
    name("fmt "), add(16u), add(std::uint16_t(1)), add(std::uint16_t(1)), add(rate), add(rate * 2), add(std::uint16_t(2)),
        add(std::uint16_t(16));
    name("data"), add(count * 2);
    for (std::uint32_t i = 0; i < count; ++i)
        add(std::int16_t(std::lround(32767 * strength * std::sin(2 * std::numbers::pi * 100 * i / rate))));
    return file;
}

float LoudnessOf(double strength) {
    return float(strength / std::sqrt(2));
}

class AudioTest : public testing::Test {
protected:
    AudioTest() : host({}), source(SceneObject::Create("Source")->AddComponent<AudioSource>()) {}

    static Ref<Sound> Tone(double seconds, double strength, int rate = Rate) {
        return MakeObject<Sound>(MakeWav(seconds, strength, rate));
    }

    EngineHost host;
    Ref<AudioSource> source;
};

TEST_F(AudioTest, ShortSoundsAddUpAndEnd) {
    AudioRecorder recorder;
    host.Step(6);
    source->PlayOneShot(Tone(0.5, 0.2), 2);
    source->PlayOneShot(Tone(0.2, 0.1), 1);
    EXPECT_EQ(source->OneShots().size(), 2u);
    host.Step(60);
    EXPECT_NEAR(recorder.Length(), 1.1, 0.001);
    EXPECT_EQ(recorder.Loudness(0, 0.1), 0);
    EXPECT_NEAR(recorder.Loudness(0.1, 0.3), LoudnessOf(0.5), 0.002);
    EXPECT_NEAR(recorder.Loudness(0.31, 0.59), LoudnessOf(0.4), 0.005);
    EXPECT_EQ(recorder.Loudness(0.61, 1), 0);
    EXPECT_TRUE(source->OneShots().empty());

    // However much comes together, nothing is cut off.
    for (int i = 0; i < 8; ++i)
        source->PlayOneShot(Tone(0.5, 0.9), 2);
    host.Step(20);
    for (const float sample : recorder.Samples())
        ASSERT_LE(std::abs(sample), 1);
}

TEST_F(AudioTest, MusicLoopsWithoutASeamWhateverItsRate) {
    for (const int rate : {44100, 22050}) {
        AudioRecorder recorder;
        source->SetClip(Tone(0.1, 0.5, rate));
        source->SetLoops(true);
        host.Step(6);
        EXPECT_EQ(recorder.Loudness(0, 1), 0) << "a clip is silent until it is played";
        source->Play();
        host.Step(60);
        EXPECT_NEAR(recorder.Loudness(0.1, 1.1), LoudnessOf(0.5), 0.002);
        const std::vector<float>& samples = recorder.Samples();
        const double steepest = 0.5 * 2 * std::numbers::pi * 100 / Rate;
        for (std::size_t i = Rate / 10 * 2 + 4; i < samples.size(); ++i)
            ASSERT_LE(std::abs(samples[i] - samples[i - 2]), steepest * 1.1) << i;
        source->Stop();
        host.Step(24);
    }
}

TEST_F(AudioTest, PausedMusicGoesOnFromWhereItWas) {
    AudioRecorder recorder;
    source->SetClip(Tone(0.5, 0.5));
    source->Play();
    host.Step(15);
    source->Pause();
    EXPECT_FALSE(source->IsPlaying());
    host.Step(60);
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    source->SetVolume(0.5f);
    host.Step(30);
    EXPECT_EQ(recorder.Loudness(0.27, 1.2), 0);
    EXPECT_NEAR(recorder.Loudness(1.3, 1.45), LoudnessOf(0.25), 0.005);
    EXPECT_EQ(recorder.Loudness(1.52, 1.7), 0) << "the second half";
    EXPECT_FALSE(source->IsPlaying());

    source->Play();
    host.Step(3);
    source->GetSceneObject().SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, TheGamesMusicCanStartAtOnce) {
    const std::pair<const char*, std::size_t> loops[] = {{"CrowdLoop", 1764000}, {"MainTheme", 3024000}};
    for (const auto& [name, count] : loops) {
        const Ref<Sound> sound = AssetStore::Get().Load<Sound>(std::string("sounds/") + name);
        ASSERT_TRUE(sound) << name;
        EXPECT_EQ(sound->Samples()->Count(), count) << "a loop has to end where it begins";
        AudioRecorder recorder;
        source->SetClip(sound);
        source->Play();
        host.Step(120);
        EXPECT_GT(recorder.Loudness(0.5, 2), 0.01);
    }
}

// The device doesn't wait for samples that are still being read. Better a moment later than with a gap in a kick.
TEST_F(AudioTest, ASoundThatIsReadAtThisMomentBeginsWhole) {
    const std::vector<std::uint8_t> file = AssetFile{.path = "", .file = "assets/sounds/BallShot.ogg"}.ReadBytes();
    AudioMixer& mixer = AudioMixer::Get();
    const auto beginningOf = [&](bool canWait) {
        const Ref<Sound> sound = MakeObject<Sound>(file);
        const AudioMixer::VoiceId voice = mixer.Play(*sound, 1, false);
        std::vector<float> heard(8192);
        const auto isSilent = [&] { return std::ranges::all_of(heard, [](float sample) { return sample == 0; }); };
        while (isSilent() && mixer.IsPlaying(voice))
            mixer.Render(heard, canWait);
        mixer.Stop(voice);
        std::vector<float> rest(8192);
        mixer.Render(rest, true);
        return heard;
    };
    const std::vector<float> expected = beginningOf(true);
    for (int i = 0; i < 20; ++i)
        ASSERT_EQ(beginningOf(false), expected) << i;
}

TEST_F(AudioTest, WhatIsNoSoundIsRefused) {
    std::vector<std::uint8_t> cut = MakeWav(0.1, 1);
    cut.resize(30);
    for (const std::vector<std::uint8_t>& file : {std::vector<std::uint8_t>{}, {'O', 'g', 'g', 'S', 0, 0}, cut})
        EXPECT_THROW(MakeObject<Sound>(file), IOException);
}

// A short sound comes to its end, whatever it is played on.
void PlayOn(const char* driver) {
    setenv("SDL_AUDIODRIVER", driver, 1);
    const LogCollector log;
    EngineHost host({.isSteppedByHand = false});
    const Ref<AudioSource> source = SceneObject::Create("Source")->AddComponent<AudioSource>();
    source->PlayOneShot(MakeObject<Sound>(MakeWav(0.01, 1)));
    for (int i = 0; i < 300 && !source->OneShots().empty(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        FrameLoop::RunFrame();
    }
    EXPECT_TRUE(source->OneShots().empty());
    EXPECT_EQ(log.Contains("There is no sound device"), driver == std::string("none"));
    EXPECT_EQ(log.Count(LogLevel::Error) + log.Count(LogLevel::Exception), 0);
}

TEST(AudioDevice, PlaysByItself) { PlayOn("dummy"); }
TEST(AudioDevice, NothingFailsWithoutOne) { PlayOn("none"); }

} // namespace
