#include "Shooter.h"

#include "Range.h"
#include "match/ball/BallController.h"
#include "match/ball/BallPhysics.h"
#include "match/keeper/GoalkeeperController.h"
#include "match/level/WallPlayerController.h"
#include "match/pitch/PitchSettings.h"
#include "match/targets/TargetController.h"
#include "platform/base/Format.h"
#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
#include "platform/scene/SceneObject.h"
#include "settings/game/SimulationSettings.h"
#include "squad/cards/Player.h"

namespace {

constexpr float PostX = 3.7f;
constexpr float BarHeight = 2.44f;
constexpr float KickLength = InputController::ShootDistanceThreshold;
constexpr float PressSeconds = 0.1f;
constexpr float SwipeSeconds = 0.15f; // until the kick
constexpr float HookSeconds = 0.25f;
constexpr float MostHook = 0.25f; // screen heights
// From the kick to the middle of the hook.
constexpr float HookDelay = 0.2f;
// What a man of the wall covers when he jumps.
constexpr float ManHalfWidth = 0.45f;
constexpr float ManHeight = 2.15f;

// How far a thumb has come when this part of its time is over.
float Ease(float part) { return part * part * part * (10 + part * (-15 + 6 * part)); }

float PartOfTimeFor(float way) {
    float part = 0;
    while (part < 1 && Ease(part) < way)
        part += 0.005f;
    return part;
}

// The swipe that is so long on its way and shoots so high.
float SecondsFor(float lift) {
    float seconds = 0.03f;
    while (seconds < 0.5f && SimulationSettings::I()->DragTimeToShotPowerCurve.Evaluate(seconds) > lift)
        seconds += 0.005f;
    return seconds;
}

// In heights of the screen.
Vector3 SeenPlace(const Vector3& place) { return Camera::Main()->WorldToScreenPoint(place) / float(Screen::Height()); }

Vector3 SeenBall() { return SeenPlace(FindAny<BallController>()->GetTransform().Position()); }

} // namespace

struct Shooter::Target {
    Ref<TargetRenderer> renderer;
    Vector3 place;
    Vector3 speed;

    // It turns before the frame and the targets there, and with a wall also in the middle.
    Vector3 At(float seconds, bool hasWall) const {
        const float half = renderer->TransformInfo().width / 2;
        const float border = half + SimulationSettings::I()->PostTargetsAreaWidth;
        const float left = !hasWall || place.x < 0 ? border - PostX : 0;
        const float right = !hasWall || place.x > 0 ? PostX - border : 0;
        return {speed.x == 0 ? place.x : left + PingPong(place.x + speed.x * seconds - left, right - left),
                speed.y == 0 ? place.y : half + PingPong(place.y + speed.y * seconds - half, BarHeight - border - half), 0};
    }
};

// Seen from the ball: ahead is the middle of the goal, x grows to the right.
struct Shooter::View {
    Vector3 spot;
    float distance = 0;
    float power = 0;
    float speed = 0; // what the power makes of a force of 1
    float curvePower = 0;
    std::vector<Vector3> wall; // over their heads when they jump
    std::vector<Target> targets;
    std::optional<Vector3> goalkeeper;
    float goalkeeperSkill = 0;

    Vector3 ToBall(const Vector3& place) const {
        const Vector3 ahead = Normalized(Vector3{-spot.x, 0, -spot.z});
        const Vector3 way = place - spot;
        return {way.x * ahead.z - way.z * ahead.x, place.y, way.x * ahead.x + way.z * ahead.z};
    }
    // The ball needs as long from everywhere.
    float SecondsTo(float ahead) const { return ahead / distance / (1.05f * speed); }
};

struct Shooter::Kick {
    float wait = 0; // seconds before he swipes
    Vector3 place; // in the goal
    float points = 0;
    float side = 0; // speeds to the side and up
    float up = 0;
    float bend = 0; // what the spin adds to the side in a second

    Vector3 At(float seconds) const {
        const float bent = std::max(seconds - HookDelay, 0.0f);
        return {side * seconds + bend / 2 * bent * bent,
                BallController::BallRadius + up * seconds - BallPhysics::I()->gravity / 2 * seconds * seconds, 0};
    }
};

float Shooter::Bell() { return random.Range(-1.0f, 1.0f) + random.Range(-1.0f, 1.0f) + random.Range(-1.0f, 1.0f); }

std::string Shooter::Swipe(Range& range) {
    const PitchSettings& settings = *PitchSettings::I();
    const float normal = Player::GetStatNormalizedValue(settings.shooterStats);
    View view{.spot = FindAny<BallController>()->GetTransform().Position(),
              .power = Lerp(settings.match.minShootPower, settings.match.maxShootPower, normal),
              .curvePower = Lerp(settings.match.minCurvePower, settings.match.maxCurvePower, normal)};
    view.distance = Length(view.spot);
    view.speed = view.power * BallController::CoeffToCancelOutFixedTimestepEffect / BallPhysics::I()->mass;
    for (const Ref<WallPlayerController>& man : FindAll<WallPlayerController>())
        view.wall.push_back(view.ToBall(man->GetTransform().Position() + Vector3::Up * ManHeight * man->GetTransform().LocalScale().y));
    view.targets = WatchTargets(range);
    if (const Ref<GoalkeeperController> goalkeeper = FindAny<GoalkeeperController>())
        view.goalkeeper = view.ToBall(goalkeeper->GetTransform().Position());
    view.goalkeeperSkill = Player::GetStatNormalizedValue(range.GoalkeeperStats());
    return Draw(view, Choose(view));
}

// Tells from a few frames how they move.
std::vector<Shooter::Target> Shooter::WatchTargets(Range& range) {
    constexpr int Frames = 6;
    std::vector<Target> targets;
    for (const Ref<TargetRenderer>& target : FindAny<TargetController>()->Targets())
        if (target->GetSceneObject().IsActiveInHierarchy() && target->AmountText()->Text() != "0")
            targets.push_back({target, target->TransformInfo().position});
    range.Wait(Frames);
    for (Target& target : targets) {
        const Vector3 place = target.renderer->TransformInfo().position;
        target.speed = (place - target.place) * (60.0f / Frames);
        target.place = place;
    }
    return targets;
}

// The better he is, the more ways he weighs.
Shooter::Kick Shooter::Choose(const View& view) {
    const int places = 1 + int(std::lround(9 * skill));
    Kick best;
    float bestWorth = -std::numeric_limits<float>::infinity();
    for (int i = 0; i < places; ++i)
        for (const Kick& kick : WaysTo(view, PickPlace(view)))
            if (const float worth = Judge(view, kick); worth > bestWorth) {
                best = kick;
                bestWorth = worth;
            }
    return best;
}

// Somewhere in the goal, or a target.
Shooter::Kick Shooter::PickPlace(const View& view) {
    const float points = float(PitchSettings::I()->match.baseGoalPoints);
    if (onlyKnowsCorners)
        return {.place = {random.Range(0, 2) == 0 ? -3.25f : 3.25f, 1.95f, 0}, .points = points};
    if (view.targets.empty() || (random.Range(0, 2) == 0 && !onlyShootsAtTargets))
        return {.place = {random.Range(-3.4f, 3.4f), random.Range(0.25f, 2.15f), 0}, .points = points};
    const Target& target = view.targets[std::size_t(random.Range(0, int(view.targets.size())))];
    // With experience he waits until a moving one will be where he can hit it.
    const float wait = target.speed == Vector3::Zero ? 0 : random.Range(0.0f, 2.5f * skill);
    const float untilThere = wait + PressSeconds + SwipeSeconds + view.SecondsTo(view.distance);
    const float width = target.renderer->TransformInfo().width;
    return {.wait = wait,
            .place = target.At(untilThere * knowledge, !view.wall.empty()) + Vector3::Right * random.Range(-0.3f, 0.3f) * width,
            .points = std::max(std::stof(target.renderer->AmountText()->Text()) * skill, points)};
}

// Straight, and for those who can bend a ball also round each end of the wall.
std::vector<Shooter::Kick> Shooter::WaysTo(const View& view, Kick kick) const {
    const Vector3 goal = view.ToBall(kick.place);
    const float seconds = view.SecondsTo(goal.z);
    kick.side = goal.x / seconds;
    kick.up = (kick.place.y - BallController::BallRadius) / seconds + BallPhysics::I()->gravity / 2 * seconds;
    std::vector<Kick> ways{kick};
    if (skill < 0.4f || view.wall.empty())
        return ways;
    const auto [left, right] = std::minmax_element(view.wall.begin(), view.wall.end(),
                                                   [](const Vector3& a, const Vector3& b) { return a.x < b.x; });
    const float atWall = view.SecondsTo(left->z);
    const auto bentAfter = [](float time) { return std::pow(std::max(time - HookDelay, 0.0f), 2.0f) / 2; };
    for (const float end : {left->x - ManHalfWidth - 0.2f, right->x + ManHalfWidth + 0.2f}) {
        kick.bend = (goal.x - end * seconds / atWall) / (bentAfter(seconds) - bentAfter(atWall) * seconds / atWall);
        kick.side = (goal.x - kick.bend * bentAfter(seconds)) / seconds;
        if (std::fabs(kick.bend) < MostHook * view.curvePower)
            ways.push_back(kick);
    }
    return ways;
}

// The points that he expects of it.
float Shooter::Judge(const View& view, const Kick& kick) const {
    // The better his aim, the nearer he dares to go to men and frame.
    const float margin = Lerp(0.6f, 0.2f, skill);
    float chance = 1 - 0.6f * std::fabs(kick.bend) / (MostHook * view.curvePower);
    for (const Vector3& man : view.wall) {
        const Vector3 ball = kick.At(view.SecondsTo(man.z));
        if (std::fabs(ball.x - man.x) < ManHalfWidth + margin / 2 && ball.y < man.y + margin / 4)
            chance = 0.02f;
    }
    chance -= std::max(std::fabs(kick.place.x) - PostX + margin, 0.0f) + std::max(kick.place.y - BarHeight + margin, 0.0f);
    if (view.goalkeeper) {
        const float reach = Lerp(0.35f, 1.7f, view.goalkeeperSkill);
        chance *= Clamp((std::fabs(view.ToBall(kick.place).x - view.goalkeeper->x) - reach) / 1.6f, 0.05f, 1);
    }
    return chance * (kick.points + goalWorth);
}

std::string Shooter::Draw(const View& view, const Kick& kick) {
    const Vector3 ball = SeenPlace(view.spot);
    const Vector3 seen = SeenPlace(kick.place) - ball;

    // What the ball makes of a swipe, the other way round.
    const float rise = 0.9f * (0.0034f * view.power * view.power - 0.239f * view.power + 5.303f);
    const float right = SecondsFor(kick.up / view.speed / rise);
    const float lift = SimulationSettings::I()->DragTimeToShotPowerCurve.Evaluate(right);
    const float sideways = kick.side / view.speed / lift / (view.distance / 30 + 4 / 3.0f);
    const float rightAngle = std::asin(Clamp(sideways, -0.8f, 0.8f));

    const bool flicks = random.Range(0.0f, 1.0f) < 0.3f * (1 - skill) * (1 - skill);
    const float asItComes = flicks ? random.Range(0.03f, 0.06f) : 0.14f * std::exp(0.4f * Bell());
    return Move({ball.x, ball.y}, kick.wait,
                {.angle = Lerp(std::atan2(seen.x, seen.y), rightAngle, knowledge),
                 .seconds = std::exp(Lerp(std::log(asItComes), std::log(right), knowledge)),
                 .hook = kick.bend / view.curvePower});
}

std::string Shooter::SwipeBlindly(const Motion& motion) {
    const Vector3 ball = SeenBall();
    return Move({ball.x, ball.y}, 0, motion);
}

std::string Shooter::SwipeAtCircle(float seconds) {
    Vector3 place{0, BarHeight / 2, 0};
    for (const Ref<TargetRenderer>& target : FindAny<TargetController>()->Targets())
        if (!target->IsPostTarget() && target->GetSceneObject().IsActiveInHierarchy())
            place = target->TransformInfo().position;
    const Vector3 ball = SeenBall();
    const Vector3 way = SeenPlace(place) - ball;
    return Move({ball.x, ball.y}, 0, {.angle = std::atan2(way.x, way.y), .seconds = seconds});
}

std::string Shooter::Move(const Vector2& ball, float wait, const Motion& motion) {
    const float height = float(Screen::Height());
    const float width = float(Screen::Width());
    const float seconds = motion.seconds * std::exp(Lerp(0.25f, 0.1f, skill) * Bell());
    const float angle = motion.angle + Lerp(6.0f, 1.8f, skill) * DegreesToRadians * Bell();
    const float hook = motion.hook * (1 + Lerp(0.4f, 0.12f, skill) * Bell());

    const float start = wait + PressSeconds;
    const float length = motion.hook != 0 ? 0.2f : random.Range(0.19f, 0.35f);
    const float duration = seconds / PartOfTimeFor(KickLength / length);
    constexpr float Frame = 1 / 60.0f;
    std::string script = FormatInvariant("{0} press {1} {2}\n", start, ball.x * height / width, ball.y);
    const float end = duration + (hook != 0 ? HookSeconds : 0);
    for (float time = Frame; time < end + Frame; time += Frame) {
        const float way = length * Ease(std::min(time / duration, 1.0f));
        const float aside = hook * Ease(Clamp01((time - duration) / HookSeconds));
        const Vector2 tremble = Vector2{Bell(), Bell()} * 0.0007f;
        script += FormatInvariant("{0} move {1} {2}\n", start + time, (ball.x + std::sin(angle) * way + aside + tremble.x) * height / width,
                                  ball.y + std::cos(angle) * way + tremble.y);
    }
    return script + FormatInvariant("{0} release\n", start + end + 2 * Frame);
}
