#include "../Pictures.h"
#include "MatchTest.h"

#include "match/pitch/PitchController.h"
#include "match/stadium/LightingManager.h"
#include "platform/input/TouchScript.h"
#include "platform/render/Camera.h"
#include "platform/render/QualitySettings.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneManager.h"

// What a player sees, drawn small.
class PitchPictureTest : public MatchTest {
protected:
    PitchPictureTest() {
        Screen::Open({.width = 180, .height = 320, .headless = true});
        // Only what is looked at is drawn.
        FrameLoop::Remove(FrameStage::Drawing, Bind<&Camera::RenderFrame>());
        PitchController::TakeOver(MatchMode::Single, 1);
        SceneManager::Load("NewBattle");
        Step(2);
        pitch = SceneObject::Find("/Match")->GetComponent<PitchController>();
        targets = SceneObject::Find("/Targets")->GetComponent<TargetController>();
    }

    void Deal(const PitchController::Situation& situation) {
        while (!pitch->IsPlaying())
            Step();
        pitch->Deal(situation);
    }

    void Swipe(std::string_view touches, double seconds) {
        TouchScript script(touches);
        for (int frame = 0; frame < int(seconds * 60); ++frame) {
            script.Feed(frame / 60.0);
            Step();
        }
    }

    static Image Look() {
        Camera::RenderFrame();
        return Screen::Capture();
    }
    static Image LookFrom(const Vector3& eye, const Vector3& at) {
        Transform& camera = Camera::Main()->GetTransform();
        camera.SetPosition(eye);
        camera.LookAt(at);
        return Look();
    }

    static void ExpectPicture(const Image& actual, const std::string& name) {
        ::ExpectPicture(actual, "tests/match", name, 0.03f);
    }

    // Adds the middle of a picture to another one.
    static void Paste(const Image& picture, int width, Image& target, int x) {
        for (int y = 0; y < target.height; ++y)
            std::copy_n(&picture.At((picture.width - width) / 2, (picture.height - target.height) / 2 + y), width,
                        &target.At(x, y));
    }

    // All four beside one another.
    Image CircleTargets() {
        constexpr int Size = 80;
        MovingTarget& circle = *PitchSettings::I()->level.movingTarget;
        circle = {.id = 3, .minSize = 1.2f, .maxSize = 1.2f, .minValue = 30, .maxValue = 30, .startPosition = {0, 1.2f, 0}};
        Image result(4 * Size, Size);
        constexpr CircleTargetMeshType Meshes[] = {CircleTargetMeshType::TargetGreen, CircleTargetMeshType::TargetBlue,
                                                   CircleTargetMeshType::TargetRed, CircleTargetMeshType::TargetLife};
        for (int i = 0; i < 4; ++i) {
            circle.meshType = Meshes[i];
            Deal({.seed = 1, .number = 0});
            if (circle.meshType == CircleTargetMeshType::TargetLife)
                targets->Targets().back()->AmountText()->SetText(""); // lives bring no points
            Step(30);
            Paste(LookFrom({0, 1.2f, -6}, {0, 1.2f, 0}), Size, result, i * Size);
        }
        return result;
    }

    Image FrameTargets() {
        std::vector<PostTarget>& frame = PitchSettings::I()->level.postTargets->value;
        frame.clear();
        for (int i = 0; i < 5; ++i)
            frame.push_back({.id = i, .value = 10 + 5 * i, .position = TargetPosition(i), .sizeMultiplier = 1});
        targets->TickStart(frame);
        PitchSettings::I()->level.movingTarget.reset();
        Deal({.seed = 1, .number = 0});
        Step(30);
        Screen::SetResolution(320, 569, false);
        Look(); // It counts from the next picture on.
        Image result(320, 128);
        Paste(LookFrom({0, 1.3f, -17}, {0, 1.25f, 0}), 320, result, 0);
        return result;
    }

    Ref<PitchController> pitch;
    Ref<TargetController> targets;
};

// In one test, since reading all that is drawn takes most of its time.
TEST_F(PitchPictureTest, ShotsAndTargets) {
    Step(48);
    ExpectPicture(Look(), "intro");

    Deal({.seed = 222, .number = 23, .zone = ZoneType::CentralLeft, .goalkeeperStats = 50});
    Swipe("0.1 swipe 0.5 0.3 to 0.28 0.54 in 0.08", 0.6);
    ExpectPicture(Look(), "follow");
    Step(60);
    ExpectPicture(Look(), "goal_with_banner");

    Deal({.seed = 26, .number = 2, .zone = ZoneType::CentralRight, .goalkeeperStats = 90});
    Swipe("0.1 swipe 0.5 0.3 to 0.61 0.54 in 0.15", 0.5);
    for (int frame = 0; frame < 120 && !pitch->CurrentShot().hitGoalkeeper; ++frame)
        Step();
    Step(3);
    ExpectPicture(Look(), "save");

    Deal({.seed = 6, .number = 30, .zone = ZoneType::CentralLeft});
    Swipe("0.1 swipe 0.5 0.3 to 0.4 0.53 in 0.15", 0.5);
    const Vector3 spot = pitch->CurrentShot().spot;
    const Vector3 eye{spot.x * 0.8f - 1, 1.2f, spot.z * 0.75f};
    ExpectPicture(LookFrom(eye, {-2, 1.4f, 0}), "wall_jump");
    EXPECT_TRUE(LightingManager::SetShadowMapSize(512));
    ExpectPicture(Look(), "wall_jump");
    // What weak phones can't afford.
    LightingManager::EnableShadowMapRendering(false);
    QualitySettings::Current().finishesPictures = false;
    ExpectPicture(Look(), "wall_jump_plain");
    LightingManager::EnableShadowMapRendering(true);
    QualitySettings::Current().finishesPictures = true;

    ExpectPicture(CircleTargets(), "circle_targets");
    ExpectPicture(FrameTargets(), "frame_targets");
}
