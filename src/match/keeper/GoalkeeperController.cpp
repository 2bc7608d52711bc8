#include "match/keeper/GoalkeeperController.h"

#include "platform/math/Random.h"
#include "platform/physics/PhysicsWorld.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

namespace {

constexpr float GoalkeeperRange = 2.25f;
constexpr float GoalkeeperSideStepAnimationSpeed = 10;
// Balls farther away than his range are answered so much earlier.
constexpr float HeadStartForFarBalls = 0.2f;
// But not those that still fly that far past the goal: they may bend back into it, and he waits to see.
constexpr float MostBend = 0.5f;
// Nearer than this he stands on his point.
constexpr float OnThePoint = 0.01f;
// At which the feet of his steps stay in place on the pitch, in metres per second.
constexpr float StepSpeed = 1.2f;

// How fast a ball he can hold, in metres per second, by his strength.
constexpr float HeldSpeedWorst = 15;
constexpr float HeldSpeedBest = 30;
// A ball that comes nearer to him than this doesn't make him dive, however badly he judges it.
constexpr float BodyWidth = 0.5f;
// So near he expects it then: farther aside he would jump away from it.
constexpr float OnHisBody = 0.35f;
// A ball that far beside him draws him at least so far to its side.
constexpr float WellBeside = 1;
// One that comes nearer doesn't make him duck or jump much, either: it would fly over him, or between his legs.
constexpr float HeightErrorNearby = 0.25f;
constexpr float LeastWay = 0.6f;
// Who expects a ball on his other side doesn't jump there. He steps that way, sees it, and jumps to the ball only so many seconds before
// it arrives, and not high: too late to hold it.
constexpr float TooLate = 0.13f;

// How long a save's clip still goes on when he is down on the grass, or on his feet again.
constexpr float RestSeconds = 0.65f;
// He hurries, since the next ball comes soon.
constexpr float GettingUpSpeed = 1.3f;
// A save with a shorter way leaves him where he stood.
constexpr float OnTheSpot = 0.2f;

constexpr float PostX = 3.7f;
constexpr float ArmRadius = 0.5f;
constexpr float WideArmRadius = 1.5f;

// A way of saving that exists to both sides. The way is how far his feet and hips leave his place, in metres.
struct Save {
    float until; // the distance to the side at which the next one begins
    const char* name;
    float way;
};
constexpr float Far = std::numeric_limits<float>::infinity();
constexpr Save LowSaves[] = {
    {0.6f, "closeLow", 0.1f}, {1.85f, "divingLow", 1.03f}, {2.7f, "divingMid", 1.87f}, {Far, "divingMidLong", 2.63f}};
constexpr Save MiddleSaves[] = {{0.4f, "closeMid", 0.16f},
                                {1.7f, "jumpMid", 1.16f},
                                {2.2f, "divingMid", 1.87f},
                                {2.7f, "divingMidLong", 2.63f},
                                {Far, "divingHigh", 2.98f}};
constexpr Save HighSaves[] = {{1.7f, "closeHigh", 1.14f}, {Far, "divingHigh", 2.98f}};
constexpr float MiddleHeight = 0.75f;
constexpr float HighHeight = 1.3f;
constexpr float OverHeight = 2.04f;
constexpr float CentreWidth = 0.55f;
// Stretched out, he needs so much room beyond his hips.
constexpr float Stretch = 1.1f;

const Save& FindSave(std::span<const Save> saves, float distance) {
    return *std::find_if(saves.begin(), saves.end(), [distance](const Save& save) { return distance < save.until; });
}

std::string TriggerOf(const Save& save, bool isLeft) {
    const std::string side = isLeft ? "Left" : "Right";
    if (save.name == std::string_view("divingMidLong"))
        return "divingMid" + side + "Long";
    return save.name + side;
}

} // namespace

DESCRIBE(GoalkeeperController) {
    type.Base<Component>()
        PRIVATE_FIELDS(GoalkeeperController, skinnedMeshRenderer, animator, kitEasy, kitMedium, kitHard, men, skins,
                       hairColors, leftArmCollider, rightArmCollider, reach);
}

void GoalkeeperController::TickStart(Ptr<Player> player, const MatchSettings& settings) {
    goalkeeper = std::move(player);
    matchSettings = settings;
    animator->SetTrigger("idle");
}

void GoalkeeperController::OnScenarioStarted(bool shouldGoalkeeperBeActive, const Vector3& ballPosition,
                                             const std::optional<Vector3>& goalkeeperPosition) {
    GetSceneObject().SetActive(shouldGoalkeeperBeActive);
    if (shouldGoalkeeperBeActive) {
        animator->SetTrigger("idle");
        animator->SetFloat("idleToSideStep", 0);
        animator->SetSpeed(1);
        animator->SetRootWay(Vector3::One);
        shouldTrackTheBall = false;
        GetTransform().SetPosition(goalkeeperPosition.value_or(GetGoalkeeperInitialPosition(ballPosition)));
        GetTransform().LookAt({ballPosition.x * 0.7f, 0, ballPosition.z});
        SetArmRadius(ArmRadius);
        reach->Rest();
        PutOnKit();
    }
    isSavingWithBothHands = false;
    holdsBall.reset();
    parryingHand.reset();
    StopRoutine(waitForBallTrackStart);
    StopRoutine(followUp);
    afterSave.clear();
}

void GoalkeeperController::OnShotDecided(bool isGoal) {
    StopRoutine(followUp);
    if (GetSceneObject().IsActiveInHierarchy())
        followUp = StartRoutine(FollowUp(isGoal));
}

Routine GoalkeeperController::FollowUp(bool isGoal) {
    const auto isBusy = [this] {
        const Animator::StateInfo state = animator->CurrentState();
        return state.length * (1 - state.progress) > RestSeconds;
    };
    // A fast ball may be in the net before he dives.
    while (afterSave.empty() || isBusy())
        co_yield nullptr;
    animator->SetSpeed(isGoal ? 1 : GettingUpSpeed);
    animator->SetTrigger(isGoal ? afterGoal : afterSave);
    afterSave.clear();
}

Vector3 GoalkeeperController::GetGoalkeeperInitialPosition(const Vector3& ballPosition) {
    const Vector3 ball{ballPosition.x, 0, ballPosition.z};
    const Vector3 left{-PostX, 0, 0};
    const Vector3 right{PostX, 0, 0};
    const Vector3 nearerPost = Distance(ball, left) < Distance(ball, right) ? left : right;
    const Vector3 toGoal = Normalized(-ball);
    return ball + toGoal * Dot(nearerPost - ball, toGoal);
}

void GoalkeeperController::PutOnKit() {
    const int rating = goalkeeper->GetPlayerOvr();
    std::vector<Ref<Material>> materials = skinnedMeshRenderer->SharedMaterials();
    materials.resize(3);
    const std::size_t level = rating <= 66 ? 0 : rating <= 84 ? 1 : 2;
    materials[0] = level == 0 ? kitEasy : level == 1 ? kitMedium : kitHard;
    skinnedMeshRenderer->SetSharedMaterials(std::move(materials));
    if (men.size() != 3 || skins.size() != 3 || hairColors.size() != 3)
        return;
    skinnedMeshRenderer->SetSharedMesh(men[level]);
    skinnedMeshRenderer->OwnMaterial(1)->SetMainTexture(skins[level]);
    skinnedMeshRenderer->OwnMaterial(2)->SetColor("_Color", hairColors[level]);
}

void GoalkeeperController::OnBallShot(const Vector3& ballPosition) {
    if (GetSceneObject().IsActiveInHierarchy())
        waitForBallTrackStart = StartRoutine(WaitForBallTrackStart(
            Lerp(matchSettings.evalTimeWorst, matchSettings.evalTimeBest,
                 goalkeeper->GetStatNormalizedValue(StatType::Reflex))));
    previousFrameBallPosition = ballPosition;
    wasFar = false;
    isOnWrongFoot = false;
    timeWhenGoalkeeperShouldJump = Lerp(matchSettings.goalkeeperReactionTimeWorst,
                                        matchSettings.goalkeeperReactionTimeBest,
                                        goalkeeper->GetStatNormalizedValue(StatType::Reach));
}

Routine GoalkeeperController::WaitForBallTrackStart(float timeToWait) {
    co_yield WaitForSeconds(timeToWait);
    shouldTrackTheBall = true;
}

std::optional<Vector3> GoalkeeperController::HoldBall(bool hasTouchedHim) {
    if (!hasTouchedHim)
        return {};
    if (!holdsBall) {
        holdsBall = isSavingWithBothHands && CanHold(ballSpeed);
        if (!*holdsBall)
            parryingHand = reach->BallAtHand();
        if (*holdsBall && !afterSave.empty())
            afterSave = "holdBall";
    }
    return *holdsBall ? std::optional(reach->Hold()) : std::nullopt;
}

bool GoalkeeperController::CanHold(float speed) const {
    return speed < Lerp(HeldSpeedWorst, HeldSpeedBest, goalkeeper->GetStatNormalizedValue(StatType::Strength));
}

void GoalkeeperController::TickUpdate(const Vector3& ballPosition, const Vector3& ballVelocity,
                                      const Vector3& ballCurveForce) {
    reach->FollowBall(ballPosition, ballVelocity, ballCurveForce);
    ballSpeed = Length(ballVelocity);
    if (!shouldTrackTheBall || !GetSceneObject().IsActiveInHierarchy() || Length(ballVelocity) <= 0.1f)
        return;
    const float speed = Length(Vector2{ballVelocity.x, ballVelocity.z});
    const float timeToArrival = Distance(GetTransform().Position(), ballPosition) / speed;

    Vector3 aim = CrossingPoint(ballPosition);
    aim.x += ballCurveForce.x / 20 * matchSettings.goalkeeperSpinCorrection;
    aim.y = ballPosition.y + ballVelocity.y * timeToArrival +
            timeToArrival * timeToArrival * 0.5f * PhysicsWorld::Gravity().y;

    const Vector3 point{aim.x, 0, aim.z};
    SideStep(point);

    const float distance = Distance(point, GetTransform().Position());
    const bool isFar = distance > GoalkeeperRange && distance < DistanceToPost() + MostBend;
    const bool isEarly = isFar && std::exchange(wasFar, true);
    // A slow ball over his shoulder never comes so near to himself: he would jump when it is in the net, and anywhere.
    const float timeLeft =
        isOnWrongFoot ? Length(Vector2{point.x - ballPosition.x, point.z - ballPosition.z}) / speed : timeToArrival;
    if (timeLeft < timeWhenGoalkeeperShouldJump + (isEarly ? HeadStartForFarBalls : 0)) {
        const Vector3 expected =
            isOnWrongFoot ? Vector3{aim.x, std::min(aim.y, MiddleHeight), aim.z} : Misjudge(aim, distance);
        const float place = GetTransform().Position().x;
        if (distance >= BodyWidth && (expected.x - place) * (aim.x - place) < 0) {
            isOnWrongFoot = true;
            timeWhenGoalkeeperShouldJump = TooLate;
        } else {
            PickAnimation(expected);
            reach->Begin();
            shouldTrackTheBall = false;
        }
    }
    previousFrameBallPosition = ballPosition;
}

Vector3 GoalkeeperController::Misjudge(Vector3 aim, float distance) const {
    const float error = 1 - Clamp01(goalkeeper->GetStatNormalizedValue(StatType::Reflex));
    const float aside = Random::Shared().Range(-2 * error, 2 * error);
    const float up = Random::Shared().Range(-error, error);
    aim.y += distance < WellBeside ? Clamp(up, -HeightErrorNearby, HeightErrorNearby) : up;
    const float place = GetTransform().Position().x;
    const float way = aim.x - place;
    aim.x = distance < BodyWidth ? place + Clamp(way + aside, -OnHisBody, OnHisBody) : aim.x + aside;
    // He may come too short, but he sees on which side the ball flies.
    if (std::fabs(way) > WellBeside && (aim.x - place) * Sign(way) < LeastWay)
        aim.x = place + LeastWay * Sign(way);
    return aim;
}

Vector3 GoalkeeperController::CrossingPoint(const Vector3& ballPosition) const {
    const Vector3 own = GetTransform().Position();
    const Vector3 way = ballPosition - previousFrameBallPosition;
    if (std::fabs(way.x) <= 0.001f)
        return own;

    const Vector3 right = GetTransform().Right();
    Vector3 crossing;
    if (std::fabs(right.z) <= 0.001f) {
        crossing.z = own.z;
        crossing.x = ballPosition.x + way.x / way.z * (crossing.z - ballPosition.z);
    } else {
        const float slope = right.x / right.z;
        const float ballSlope = way.z / way.x;
        crossing.z = (ballPosition.z + ballSlope * (own.x - slope * own.z - ballPosition.x)) / (1 - ballSlope * slope);
        crossing.x = slope * (crossing.z - own.z) + own.x;
    }
    // A ball that flies along his line crosses it nowhere.
    const bool isSomewhere = std::fabs(crossing.x) < 1000 && std::fabs(crossing.z) < 1000;
    return isSomewhere ? crossing : own;
}

float GoalkeeperController::DistanceToPost() const {
    const Vector3 place = GetTransform().Position();
    return std::min(Distance(place, {-PostX, 0, 0}), Distance(place, {PostX, 0, 0}));
}

void GoalkeeperController::SideStep(const Vector3& ball) {
    const Vector3 start = GetTransform().Position();
    const Vector3 point = isOnWrongFoot ? start * 2 - ball : ball;
    const float speed = isOnWrongFoot ? StepSpeed
                                      : LerpUnclamped(matchSettings.sidestepSpeedWorst, matchSettings.sidestepSpeedBest,
                                                      goalkeeper->GetStatNormalizedValue(StatType::Reach));
    const Vector3 place = MoveTowards(start, point, speed * Time::Delta());
    GetTransform().SetPosition(place);

    const bool stands = Distance(place, point) < OnThePoint;
    const float blend = stands ? 0 : Sign(point.x - place.x);
    animator->SetFloat("idleToSideStep", MoveTowards(animator->GetFloat("idleToSideStep"), blend,
                                                     GoalkeeperSideStepAnimationSpeed * Time::Delta()));
    animator->SetSpeed(stands ? 1 : speed / StepSpeed);
}

void GoalkeeperController::PickAnimation(const Vector3& target) {
    const Vector3 place = GetTransform().Position();
    const float distance = Length(Vector2{target.x - place.x, target.z - place.z});
    const bool isLeft = distance * Sign(target.x - place.x) > 0;
    animator->SetSpeed(Clamp(0.85f + 0.15f * distance, 1, 1.375f));

    if (target.y >= HighHeight && distance < CentreWidth) {
        const bool isOver = target.y >= OverHeight;
        isSavingWithBothHands = !isOver;
        if (isOver)
            SetArmRadius(WideArmRadius);
        animator->SetTrigger(isOver ? "closeOverCenter" : "closeHighCenter");
        afterSave = afterGoal = "nod";
        return;
    }
    const std::span<const Save> saves = target.y < MiddleHeight ? std::span<const Save>(LowSaves)
                                        : target.y < HighHeight ? std::span<const Save>(MiddleSaves)
                                                                : std::span<const Save>(HighSaves);
    const Save& save = FindSave(saves, distance);
    if (&save == &HighSaves[0])
        SetArmRadius(WideArmRadius);
    animator->SetRootWay({FreePartOfWay(save.way, isLeft ? 1.0f : -1.0f), 1, 1});
    animator->SetTrigger(TriggerOf(save, isLeft));
    const std::string name = save.name;
    const std::string side = isLeft ? "Left" : "Right";
    isSavingWithBothHands = name.starts_with("close");
    if (!isSavingWithBothHands) {
        afterSave = name + "Up" + side;
        afterGoal = name + "Beat" + side;
    } else if (save.way < OnTheSpot)
        afterSave = afterGoal = "nod";
}

float GoalkeeperController::FreePartOfWay(float way, float side) const {
    const Vector3 place = GetTransform().Position();
    const Vector3 aside = GetTransform().Right() * Sign(GetTransform().Right().x) * side;
    const float toPost = (PostX * side - place.x) / aside.x;
    const bool passesPost = std::fabs(place.z + aside.z * toPost) > 0.6f;
    return passesPost ? 1 : Clamp01((toPost - Stretch) / way);
}

void GoalkeeperController::SetArmRadius(float value) {
    leftArmCollider->SetRadius(value);
    rightArmCollider->SetRadius(value);
}
