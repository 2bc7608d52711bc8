#include "platform/animation/Timeline.h"

#include "platform/base/Clock.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"

#include <gtest/gtest.h>

namespace {

std::vector<std::string> diary;

struct Note final : PlayableBehaviour {
    std::string text;
    float height = 0;

    void HandlePlay(Playable&) override { diary.push_back("play " + text); }
    void HandleGraphStop(Playable&) override { diary.push_back("stop " + text); }
};

// Puts the bound transform where the clips say, each by its weight.
struct HeightMixer final : PlayableBehaviour {
    void ProcessFrame(Playable& playable, const Ref<SceneObject>& bound) override {
        float height = 0;
        for (int i = 0; i < playable.InputCount(); ++i) {
            const Playable& input = playable.Input(i);
            height += playable.InputWeight(i) * input.Behaviour<Note>().height * (1 + input.Time() / input.Duration());
        }
        bound->GetTransform().SetLocalPosition({0, height, 0});
    }
};

class HeightTrack final : public TimelineTrack {
public:
    Playable& CreateTrackMixer(PlayableGraph& graph, SceneObject&, int inputCount) override {
        return graph.Create(HeightMixer(), inputCount);
    }

    REFLECTED(HeightTrack);
};
DESCRIBE(HeightTrack) { type.Base<TimelineTrack>(); }

class NoteClip final : public TimelineClip {
public:
    Note note;
    ClipCapabilities capabilities = ClipCapabilities::All;

    ClipCapabilities Capabilities() const override { return capabilities; }
    Playable& CreatePlayable(PlayableGraph& graph, SceneObject&) override { return graph.Create(note); }

    REFLECTED(NoteClip);
};
DESCRIBE(NoteClip) { type.Base<TimelineClip>(); }

class TimelineTest : public testing::Test {
protected:
    TimelineTest() {
        Clock::StepByHand();
        FrameLoop::RunFrame();
        object->AddComponent<HeightTrack>()->bound = object;
    }

    Ref<NoteClip> AddClip(const std::string& text, float start, float duration, float height = 0) {
        const Ref<NoteClip> clip = object->AddComponent<NoteClip>();
        clip->start = start;
        clip->duration = duration;
        clip->note.text = text;
        clip->note.height = height;
        return clip;
    }

    void RunTo(double time) {
        while (now < time - 0.001) {
            Clock::Advance(0.05);
            FrameLoop::RunFrame();
            now += 0.05;
        }
    }

    float Height() const { return object->GetTransform().LocalPosition().y; }

    Ref<SceneObject> object = SceneObject::Create("Intro");
    double now = -0.05; // of the timeline, which begins in the next frame
};

} // namespace

TEST_F(TimelineTest, ClipsFadeInOutAndOverIntoEachOther) {
    AddClip("a", 0, 2, 1)->fadeIn = 0.5f;
    AddClip("b", 1, 2, 10)->fadeOut = 0.5f;
    object->AddComponent<Timeline>();
    struct Case {
        double time;
        float height;
    };
    // The height of a clip doubles in its time.
    for (const Case& expected : {Case{0, 0}, Case{0.25, 0.5f * 1.125f}, Case{0.75, 1.375f},
                                 Case{1.5, 0.5f * 1.75f + 0.5f * 12.5f}, Case{2.25, 16.25f}, Case{2.75, 0.5f * 18.75f}}) {
        RunTo(expected.time);
        EXPECT_NEAR(Height(), expected.height, 0.01f) << expected.time;
    }
}

TEST_F(TimelineTest, BehavioursAreToldOfTheirBeginningAndOfTheEnd) {
    diary.clear();
    AddClip("long", 0.5f, 1)->capabilities = ClipCapabilities::None;
    AddClip("short", 0.51f, 0.01f);
    const Ref<Timeline> timeline = object->AddComponent<Timeline>();
    EXPECT_EQ(timeline->Duration(), 1.5f);
    RunTo(0.45);
    EXPECT_TRUE(diary.empty());
    RunTo(1.4);
    EXPECT_EQ(diary, (std::vector<std::string>{"play long", "play short"}));
    EXPECT_TRUE(timeline->IsPlaying());
    RunTo(1.6);
    EXPECT_FALSE(timeline->IsPlaying());
    EXPECT_EQ(diary, (std::vector<std::string>{"play long", "play short", "stop long", "stop short"}));

    diary.clear();
    timeline->Play();
    object->SetActive(false);
    EXPECT_EQ(diary, (std::vector<std::string>{"stop long", "stop short"}));
}
