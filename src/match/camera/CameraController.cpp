#include "match/camera/CameraController.h"

#include "core/math/ColorUtil.h"
#include "platform/input/Vibration.h"
#include "platform/math/Random.h"
#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
#include "platform/scene/Time.h"
#include "settings/game/SimulationSettings.h"

namespace {

constexpr Vector3 FlarePositionOffset{0.153f, 0.145f, 0};
constexpr float FlareMaxAlpha = 0.2f;
constexpr float FlareEnlargementSpeed = 1;
constexpr float FlareRotationSpeed = 15;
constexpr float FlareFadeoutSpeed = 0.2f;

// Degrees downwards. Near the goal it looks down more, or the goalkeeper's feet and a ball before him would be cut off.
constexpr float FarTilt = 7;
constexpr float NearTilt = 11;
constexpr float NearDistance = 8;
constexpr float FarDistance = 16;

float TiltAt(const Vector3& place) {
    const float distance = Length(Vector2{place.x, place.z});
    return SmoothStep(NearTilt, FarTilt, (distance - NearDistance) / (FarDistance - NearDistance));
}

Vector3 EachSmooth(const Vector3& from, const Vector3& to, float t) {
    return {SmoothStep(from.x, to.x, t), SmoothStep(from.y, to.y, t), SmoothStep(from.z, to.z, t)};
}

const ShaderProperty& TintColor() {
    static const ShaderProperty property("_TintColor");
    return property;
}

float ShakeDurationFor(GoalType goalType) {
    const Ref<SimulationSettings> settings = SimulationSettings::I();
    switch (goalType) {
    case GoalType::LeftPost:
    case GoalType::RightPost: return settings->ShakeDurationForPost;
    case GoalType::LeftCorner:
    case GoalType::RightCorner: return settings->ShakeDurationForCorner;
    case GoalType::TopBar: return settings->ShakeDurationForBar;
    case GoalType::CircleTarget:
    case GoalType::ExtraLifeTarget: return settings->ShakeDurationForTarget;
    default: return settings->ShakeDurationForGoal;
    }
}

} // namespace

DESCRIBE(CameraController) {
    type.Base<Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher>()
        PRIVATE_FIELDS(CameraController, flareAnchor, flareRenderer);
}

void CameraController::SetPosition(const Vector3& value) { GetTransform().SetPosition(value); }
void CameraController::LookAt(const Vector3& target) { GetTransform().LookAt(target); }

void CameraController::TickStart() { SetFlarePosition(); }

void CameraController::SetFlarePosition() {
    const Vector3 corner = Camera::Main()->ScreenToWorldPoint({float(Screen::Width()), float(Screen::Height()), 1});
    flareAnchor->GetTransform().SetPosition(corner + FlarePositionOffset);
}

void CameraController::OnScenarioStarted(const Vector3& newBallPosition) {
    Vector3 place = newBallPosition + Normalized(newBallPosition) * CameraDistanceFromTheBall;
    place.y = CameraHeight;
    SetPosition(place);
    LookAt(Vector3::Zero);
    const Vector3 angles = GetTransform().EulerAngles();
    GetTransform().SetEulerAngles({FarTilt, angles.y, angles.z});

    flareAnchor->GetTransform().SetLocalScale(Vector3::One);
    flareAnchor->GetTransform().SetLocalEulerAngles(Vector3::Zero);
    SetFlareAlpha(FlareMaxAlpha);

    shouldAnimateFlare = false;
    shakeDuration = 0;
    randomPointInsideBox = Vector3::Zero;
    isBallShot = isGoalScored = hasBallLeftItsWay = isSteppedBack = false;
    stepBack = turnAside = {};
}

void CameraController::PlaceForIntro() {
    introEndPoint = GetTransform().Position();
    introEndRotation = GetTransform().EulerAngles();
    introStartPoint = introEndPoint - GetTransform().Forward() * 10;
    introStartPoint.y = 4;
    introStartRotation = {15, introEndRotation.y, introEndRotation.z};
    SetPosition(introStartPoint);
    GetTransform().SetEulerAngles(introStartRotation);
}

void CameraController::StartIntro() {
    PlaceForIntro();
    StartRoutine(AnimateIntro());
}

Routine CameraController::AnimateIntro() {
    co_yield nullptr;
    co_yield nullptr;
    co_yield WaitForRealSeconds(0.1f);
    StartRoutine(FlyToBall());
}

Routine CameraController::FlyToBall() {
    for (float t = 0; t < 1;) {
        t += Time::UnscaledDelta() / SimulationSettings::I()->CameraIntroDuration;
        SetPosition(EachSmooth(introStartPoint, introEndPoint, t));
        GetTransform().SetEulerAngles(EachSmooth(introStartRotation, introEndRotation, t));
        if (t < 1)
            co_yield nullptr;
    }
    OnIntroFinished.Dispatch();
}

void CameraController::TickUpdate(const Vector3& ballPosition) {
    RevertCameraShakeFromLastFrame();
    RevertStepBackFromLastFrame();
    if (shouldFollowTheBall)
        FollowTheBall(ballPosition);
    if (shouldLookAfterTheBall)
        LookAfterTheBall(ballPosition);
    if (isBallShot)
        StepBack(ballPosition);
    if (shakeDuration > 0)
        ShakeTheCamera();
}

void CameraController::OnBallShot(float ballDistanceToGoal) {
    shouldFollowTheBall = true;
    shouldLookAfterTheBall = false;
    isBallShot = true;
    lastBallMove = Vector3::Zero;
    lastBallPosition = {0, 0, -ballDistanceToGoal};
    ballTrackingPassedTime = 0;
    ballInitialDistanceToGoal = ballDistanceToGoal;
    currentSpeed = 0;
    shouldAnimateFlare = true;
}

float CameraController::HalfWidthOfPicture() const {
    return std::tan(GetComponent<Camera>()->FieldOfView() / 2 * DegreesToRadians) * float(Screen::Width()) / float(Screen::Height());
}

float CameraController::YawTo(const Vector3& place) const {
    const Vector3 way = place - GetTransform().Position();
    return std::atan2(way.x, way.z) * RadiansToDegrees;
}

CameraController::GoalView CameraController::ViewOfGoal() const {
    constexpr float HalfGoal = 3.9f;
    const float left = YawTo({-HalfGoal, 0, 0});
    const float half = DeltaAngle(left, YawTo({HalfGoal, 0, 0})) / 2;
    return {left + half, std::atan(HalfWidthOfPicture()) * RadiansToDegrees - half};
}

// It comes to rest before a post leaves the picture.
Vector3 CameraController::KeepAwayFromGoal(const Vector3& next) const {
    constexpr float Nearest = 9.5f;
    constexpr float SlowWithin = 1; // metres
    constexpr float SlowBelow = 4; // degrees
    const Vector3 place = GetTransform().Position();
    const float distance = Length(Vector2{place.x, place.z});
    if (Length(Vector2{next.x, next.z}) > distance)
        return next;
    return Lerp(place, next, std::min((distance - Nearest) / SlowWithin, ViewOfGoal().room / SlowBelow));
}

void CameraController::FollowTheBall(const Vector3& ballPosition) {
    const Ref<SimulationSettings> settings = SimulationSettings::I();
    // After a frame that took long it would find itself before the ball, and turn round for it.
    constexpr float LongestStep = 0.1f;
    const float seconds = std::min(Time::Delta(), LongestStep);
    ballTrackingPassedTime += Time::Delta();
    if (ballTrackingPassedTime > settings->CameraFollowDuration) {
        shouldFollowTheBall = false;
        return;
    }
    const float percent = ballTrackingPassedTime / settings->CameraFollowDuration;
    // It lets a slow ball go ahead.
    constexpr float LowestBall = 0.12f; // in the picture
    constexpr float FreeFrom = 0.22f;
    const float lead = InverseLerp(LowestBall, FreeFrom, GetComponent<Camera>()->WorldToViewportPoint(ballPosition).y);
    const float pace = lead * settings->CameraSpeedCoeff.Evaluate(percent);
    currentSpeed = ballInitialDistanceToGoal / 30 * pace * settings->CameraMovementSpeed;

    const Vector3 place = GetTransform().Position();
    Vector3 goal = ballPosition + Normalized(ballPosition - place) * 5;
    goal.y = settings->CameraMaxHeight;
    const Vector3 next = KeepAwayFromGoal(MoveTowards(place, goal, currentSpeed * seconds));
    // It climbs steeply enough to see over the wall, also when it stops behind it.
    constexpr float ClimbInSecond = 7;
    SetPosition({next.x, MoveTowards(place.y, goal.y, ClimbInSecond * pace * seconds), next.z});

    const Quaternion rotation = GetTransform().Rotation();
    const Vector3 angles = rotation.EulerAngles();
    const Quaternion turned = Slerp(rotation, Quaternion::Euler(angles.x, YawTo(ballPosition), angles.z),
                                    Clamp01(settings->CameraRotationCoeff.Evaluate(percent) *
                                            settings->CameraRotationSpeed * seconds));
    // Both posts are seen, and on its way the ball in any case.
    const GoalView view = ViewOfGoal();
    const float room = std::max(view.room, 0.0f);
    float aside = Clamp(DeltaAngle(view.yaw, turned.EulerAngles().y), -room, room);
    if (!hasBallLeftItsWay) {
        constexpr float BallMargin = 0.75f; // of the way from the picture's middle to its side
        const float ballSide = std::atan(HalfWidthOfPicture() * BallMargin) * RadiansToDegrees;
        const float toBall = DeltaAngle(view.yaw, YawTo(ballPosition));
        aside = Clamp(aside, toBall - ballSide, toBall + ballSide);
    }
    GetTransform().SetEulerAngles({TiltAt(GetTransform().Position()), view.yaw + aside, angles.z});

    if (shouldAnimateFlare && FlareAlpha() > 0)
        UpdateFlare(percent);
}

void CameraController::BallHitTheWallHandler() {
    shouldFollowTheBall = false;
    shouldLookAfterTheBall = true;
}

// Not when it comes back: that would whirl the stadium round.
void CameraController::LookAfterTheBall(const Vector3& ballPosition) {
    constexpr float TurnInSecond = 3;
    constexpr float MostAside = 10; // degrees from the goal
    const Vector3 place = GetTransform().Position();
    const Vector3 toBall = ballPosition - place;
    const Vector3 toGoal = -place;
    if (Dot(Normalized(toBall), Normalized(toGoal)) < 0.3f)
        return;
    const auto yawOf = [](const Vector3& way) { return std::atan2(way.x, way.z) * RadiansToDegrees; };
    const float aside = std::remainder(yawOf(toBall) - yawOf(toGoal), 360.0f);
    const Quaternion rotation = GetTransform().Rotation();
    const Vector3 angles = rotation.EulerAngles();
    const Quaternion aim = Quaternion::Euler(angles.x, yawOf(toGoal) + Clamp(aside, -MostAside, MostAside), angles.z);
    GetTransform().SetRotation(Slerp(rotation, aim, Clamp01(TurnInSecond * Time::Delta())));
}

void CameraController::Glide::Tick(float seconds) {
    constexpr float Haste = 6;
    speed += (Haste * Haste * (aim - value) - 2 * Haste * speed) * seconds;
    value += speed * seconds;
}

// Swerve turns it by a few degrees in a frame at most.
bool CameraController::HasLeftItsWay(const Vector3& ballPosition) {
    constexpr float LeastMove = 0.02f;
    constexpr float StraightOn = 0.98f;
    constexpr float BesideGoal = 4;
    Vector3 move = ballPosition - lastBallPosition;
    move.y = 0;
    const bool isTurned = Length(move) > LeastMove && Length(lastBallMove) > LeastMove &&
                          Dot(Normalized(move), Normalized(lastBallMove)) < StraightOn;
    lastBallPosition = ballPosition;
    lastBallMove = move;
    return isTurned || (ballPosition.z > 0 && std::fabs(ballPosition.x) > BesideGoal);
}

// The shortest step back from which both are in the picture, and the least turn that it needs.
void CameraController::AimStepBack(const Vector3& ballPosition) {
    constexpr float FarthestStep = 9;
    constexpr float StepFromGoal = 2; // or the wall would stand before the cheers
    constexpr float Ahead = 0.35f; // seconds
    constexpr float BallMargin = 0.85f; // of the way from the picture's middle to its side
    constexpr float GoalMargin = 0.65f;
    const float halfWidth = HalfWidthOfPicture();
    const Quaternion toCamera = Inverse(Quaternion::Euler(0, GetTransform().EulerAngles().y, 0));
    const Vector3 place = GetTransform().Position();
    const float ahead = isGoalScored ? 0 : Ahead; // the net stops it
    const Vector3 ball = toCamera * (ballPosition + lastBallMove * (ahead / std::max(Time::Delta(), 0.001f)) - place);
    const Vector3 goal = toCamera * -place;
    const float ballSide = std::atan(halfWidth * BallMargin) * RadiansToDegrees;
    const float goalSide = std::atan(halfWidth * GoalMargin) * RadiansToDegrees;
    const bool isStill = stepBack.aim == 0 && turnAside.aim == 0;
    if (isStill && ball.z > 1 && std::fabs(std::atan2(ball.x, ball.z)) * RadiansToDegrees < ballSide)
        return;
    // The goal stays near until a ball that still comes to it, or close by, is there.
    constexpr float CloseBy = 10;
    const bool isStillComing =
        lastBallMove.z > 0 && ballPosition.z < 0 &&
        std::fabs(ballPosition.x - lastBallMove.x / lastBallMove.z * ballPosition.z) < CloseBy;
    const float farthest = isStillComing ? stepBack.aim : isGoalScored ? StepFromGoal : FarthestStep;
    for (float step = stepBack.aim; step <= farthest; step += 0.25f) {
        if (ball.z + step < 1)
            continue;
        const float toBall = std::atan2(ball.x, ball.z + step) * RadiansToDegrees;
        const float toGoal = std::atan2(goal.x, goal.z + step) * RadiansToDegrees;
        const float least = std::max(toBall - ballSide, toGoal - goalSide);
        const float most = std::min(toBall + ballSide, toGoal + goalSide);
        if (least > most)
            continue;
        stepBack.aim = step;
        turnAside.aim = Clamp(0, least, most);
        return;
    }
}

void CameraController::StepBack(const Vector3& ballPosition) {
    hasBallLeftItsWay |= HasLeftItsWay(ballPosition) && !isGoalScored; // the net holds it
    if (!hasBallLeftItsWay || Time::Delta() <= 0)
        return;
    AimStepBack(ballPosition);
    const float seconds = std::min(Time::Delta(), 0.05f);
    stepBack.Tick(seconds);
    turnAside.Tick(seconds);
    placeBeforeStep = GetTransform().Position();
    rotationBeforeStep = GetTransform().Rotation();
    isSteppedBack = true;
    const Vector3 angles = GetTransform().EulerAngles();
    const Vector3 back = Quaternion::Euler(0, angles.y, 0) * Vector3{0, 0, -stepBack.value};
    SetPosition(placeBeforeStep + back);
    GetTransform().SetEulerAngles({angles.x, angles.y + turnAside.value, angles.z});
}

void CameraController::RevertStepBackFromLastFrame() {
    if (!isSteppedBack)
        return;
    SetPosition(placeBeforeStep);
    GetTransform().SetRotation(rotationBeforeStep);
    isSteppedBack = false;
}

void CameraController::UpdateFlare(float percent) {
    const float change = SimulationSettings::I()->CameraSpeedCoeff.Evaluate(percent) * Time::Delta();
    Transform& anchor = flareAnchor->GetTransform();
    const float size = anchor.LocalScale().x + change * FlareEnlargementSpeed;
    anchor.SetLocalScale({size, size, size});
    anchor.SetLocalEulerAngles({0, 0, anchor.LocalEulerAngles().z + change * FlareRotationSpeed});
    SetFlareAlpha(FlareAlpha() - change * FlareFadeoutSpeed);
}

float CameraController::FlareAlpha() const { return flareRenderer->OwnMaterial()->GetColor(TintColor()).a; }

void CameraController::SetFlareAlpha(float value) {
    using Kavrin::Util::BaseLib::ColorUtil::GetWithAlpha;
    const Ref<Material> material = flareRenderer->OwnMaterial();
    material->SetColor(TintColor(), GetWithAlpha(material->GetColor(TintColor()), value));
}

void CameraController::OnGoalScored(GoalType goalType, bool vibrationEnabled) {
    if (vibrationEnabled)
        Vibration::Vibrate();
    isGoalScored = true;
    shakeDuration = ShakeDurationFor(goalType);
}

void CameraController::ShakeTheCamera() {
    const Ref<SimulationSettings> settings = SimulationSettings::I();
    originalPos = GetTransform().Position();
    shakeDuration -= Time::Delta() * settings->ShakeDecreaseCoeff;
    randomPointInsideBox = Vector3::Zero;
    if (shakeDuration > 0)
        for (int axis = 0; axis < 3; ++axis)
            randomPointInsideBox[axis] = Random::Shared().Range(0.0f, 1.0f) * settings->ShakePower;
    SetPosition(originalPos + randomPointInsideBox);
}

// So that the shakes don't add up.
void CameraController::RevertCameraShakeFromLastFrame() {
    SetPosition(GetTransform().Position() - randomPointInsideBox);
    randomPointInsideBox = Vector3::Zero;
}

Routine CameraController::AnimateCameraGoingUp(float duration) {
    for (float t = Time::Delta() / duration; t < 1; t += Time::Delta() / duration) {
        SetPosition({Lerp(-45, -30, t), Lerp(10, 15, t), -50});
        LookAt(Vector3::Zero);
        co_yield nullptr;
    }
}
