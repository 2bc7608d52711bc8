#include "engine/audio/AudioClipBank.h"
#include "engine/audio/AudioMath.h"
#include "engine/audio/AudioSystem.h"
#include "engine/audio/AudioUtilControlTrack.h"
#include "engine/audio/Blender.h"
#include "engine/audio/SoundManager.h"

#include "platform/app/EngineHost.h"
#include "platform/assets/AssetStore.h"
#include "platform/audio/AudioOutput.h"
#include "platform/base/Log.h"

#include <gmock/gmock.h>

#include <cmath>

using namespace Kavrin::Audio;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class SoundTest : public testing::Test {
protected:
    SoundTest() { SoundManager::SoundEnabled = [] { return isEnabled; }; }

    // Whether anything can be heard in the next third of a second.
    bool IsHeard() {
        host.Step(24); // what was stopped fades
        const AudioRecorder recorder;
        host.Step(20);
        return recorder.Loudness(0, 1) > 0.001f;
    }

    inline static bool isEnabled = false;
    EngineHost host{{}};
    Ref<SoundManager> made = CloneComponent(*AssetStore::Get().Load<SoundManager>("sounds/sound_manager"));
    SoundManager& manager = SoundManager::Instance();
    AudioClipBank& bank = *AudioClipBank::I();
};

TEST_F(SoundTest, TheBankIsWhole) {
    for (const FieldInfo* field : TypeOf<AudioClipBank>().AllFields())
        EXPECT_TRUE(*static_cast<const Ref<Sound>*>(field->In(&bank))) << field->name;
}

TEST_F(SoundTest, NothingSoundsUntilThePlayerWantsIt) {
    EXPECT_TRUE(SoundManager::SoundInitialized);
    EXPECT_EQ(made, &manager);
    manager.Play(bank.Whistle, 1);
    manager.PlayBackgroundMusicLoop(bank.CrowdLoop, 0.5f);
    EXPECT_FALSE(IsHeard());
    isEnabled = true;
    EXPECT_FALSE(IsHeard()) << "the switch alone starts nothing";
    manager.UpdateAudioSources();
    EXPECT_TRUE(IsHeard());
    isEnabled = false;
    manager.UpdateAudioSources();
    EXPECT_FALSE(IsHeard());
}

TEST_F(SoundTest, MusicGoesOnAfterAPauseOnlyWhenItPlayedBefore) {
    isEnabled = true;
    manager.PlayBackgroundMusicLoop(bank.MainTheme, 1);
    manager.StopBackgroundMusicLoop();
    manager.PauseBackgroundMusic();
    manager.UnpauseBackgroundMusic();
    EXPECT_FALSE(IsHeard());
    manager.PlayBackgroundMusicLoop(bank.MainTheme, 1);
    EXPECT_TRUE(IsHeard());
    manager.PauseBackgroundMusic();
    EXPECT_FALSE(IsHeard());
    manager.Play(bank.GoalScoreCrowdCheer, 2);
    EXPECT_TRUE(IsHeard());
    host.Step(300);
    manager.UnpauseBackgroundMusic();
    EXPECT_TRUE(IsHeard());
    manager.UpdateBackgroundMusicVolume(0);
    EXPECT_FALSE(IsHeard());
}

TEST(SoundManager, WorksWithoutItsTemplate) {
    const EngineHost host({});
    SoundManager::SoundEnabled = [] { return true; };
    SoundManager::Instance().PlayBackgroundMusicLoop(AudioClipBank::I()->CrowdLoop, 1);
    SoundManager::Instance().Play(AudioClipBank::I()->Whistle, 1);
    int playing = 0;
    for (const Ref<AudioSource>& source : FindAll<AudioSource>())
        playing += source->IsPlaying() ? source->Loops() : int(source->OneShots().size());
    EXPECT_EQ(playing, 2);
}

// Writes down what it is told.
class Middleware : public IAudioSystem {
public:
    bool Initialized() const override { return isInitialized; }
    std::uint32_t PostEvent(const std::string& eventName, const Ref<SceneObject>&) override {
        calls.push_back("event " + eventName);
        return 7;
    }
    bool SetSwitch(const std::string&, const std::string&, const Ref<SceneObject>&) override { return true; }
    void Load(const std::string& bankName, LoadFinished callback) override { callback(bankName, true); }
    bool Load(const std::string&, std::span<const std::uint8_t> bytes) override { return !bytes.empty(); }
    void Unload(const std::string&) override {}
    void UnloadAll() override {}
    bool SetParameter(const std::string&, float value, const Ref<SceneObject>&) override {
        parameter = value;
        return true;
    }
    float GetParameter(const std::string&, const Ref<SceneObject>&) override { return parameter; }
    void Terminate() override { calls.push_back("end"); }
    void StopAll(const Ref<SceneObject>&) override {}
    void LogToCrashlytics(const std::string& text) override { calls.push_back(text); }

    std::vector<std::string> calls;
    float parameter = 0;
    bool isInitialized = false;
};

TEST(AudioSystem, IsSilentWithoutAMiddleware) {
    const auto middleware = MakePtr<Middleware>();
    for (const bool isInstalled : {false, true}) {
        if (isInstalled)
            AudioSystem::Initialize(middleware);
        EXPECT_EQ(AudioSystem::PostEvent("A"), 0u);
        EXPECT_FALSE(AudioSystem::SetSwitch("A", "B"));
        EXPECT_FALSE(AudioSystem::Load("A", std::vector<std::uint8_t>{1}));
        EXPECT_TRUE(std::isnan(AudioSystem::GetParameter("A")));
        AudioSystem::StopAll();
        AudioSystem::Terminate();
    }
    EXPECT_THAT(middleware->calls, IsEmpty());
}

TEST(AudioSystem, TracesWhatTheMiddlewareIsTold) {
    const auto middleware = MakePtr<Middleware>();
    middleware->isInitialized = true;
    AudioSystem::Initialize(middleware);
    EXPECT_EQ(AudioSystem::PostEvent("UI_OPEN"), 7u);
    EXPECT_EQ(AudioSystem::PostEvent(" \t"), 0u);
    AudioSystem::OnlyDebugEvents = true;
    EXPECT_EQ(AudioSystem::PostEvent("A"), 0u);
    EXPECT_EQ(AudioSystem::PostEvent("B", nullptr, true), 7u);
    AudioSystem::OnlyDebugEvents = false;
    AudioSystem::SetSwitch("Mood", "Calm");
    AudioSystem::SetParameter("speed", 0.5f);
    EXPECT_EQ(AudioSystem::GetParameter("speed"), 0.5f);
    EXPECT_TRUE(AudioSystem::Load("Init", std::vector<std::uint8_t>{1}));
    EXPECT_THAT(std::exchange(middleware->calls, {}),
                ElementsAre("PE UI_OPEN", "event UI_OPEN", "PE B", "event B", "SS Mood Calm", "SP speed 0.5", "LB Init"));

    PlayableGraph graph;
    AudioUtilControlBehaviour behaviour;
    behaviour.Name = "INTRO";
    Playable& playable = graph.Create(behaviour);
    playable.Behaviour().HandlePlay(playable);
    AudioSystem::Terminate();
    EXPECT_FALSE(AudioSystem::UnderlyingAudioSystem());
    EXPECT_THAT(middleware->calls, ElementsAre("PE INTRO", "event INTRO", "end"));
}

TEST(AudioMath, TablesStayWithinTheirRange) {
    const std::pair<float, float> percentages[] = {
        {-50, 0}, {-80, 0}, {0, 1}, {5, 1}, {-0.00025f, 0.9999712f}, {-6, 0.50119f}, {-49.9999f, 0.00316f}, {NAN, 0}};
    for (const auto& [decibels, expected] : percentages)
        EXPECT_NEAR(AudioMath::GetPercentageFromDecibels(decibels), expected, 2e-4) << decibels;
    const std::pair<float, float> decibels[] = {{0, -50}, {-1, -50}, {1, 0}, {2, 0}, {0.5f, -6.0206f}, {NAN, -50}};
    for (const auto& [percentage, expected] : decibels)
        EXPECT_NEAR(AudioMath::GetDecibelsFromPercentage(percentage), expected, 1e-3) << percentage;
    const std::pair<float, float> pitches[] = {{0, 1}, {-1.5f, (1 / 1.058463f + 1 / 1.120344f) / 2}, {99, 7.7326f}, {-99, 0.12932f}};
    for (const auto& [semitones, expected] : pitches)
        EXPECT_NEAR(AudioMath::GetPercentageFromSemitones(semitones), expected, 1e-3) << semitones;
}

TEST(Blender, CrossFadesAndLeavesOutWhatIsNotSet) {
    OptionalAnimationCurve low(AnimationCurve::Constant(0, 1, 2));
    OptionalAnimationCurve high(AnimationCurve::Constant(0, 1, 6));
    Blender blender;
    blender.Evaluate(low, 1, 0.5f);
    EXPECT_FALSE(blender.ShouldBlend());
    EXPECT_EQ(blender.Blend(), 0);
    low.isSet = high.isSet = true;
    blender.Evaluate(low, 0.25f, 0.5f);
    blender.Evaluate(high, 0.25f, 0.5f);
    blender.Evaluate(OptionalAnimationCurve(), 0.5f, 0.5f);
    EXPECT_TRUE(blender.ShouldBlend());
    EXPECT_FLOAT_EQ(blender.Blend(), 4);
}

} // namespace
