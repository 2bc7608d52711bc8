#include "Measurement.h"

#include "engine/startup/AppInitializer.h"
#include "match/pitch/PitchController.h"
#include "platform/animation/Animator.h"
#include "platform/app/EngineHost.h"
#include "platform/base/Format.h"
#include "platform/input/TouchScript.h"
#include "platform/math/Random.h"
#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/SceneObject.h"

#include <cstdio>

namespace {

constexpr ZoneType Zones[] = {ZoneType::CentralLeft, ZoneType::CentralRight, ZoneType::Left45,
                              ZoneType::Right45,     ZoneType::CornerLeft,   ZoneType::CornerRight};
// Numbers of shots: what stands in the way.
constexpr int Nobody = 0;
constexpr int OnlyGoalkeeper = 1;

// A straight swipe with an angle to the right of upwards, and what the finger does then.
struct Swipe {
    float speed = 0; // screen heights per second
    float angle = 0; // degrees
    float aside = 0; // screen heights, over 0.4 s
};

std::string ScriptOf(const Swipe& swipe) {
    constexpr float Length = 0.175f;
    constexpr float HeightsPerWidth = 16.0f / 9;
    const float duration = Length / swipe.speed;
    const float x = 0.5f + Length * std::sin(swipe.angle * DegreesToRadians) * HeightsPerWidth;
    const float y = 0.3f + Length * std::cos(swipe.angle * DegreesToRadians);
    std::string script = FormatInvariant("0.1 press 0.5 0.3\n");
    const int frames = std::max(int(std::lround(duration * 60)), 1);
    for (int i = 1; i <= frames; ++i) {
        const float part = float(i) / float(frames);
        script += FormatInvariant("{0} move {1} {2}\n", 0.1f + duration * part, Lerp(0.5f, x, part), Lerp(0.3f, y, part));
    }
    constexpr int AsideFrames = 24;
    const float start = 0.15f + duration;
    for (int i = 1; swipe.aside != 0 && i <= AsideFrames; ++i)
        script += FormatInvariant("{0} move {1} {2}\n", start + float(i) / 60,
                                  x + swipe.aside * HeightsPerWidth * float(i) / AsideFrames, y);
    return script + FormatInvariant("{0} release\n", start + 0.5f);
}

class Range {
public:
    Range() {
        Kavrin::Util::AppInitialization::AppInitializer::Start();
        PitchController::TakeOver(MatchMode::Single, 1);
        SceneManager::Load("NewBattle");
        host.Step(2);
        pitch = SceneObject::Find("/Match")->GetComponent<PitchController>();
        pitch->OnShotFinished += Bind(this, [this](const PitchController::Shot& shot) { finished = shot; });
        while (!pitch->IsPlaying())
            host.Step();
    }

    std::function<void()> Watch; // after each frame

    PitchController::Shot Shoot(const PitchController::Situation& situation, const Swipe& swipe) {
        pitch->Deal(situation);
        TouchScript script(ScriptOf(swipe));
        finished.reset();
        for (int frame = 0; !finished && frame < 360; ++frame) {
            script.Feed(frame / 60.0);
            host.Step();
            if (Watch)
                Watch();
        }
        return finished.value_or(PitchController::Shot());
    }

    const PitchController::Shot& CurrentShot() const { return pitch->CurrentShot(); }

private:
    EngineHost host{EngineHost::Options{}};
    Ref<PitchController> pitch;
    std::optional<PitchController::Shot> finished;
};

void MeasureFlight(Range& range) {
    std::puts("Straight swipes from 20 m: where the ball crosses the line, by finger speed and power");
    PitchSettings& settings = *PitchSettings::I();
    const auto distance = std::exchange(settings.level.distance, {.minValue = 20, .maxValue = 20});
    for (const float stats : {50.0f, 70.0f, 100.0f}) {
        settings.shooterStats = stats;
        std::printf("  shooter %3.0f:", stats);
        for (const float speed : {0.2f, 0.3f, 0.5f, 0.8f, 1.2f, 1.6f, 2.0f, 2.5f, 3.0f, 3.5f, 4.0f, 5.0f}) {
            const auto shot = range.Shoot({.seed = 1, .number = Nobody}, {.speed = speed});
            std::printf("  %.1f:%s", speed,
                        shot.outcome == ScenarioOutcomes::Goal ? FormatInvariant("{0:0.00}", shot.crossing.y).c_str() : "miss");
        }
        std::puts("");
    }
    settings.shooterStats = 70;

    std::puts("Corners from 20 m: x and y at the line, by speed and angle");
    for (const float speed : {0.5f, 1.2f, 2.0f, 2.6f}) {
        std::printf("  speed %.1f:", speed);
        for (float angle = 0; angle <= 45; angle += 5) {
            const auto shot = range.Shoot({.seed = 1, .number = Nobody}, {.speed = speed, .angle = angle});
            if (shot.outcome == ScenarioOutcomes::Goal)
                std::printf("  %.0f:(%.1f %.1f)", angle, shot.crossing.x, shot.crossing.y);
            else
                std::printf("  %.0f:%s", angle, shot.hitPost ? "post" : "miss");
        }
        std::puts("");
    }

    std::puts("Aftertouch from 20 m: metres at the line");
    const float straight = range.Shoot({.seed = 1, .number = Nobody}, {.speed = 1.2f}).crossing.x;
    for (const float aside : {0.05f, 0.1f, 0.15f, 0.2f}) {
        const auto shot = range.Shoot({.seed = 1, .number = Nobody}, {.speed = 1.2f, .aside = aside});
        // With an aim to the other side, so that it still ends in the goal.
        const auto aimed = range.Shoot({.seed = 1, .number = Nobody}, {.speed = 1.2f, .angle = -25, .aside = aside});
        const float aim = range.Shoot({.seed = 1, .number = Nobody}, {.speed = 1.2f, .angle = -25}).crossing.x;
        std::printf("  %.2f heights: %.2f, aimed to the left %.2f\n", aside, shot.crossing.x - straight, aimed.crossing.x - aim);
    }
    settings.level.distance = distance;
}

void MeasureWall(Range& range) {
    std::puts("Past the wall and a keeper of 50, all zones: 120 swipes each, to all sides and at all speeds");
    for (const int number : {2, 8, 14}) {
        for (const bool bends : {false, true}) {
            Random random(3);
            int goals = 0;
            int blocked = 0;
            for (int i = 0; i < 120; ++i) {
                const float angle = random.Range(-38.0f, 38.0f);
                const Swipe swipe{.speed = random.Range(0.6f, 3.0f), .angle = angle,
                                  .aside = bends ? -angle / 38 * 0.12f : 0};
                const auto shot = range.Shoot({.seed = i, .number = number, .zone = Zones[i % 6]}, swipe);
                goals += shot.outcome == ScenarioOutcomes::Goal;
                blocked += shot.hitWall;
            }
            std::printf("  shot %2d, %s: %d %% goals, %d %% in the wall\n", number, bends ? "bent back" : "straight ",
                        goals * 100 / 120, blocked * 100 / 120);
        }
    }
}

// Aims past the wall, with a newcomer's hand.
void MeasureSession(Range& range) {
    std::puts("Sixty shots as they come, aimed past the wall by a newcomer, ten times: goals, saves, in the wall, others");
    Random random(4);
    int counts[6][4] = {};
    for (int session = 0; session < 10; ++session) {
        int goals = 0;
        for (int number = 1; number <= 60; ++number) {
            const int zone = goals / 2 % 6;
            const float side = zone == 0 || zone == 2 || zone == 5 ? 1 : -1; // of the pitch's own order of zones
            const float scatter = random.Range(-12.0f, 12.0f) + random.Range(-6.0f, 6.0f);
            const Swipe swipe{.speed = random.Range(0.7f, 2.6f), .angle = side * 24 + scatter,
                              .aside = number % 2 ? side * random.Range(-0.08f, 0.02f) : 0};
            const ZoneType zones[] = {ZoneType::CentralLeft, ZoneType::CentralRight, ZoneType::Left45,
                                      ZoneType::Right45, ZoneType::CornerRight, ZoneType::CornerLeft};
            const auto shot = range.Shoot({.seed = session * 100 + number, .number = number, .zone = zones[zone],
                                           .goalkeeperStats = std::min(40.0f + float(goals), 100.0f)}, swipe);
            const bool isGoal = shot.outcome == ScenarioOutcomes::Goal;
            goals += isGoal;
            ++counts[(number - 1) / 10][isGoal ? 0 : shot.hitWall ? 2 : shot.hitGoalkeeper ? 1 : 3];
        }
    }
    for (int tens = 0; tens < 6; ++tens)
        std::printf("  shots from %2d: %2d %2d %2d %2d %%\n", tens * 10 + 1, counts[tens][0], counts[tens][1], counts[tens][2], counts[tens][3]);
}

void MeasureGoalkeepers(Range& range) {
    std::puts("What keepers let in (stats 50, 70, 90): shots that would end within 1.3 m of a post, and the others");
    Random random(5);
    for (const ZoneType zone : Zones) {
        int shots[2] = {};
        int goals[2][3] = {};
        for (int i = 0; shots[0] < 50 && i < 400; ++i) {
            const Swipe swipe{.speed = random.Range(0.4f, 3.0f), .angle = random.Range(-42.0f, 42.0f),
                              .aside = i % 3 == 0 ? random.Range(-0.1f, 0.1f) : 0};
            const auto free = range.Shoot({.seed = i, .number = Nobody, .zone = zone}, swipe);
            if (free.outcome != ScenarioOutcomes::Goal)
                continue;
            const int kind = std::fabs(free.crossing.x) > 2.4f ? 0 : 1;
            if (kind == 1 && shots[1] >= 50)
                continue;
            ++shots[kind];
            for (int keeper = 0; keeper < 3; ++keeper)
                goals[kind][keeper] += range.Shoot({.seed = i, .number = OnlyGoalkeeper, .zone = zone,
                                                    .goalkeeperStats = 50 + 20 * float(keeper)}, swipe).outcome == ScenarioOutcomes::Goal;
        }
        std::printf("  %-13s", FormatInvariant("{0}", zone).c_str());
        for (int kind = 0; kind < 2; ++kind)
            std::printf("  %2d shots: %3.0f %3.0f %3.0f %%", shots[kind], 100.0 * goals[kind][0] / std::max(shots[kind], 1),
                        100.0 * goals[kind][1] / std::max(shots[kind], 1), 100.0 * goals[kind][2] / std::max(shots[kind], 1));
        std::puts("");
        std::fflush(stdout);
    }
}

// Places of the goalkeeper's joints.
class Joints {
public:
    Joints() {
        animator = SceneObject::Find("/Goalkeeper")->GetComponent<Animator>();
        const std::vector<Joint>& joints = animator->Controller()->GetSkeleton()->joints;
        for (std::size_t i = 0; i < joints.size(); ++i)
            standing[joints[i].name] = {i, Inverse(joints[i].inverseBind).TransformPoint({})};
    }

    Vector3 operator[](const std::string& name) const {
        const auto& [index, place] = standing.at(name);
        return animator->BoneMatrices()[index].TransformPoint(place);
    }

    Animator::StateInfo State() const { return animator->CurrentState(); }

private:
    Ref<Animator> animator;
    std::map<std::string, std::pair<std::size_t, Vector3>> standing;
};

void MeasureLooks(Range& range) {
    std::puts("What looks broken in 300 shots");
    std::optional<Joints> joints;
    const Ref<SceneObject> ball = SceneObject::Find("/BallParts/Ball");
    std::map<std::string, std::pair<int, std::string>> faults; // shots, the worst of them
    std::map<std::string, float> worst;
    std::map<std::string, std::string> states;
    const auto note = [&](const std::string& fault, float amount) {
        if (amount <= 0 || amount <= worst[fault])
            return;
        worst[fault] = amount;
        states[fault] = FormatInvariant("{0} at {1:0.00}", joints->State().name, joints->State().progress);
    };
    std::string lastFoot;
    Vector3 lastStand;
    float slid = 0; // in this shot
    range.Watch = [&] {
        if (!joints)
            joints.emplace();
        for (const char* name : {"hand_L", "hand_R", "toe_L", "toe_R", "head", "forearm_L", "forearm_R", "shin_L", "shin_R"}) {
            const Vector3 place = (*joints)[name];
            note(std::string("under the grass: ") + name, 0.02f - place.y);
            const float toPost = Length(Vector2{std::fabs(place.x) - 3.76f, place.z});
            if (place.y < 2.5f)
                note(std::string("in a post: ") + name, 0.08f - toPost);
        }
        // The lower foot stands.
        const std::string foot = (*joints)["toe_L"].y < (*joints)["toe_R"].y ? "toe_L" : "toe_R";
        const Vector3 stand = (*joints)[foot];
        if (foot == lastFoot && joints->State().name == "idle" && joints->State().progress > 0.05f)
            note("a standing foot slides", (slid += Distance(stand, lastStand)) - 0.1f);
        lastFoot = foot;
        lastStand = stand;
        const Vector3 place = ball->GetTransform().Position();
        if (range.CurrentShot().outcome == ScenarioOutcomes::Goal)
            note("ball behind the net", place.z - 2.3f);
        note("ball under the grass", 0.08f - place.y);
        const PitchController::Shot& shot = range.CurrentShot();
        if (shot.outcome == ScenarioOutcomes::NotDecided && !shot.hitGoalkeeper && !shot.hitPost && place.z < 0) {
            const Vector3 seen = Camera::Main()->WorldToScreenPoint(place);
            const float aside = std::fabs(seen.x / float(Screen::Width()) - 0.5f);
            const float up = std::fabs(seen.y / float(Screen::Height()) - 0.5f);
            note("ball out of the picture (shares of it)", std::max(aside, up) - 0.5f);
        }
    };
    Random random(9);
    for (int i = 0; i < 300; ++i) {
        worst.clear();
        slid = 0;
        const Swipe swipe{.speed = random.Range(0.4f, 3.0f), .angle = random.Range(-42.0f, 42.0f),
                          .aside = i % 3 == 0 ? random.Range(-0.1f, 0.1f) : 0};
        const PitchController::Situation situation{
            .seed = i, .number = 1, .zone = Zones[i % 6], .goalkeeperStats = 40 + float(i % 7) * 10};
        range.Shoot(situation, swipe);
        for (const auto& [fault, amount] : worst) {
            auto& [count, text] = faults[fault];
            ++count;
            static std::map<std::string, float> most;
            if (amount > most[fault]) {
                most[fault] = amount;
                text = states[fault] + FormatInvariant(", {0:0.00} m: shot {1}, {2}, keeper {3}, speed {4:0.00} angle {5:0.0} aside {6:0.00}", amount, i,
                                       situation.zone, situation.goalkeeperStats, swipe.speed, swipe.angle, swipe.aside);
            }
        }
    }
    range.Watch = nullptr;
    for (const auto& [fault, found] : faults)
        std::printf("  %-30s %3d shots, at most %s\n", fault.c_str(), found.first, found.second.c_str());
}

} // namespace

void Measure(std::string_view what) {
    Range range;
    const std::pair<std::string_view, void (*)(Range&)> subjects[] = {
        {"flight", MeasureFlight}, {"wall", MeasureWall}, {"session", MeasureSession}, {"goalkeepers", MeasureGoalkeepers}, {"looks", MeasureLooks}};
    for (const auto& [name, measure] : subjects)
        if (what.empty() || what == name)
            measure(range);
}
