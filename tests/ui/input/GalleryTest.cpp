/*
 * Opens whole gallery pages from the assets and uses them as a player would, with one finger, two
 * fingers, a change of resolution in the middle of a press, and repeated opening and closing. The
 * chosen buttons write their events into a record that Told returns and empties, so each check
 * covers what happened since the last one. At the end of each test the collected log must be free
 * of errors.
 */
#include "TouchTest.h"

#include "platform/assets/AssetStore.h"
#include "platform/input/InputFeed.h"
#include "platform/render/Camera.h"
#include "ui/render/core/UIDrawCall.h"
#include "ui/render/core/UIPanel.h"

namespace {

// A player in the gallery, on pages as the game has them.
class GalleryTest : public TouchTest {
protected:
    static Ref<SceneObject> Open(const std::string& name) {
        return Clone(*AssetStore::Get().Load<SceneObject>("ui/gallery/" + name));
    }
    static Ref<NComponent> Find(const char* name) { return SceneObject::Find(name)->GetComponent<NComponent>(); }
    void ExpectNoErrors() {
        for (const LogCollector::Line& line : log.Lines())
            EXPECT_LT(line.level, LogLevel::Error) << line.text;
    }
};

TEST_F(GalleryTest, ButtonsDoWhatTheFingerSays) {
    Open("states");
    Step(30);
    for (const char* name : {"Gold", "Blue", "Off"})
        WriteDown(Find(name));
    const Vector2 place = Find("Gold")->Position();
    const auto scale = [](const char* name) { return Find(name)->GetTransform().LocalScale().x; };

    Play("0 press Gold", 0.2);
    // A pressed button shrinks to 0.97, grows back when the finger slides off, and shrinks again
    // when it returns.
    EXPECT_FLOAT_EQ(scale("Gold"), 0.97f);
    Play("0 move 0.5 0.05", 0.2);
    EXPECT_FLOAT_EQ(scale("Gold"), 1);
    Play("0 move Gold", 0.2);
    EXPECT_FLOAT_EQ(scale("Gold"), 0.97f);
    Play("0 release", 0.2);
    EXPECT_FLOAT_EQ(scale("Gold"), 1);
    // Shrinking around the centre shifts the position too, so it has to be back where it was.
    EXPECT_LT(Length(Find("Gold")->Position() - place), 0.01f);
    EXPECT_THAT(Told(), testing::EndsWith("Gold:on Gold:drag Gold:hold Gold:dragend Gold:lift Gold:off Gold:click"));

    Play("0 tap Off");
    // The disabled button tells nothing at all, though its events are written down; only the focus
    // leaves Gold.
    EXPECT_EQ(Told(), "Gold:blur");
    // Two thumbs overlap on two buttons, and each press must end in its own click.
    Play("0 press Gold; 0.05 press Blue finger 1; 0.1 release; 0.2 release finger 1", 0.2);
    const std::string thumbs = Told();
    EXPECT_THAT(thumbs, testing::HasSubstr("Gold:click"));
    EXPECT_THAT(thumbs, testing::EndsWith("Blue:click"));
    // Here the second finger presses beside the buttons and moves, which takes the click from the
    // first, even though that one never left Gold.
    Play("0 press Gold; 0.1 press 0.5 0.1 finger 1; 0.2 move 0.5 0.3 finger 1; 0.3 release; 0.4 release finger 1", 0.2);
    EXPECT_THAT(Told(), testing::Not(testing::HasSubstr("click")));
    EXPECT_FLOAT_EQ(scale("Gold"), 1);
    ExpectNoErrors();
}

TEST_F(GalleryTest, AWindowChangesItsSizeDuringAPress) {
    Open("states");
    Step(30);
    WriteDown(Find("Blue"));
    // Measured in button heights, because the new resolution may change the scale of everything.
    const Vector2 place = Find("Blue")->Position() / Find("Blue")->Height();
    Play("0 press Blue", 0.2);
    Screen::SetResolution(1080, 2340, false);
    Step(3);
    Play("0 release", 0.2);
    EXPECT_LT(Length(Find("Blue")->Position() / Find("Blue")->Height() - place), 0.05f);
    // Called only to empty the record, so that the tap below is judged alone.
    Told();
    Play("0 tap Blue", 0.2);
    EXPECT_THAT(Told(), testing::EndsWith("Blue:click"));
    ExpectNoErrors();
}

TEST_F(GalleryTest, PagesLeaveNothingBehind) {
    const auto count = [] {
        return std::array{FindAll<Transform>(true).size(), FindAll<UIPanel>(true).size(), FindAll<Camera>(true).size(),
                          FindAll<UIDrawCall>(true).size()};
    };
    // Hides the fixture's page; here it is the name of the asset.
    for (const std::string page : {"rows", "layouts", "states", "depth"}) {
        std::array<std::size_t, 4> once{};
        for (int round = 0; round < 20; ++round) {
            const Ref<SceneObject> opened = Open(page);
            Step(2);
            Play("0 tap 0.5 0.5", 0);
            Destroy(&*opened);
            Step(2);
            // The first round sets the measure, since things made once may stay. The 19 rounds
            // after it must add nothing to any of the four counts.
            if (round == 0)
                once = count();
        }
        EXPECT_EQ(count(), once) << page;
    }
    ExpectNoErrors();
}

} // namespace
