#include "../InterfaceTest.h"

#include "engine/audio/AudioSystem.h"
#include "platform/device/Folders.h"
#include "platform/input/TouchScript.h"
#include "platform/scene/FrameLoop.h"
#include "ui/audio/AudioInitializer.h"
#include "ui/audio/AudioPreferences.h"
#include "ui/audio/AudioUtil.h"
#include "ui/audio/SoundAddon.h"

using Kavrin::Audio::AudioSystem;
using testing::ElementsAre;

namespace {

// A middleware that notes what is asked of it.
struct Notebook final : Kavrin::Audio::IAudioSystem {
    bool Initialized() const override { return true; }
    std::uint32_t PostEvent(const std::string& name, const Ref<SceneObject>&) override {
        notes.push_back(name);
        return 1;
    }
    bool SetSwitch(const std::string&, const std::string&, const Ref<SceneObject>&) override { return true; }
    void Load(const std::string&, LoadFinished) override {}
    bool Load(const std::string& name, std::span<const std::uint8_t>) override {
        notes.push_back("load " + name);
        return true;
    }
    void Unload(const std::string&) override {}
    void UnloadAll() override {}
    bool SetParameter(const std::string&, float, const Ref<SceneObject>&) override { return true; }
    float GetParameter(const std::string&, const Ref<SceneObject>&) override { return 0; }
    void Terminate() override {}
    void StopAll(const Ref<SceneObject>&) override {}
    void LogToCrashlytics(const std::string&) override {}

    std::vector<std::string> notes;
};

// With folders of its own: a run that was broken off would leave the music switched off for the next one.
class AudioTest : ScratchFolders, public InterfaceTest {
protected:
    AudioTest() { AudioSystem::SetUnderlyingAudioSystem(audio); }
    ~AudioTest() override { AudioSystem::SetUnderlyingAudioSystem(nullptr); }
    std::vector<std::string> Notes() { return std::exchange(audio->notes, {}); }

    Ptr<Notebook> audio = MakePtr<Notebook>();
};

TEST_F(AudioTest, AComponentSoundsUnderTheFinger) {
    const Ref<NComponent> button = Add<NComponent>(Ref<NGroup>(MakeRoot()), "Button");
    button->SetClickable(true);
    const Ref<SoundAddon> sounds = button->GetSceneObject().AddComponent<SoundAddon>();
    sounds->PressSound = "PRESS";
    sounds->ClickSound = "CLICK";
    sounds->HoverSound = " ";
    Step(2);
    TouchScript("0 press /Root/Button").Feed(0);
    Step();
    EXPECT_THAT(Notes(), ElementsAre("PRESS"));
    TouchScript("0 release").Feed(0);
    Step();
    EXPECT_THAT(Notes(), ElementsAre("CLICK"));
}

TEST_F(AudioTest, MusicComesBackWithTheGame) {
    AudioPreferences& preferences = AudioPreferences::Instance();
    EXPECT_TRUE(preferences.GlobalMusicEnabled());
    preferences.previousGlobalMusicEnabled = true;
    preferences.SetGlobalMusicEnabled(false);
    EXPECT_FALSE(preferences.GlobalMusicEnabled());
    FrameLoop::SetPaused(true);
    Step();
    FrameLoop::SetPaused(false);
    Step();
    EXPECT_TRUE(preferences.GlobalMusicEnabled());
    EXPECT_FALSE(preferences.previousGlobalMusicEnabled);
    EXPECT_THAT(Notes(), ElementsAre("GLOBAL_AUDIOOPTIONS_MUSIC_DISABLED", "GLOBAL_AUDIOOPTIONS_MUSIC_ENABLED"));
}

TEST_F(AudioTest, WithoutBanksTheFlowGoesOn) {
    int changes = 0;
    AudioInitializer::OnIsInitializedChanged += Bind([&changes](bool) { ++changes; });
    AudioInitializer::SwitchModeInternal(false, false);
    AudioInitializer::SwitchModeInternal(true, false);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(log.Count(LogLevel::Warning), 2) << "Audio middleware not set up.";
    EXPECT_THAT(Notes(), ElementsAre("FLOW_NON_FTUE_START", "FLOW_LOGO_STINGER", "GLOBAL_AUDIOOPTIONS_MUSIC_ENABLED",
                                     "GLOBAL_AUDIOOPTIONS_SFX_ENABLED", "FLOW_NON_FTUE_START",
                                     "GLOBAL_AUDIOOPTIONS_MUSIC_ENABLED", "GLOBAL_AUDIOOPTIONS_SFX_ENABLED"));
}

} // namespace
