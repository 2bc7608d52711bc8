#include "MatchTest.h"

#include "match/camera/CameraController.h"
#include "match/stadium/Billboard.h"
#include "match/stadium/FlashRenderer.h"
#include "platform/input/Vibration.h"
#include "platform/scene/Time.h"
#include "settings/game/SimulationSettings.h"

class CameraTest : public ShotTest {
protected:
    CameraTest() {
        controller = Clone(*AssetStore::Get().Load<SceneObject>("match/camera"))->GetComponent<CameraController>();
        Step();
        controller->TickStart();
    }

    const Vector3& Place() const { return place = controller->GetTransform().Position(); }

    Ref<CameraController> controller;

private:
    mutable Vector3 place;
};

// Lets the camera do its work in every frame.
class CameraTicker final : public Component {
    REFLECTED(CameraTicker);

public:
    Ref<CameraController> camera;
    Ref<BallController> ball;
    Vector3 least{1, 1, 100};
    Vector3 most{0, 0, 0};

protected:
    void HandleUpdate() override {
        const Vector3 position = ball->GetTransform().Position();
        camera->TickUpdate(position);
        if (position.z > 0.5f || !ball->IsBallInAir())
            return;
        const Vector3 seen = Camera::Main()->WorldToViewportPoint(position);
        least = Min(least, seen);
        most = Max(most, seen);
    }
};
DESCRIBE(CameraTicker) { type.Base<Component>(); }

TEST_F(CameraTest, KeepsBallAndPostsInThePicture) {
    const Ref<CameraTicker> ticker = SceneObject::Create("Ticker")->AddComponent<CameraTicker>();
    ticker->camera = controller;
    ticker->ball = ball;
    ball->OnBallShot += Bind(this, [this] { controller->OnBallShot(std::fabs(ball->GetTransform().Position().z)); });
    for (const Vector3& spot : {Vector3{0, 0, -17}, Vector3{0, 0, -28}, Vector3{-20, 0, -20}, Vector3{22, 0, -12}})
        for (const char* swipe : {"0.1 swipe 0.5 0.2 to 0.5 0.53 in 0.15", "0.1 swipe 0.5 0.2 to 0.5 0.5 in 0.6",
                                  "0.1 swipe 0.5 0.2 to 0.66 0.5 in 0.5", "0.1 swipe 0.5 0.2 to 0.3 0.5 in 0.2 curve 0.1"}) {
            SCOPED_TRACE(ToText(spot.x) + " " + ToText(spot.z) + ": " + swipe);
            ticker->least = Vector3::One;
            ticker->most = {};
            controller->OnScenarioStarted(spot);
            EXPECT_TRUE(Shoot(spot, swipe, 2).goal);
            for (const float post : {-3.7f, 3.7f}) {
                const float across = Camera::Main()->WorldToViewportPoint({post, 0, 0}).x;
                EXPECT_TRUE(across > 0 && across < 1) << across;
            }
            controller->OnScenarioFinished();
            EXPECT_GT(ticker->most.z, 3.4f);
            EXPECT_GT(ticker->least.z, 0.3f);
            EXPECT_TRUE(ticker->least.x > 0.2f && ticker->most.x < 0.8f) << ticker->least.x << " " << ticker->most.x;
            EXPECT_TRUE(ticker->least.y > 0.15f && ticker->most.y < 0.85f) << ticker->least.y << " " << ticker->most.y;
        }
}

TEST_F(CameraTest, StepsBackCalmlyWhenTheBallBouncesOffToASide) {
    const Vector3 spot{-17, 0.11f, -15.3f};
    controller->OnScenarioStarted(spot);
    const Vector3 start = Place();
    controller->OnBallShot(15.3f);
    Vector3 ballPlace = spot;
    const auto fly = [&](const Vector3& speed, int frames) {
        for (int i = 0; i < frames; ++i) {
            const Vector3 before = Place();
            const Vector3 direction = controller->GetTransform().Forward();
            Step();
            ballPlace = ballPlace + speed * Time::Delta();
            controller->TickUpdate(ballPlace);
            EXPECT_LT(Distance(Place(), before), 0.5f);
            EXPECT_LT(Angle(controller->GetTransform().Forward(), direction), 1.5f);
        }
    };
    fly({18.2f, 1.5f, 13}, 66);
    fly({-7.5f, -1.5f, -11}, 30);
    for (const Vector3& place : {ballPlace, Vector3::Zero}) {
        const float across = Camera::Main()->WorldToViewportPoint(place).x;
        EXPECT_TRUE(across > 0 && across < 1) << across;
    }
    controller->OnScenarioFinished();
    controller->OnScenarioStarted(spot);
    controller->TickUpdate(spot);
    EXPECT_LT(Distance(Place(), start), 0.01f);
}

TEST_F(CameraTest, FliesToTheBallWhileTheGameStandsStill) {
    controller->OnScenarioStarted({0, 0.11f, -20});
    EXPECT_LT(Distance(Place(), {0, 1.4f, -23.5f}), 0.01f);
    EXPECT_LT(Distance(controller->GetTransform().EulerAngles(), {7, 0, 0}), 0.01f);

    int finished = 0;
    controller->OnIntroFinished += Bind(this, [&finished] { ++finished; });
    Time::SetScale(0);
    controller->StartIntro();
    EXPECT_LT(Distance(Place(), {0, 4, -33.4f}), 0.1f);
    const float duration = SimulationSettings::I()->CameraIntroDuration;
    Step(int(duration * 60));
    EXPECT_EQ(finished, 0);
    Step(15);
    EXPECT_EQ(finished, 1);
    EXPECT_LT(Distance(Place(), {0, 1.4f, -23.5f}), 0.01f);
}

TEST_F(CameraTest, ShakesAndComesToRestWhereItWas) {
    controller->OnScenarioStarted({0, 0.11f, -20});
    const Vector3 rest = Place();
    const Ref<SimulationSettings> settings = SimulationSettings::I();
    const auto shakenFrames = [&](GoalType type) {
        controller->OnGoalScored(type, false);
        int frames = 0;
        for (int i = 0; i < 120; ++i) {
            Step();
            controller->TickUpdate({});
            frames += Distance(Place(), rest) > 0.00001f;
        }
        EXPECT_EQ(Place(), rest);
        return float(frames) / 60;
    };
    EXPECT_NEAR(shakenFrames(GoalType::TopBar), settings->ShakeDurationForBar, 0.03f);
    EXPECT_NEAR(shakenFrames(GoalType::LeftCorner), settings->ShakeDurationForCorner, 0.03f);
    EXPECT_NEAR(shakenFrames(GoalType::BigTargetTop), settings->ShakeDurationForGoal, 0.03f);

    EXPECT_EQ(Vibration::Count(), 0);
    controller->OnGoalScored(GoalType::Regular, true);
    EXPECT_EQ(Vibration::Count(), 1);
}

TEST_F(CameraTest, BillboardsTurnToIt) {
    const Ref<SceneObject> card = SceneObject::Create("Card");
    card->GetTransform().SetPosition({5, 3, 10});
    card->AddComponent<Billboard>();
    Step();
    EXPECT_LT(Angle(card->GetTransform().Forward(), Place() - Vector3{5, 3, 10}), 0.1f);
}

TEST_F(MatchTest, AFlashIsGoneAfterAFifthOfASecond) {
    const Ref<SceneObject> flash = Clone(*AssetStore::Get().Load<SceneObject>("match/flash"));
    const Ref<MeshRenderer> renderer = flash->GetComponent<MeshRenderer>();
    std::string shown;
    while (flash && shown.size() < 100) {
        Step();
        if (flash)
            shown += renderer->SharedMaterial()->Name().back();
    }
    EXPECT_EQ(shown, "11122221111");
}
