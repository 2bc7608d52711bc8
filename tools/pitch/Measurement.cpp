#include "Measurement.h"

#include "Balance.h"
#include "Range.h"
#include "Shooter.h"
#include "platform/animation/Animator.h"
#include "platform/base/Format.h"
#include "platform/math/Random.h"
#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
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

// Every third one bends.
Swipe AnySwipe(Random& random) {
    const float speed = random.Range(0.4f, 3.0f);
    const float angle = random.Range(-42.0f, 42.0f);
    return {speed, angle, random.Range(0, 3) == 0 ? random.Range(-0.1f, 0.1f) : 0};
}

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

PitchController::Shot Shoot(Range& range, const PitchController::Situation& situation, const Swipe& swipe) {
    return range.Shoot(situation, ScriptOf(swipe));
}

void MeasureFlight(Range& range) {
    std::puts("Straight swipes from 20 m: where the ball crosses the line, by finger speed and power");
    PitchSettings& settings = *PitchSettings::I();
    const auto distance = std::exchange(settings.level.distance, {.minValue = 20, .maxValue = 20});
    for (const float stats : {50.0f, 70.0f, 100.0f}) {
        settings.shooterStats = stats;
        std::printf("  shooter %3.0f:", stats);
        for (const float speed : {0.2f, 0.3f, 0.5f, 0.8f, 1.2f, 1.6f, 2.0f, 2.5f, 3.0f, 3.5f, 4.0f, 5.0f}) {
            const auto shot = Shoot(range, {.seed = 1, .number = Nobody}, {.speed = speed});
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
            const auto shot = Shoot(range, {.seed = 1, .number = Nobody}, {.speed = speed, .angle = angle});
            if (shot.outcome == ScenarioOutcomes::Goal)
                std::printf("  %.0f:(%.1f %.1f)", angle, shot.crossing.x, shot.crossing.y);
            else
                std::printf("  %.0f:%s", angle, shot.hitPost ? "post" : "miss");
        }
        std::puts("");
    }

    std::puts("Aftertouch from 20 m: metres at the line");
    const float straight = Shoot(range, {.seed = 1, .number = Nobody}, {.speed = 1.2f}).crossing.x;
    for (const float aside : {0.05f, 0.1f, 0.15f, 0.2f}) {
        const auto shot = Shoot(range, {.seed = 1, .number = Nobody}, {.speed = 1.2f, .aside = aside});
        // With an aim to the other side, so that it still ends in the goal.
        const auto aimed = Shoot(range, {.seed = 1, .number = Nobody}, {.speed = 1.2f, .angle = -25, .aside = aside});
        const float aim = Shoot(range, {.seed = 1, .number = Nobody}, {.speed = 1.2f, .angle = -25}).crossing.x;
        std::printf("  %.2f heights: %.2f, aimed to the left %.2f\n", aside, shot.crossing.x - straight, aimed.crossing.x - aim);
    }
    settings.level.distance = distance;
}

// Whether the side of the goal that the wall covers can be reached at all.
void MeasureWaysBehindTheWall(Range& range) {
    std::puts("Goals behind the wall of shot 40 and a keeper of 40: of 100 swipes that aim there, by zone");
    for (const bool bends : {false, true}) {
        std::printf("  %s:", bends ? "bent round it" : "straight     ");
        for (const ZoneType zone : Zones) {
            const float wallSide = ::Zones::IsZoneTypeOnLeftSide(zone) ? -1 : 1;
            Random random(8);
            int goals = 0;
            for (int i = 0; i < 100; ++i) {
                // A bent ball starts beside the wall, on either side.
                const float angle = wallSide * (bends ? random.Range(-20.0f, 60.0f) : random.Range(5.0f, 40.0f));
                const float aside = bends ? wallSide * random.Range(-0.25f, 0.25f) : 0;
                const auto shot = Shoot(range, {.seed = i, .number = 40, .zone = zone, .goalkeeperStats = 40},
                                              {.speed = random.Range(0.6f, 3.0f), .angle = angle, .aside = aside});
                goals += shot.outcome == ScenarioOutcomes::Goal && shot.crossing.x * wallSide > 1;
            }
            std::printf(" %3d", goals);
        }
        std::puts("");
    }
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
                const auto shot = Shoot(range, {.seed = i, .number = number, .zone = Zones[i % 6]}, swipe);
                goals += shot.outcome == ScenarioOutcomes::Goal;
                blocked += shot.hitWall;
            }
            std::printf("  shot %2d, %s: %d %% goals, %d %% in the wall\n", number, bends ? "bent back" : "straight ",
                        goals * 100 / 120, blocked * 100 / 120);
        }
    }
    MeasureWaysBehindTheWall(range);
}

void MeasureGoalkeepers(Range& range) {
    std::puts("What keepers let in (stats 50, 70, 90): shots that would end within 1.3 m of a post, and the others");
    Random random(5);
    for (const ZoneType zone : Zones) {
        int shots[2] = {};
        int goals[2][3] = {};
        for (int i = 0; shots[0] < 50 && i < 400; ++i) {
            const Swipe swipe = AnySwipe(random);
            const auto free = Shoot(range, {.seed = i, .number = Nobody, .zone = zone}, swipe);
            if (free.outcome != ScenarioOutcomes::Goal)
                continue;
            const int kind = std::fabs(free.crossing.x) > 2.4f ? 0 : 1;
            if (kind == 1 && shots[1] >= 50)
                continue;
            ++shots[kind];
            for (int keeper = 0; keeper < 3; ++keeper)
                goals[kind][keeper] += Shoot(range, {.seed = i, .number = OnlyGoalkeeper, .zone = zone,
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

// Places of the goalkeeper's joints, as he is drawn.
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
        return body->GetTransform().TransformPoint(pose->BoneMatrices()[index].TransformPoint(place));
    }

    Animator::StateInfo State() const { return animator->CurrentState(); }

private:
    Ref<Animator> animator;
    Ref<SceneObject> body = SceneObject::Find("/Goalkeeper/Body");
    Ref<ISkeletonPose> pose = body->GetComponentInParent<ISkeletonPose>();
    std::map<std::string, std::pair<std::size_t, Vector3>> standing;
};

// Looks at every frame for what a player would take for a fault. How bad it is counts in metres, from 0 on.
class Inspector {
public:
    void Inspect(const PitchController::Shot& shot) {
        InspectGoalkeeper(shot.hitGoalkeeper);
        const Vector3 place = ball->GetTransform().Position();
        Note("ball in the grass", 0.08f - place.y);
        if (shot.outcome == ScenarioOutcomes::Goal)
            Note("ball behind the net, which gives way by 0.5 m", place.z - 2.8f);
        if (shot.outcome == ScenarioOutcomes::NotDecided && !shot.hitGoalkeeper && !shot.hitPost && place.z < 0)
            Note("ball out of the picture", SharesOutOfThePicture(place));
    }

    void FinishShot(const std::string& description) {
        for (const auto& [name, amount] : inThisShot) {
            Fault& fault = faults[name];
            ++fault.shots;
            if (amount > fault.most)
                fault = {fault.shots, amount, description};
        }
        inThisShot.clear();
        slid = 0;
    }

    void Print() const {
        for (const auto& [name, fault] : faults)
            std::printf("  %s: %d shots, at most %.2f in %s\n", name.c_str(), fault.shots, fault.most, fault.description.c_str());
        if (faults.empty())
            std::puts("  nothing");
    }

private:
    struct Fault {
        int shots = 0;
        float most = 0;
        std::string description;
    };

    void Note(const std::string& name, float amount) {
        if (amount > 0)
            inThisShot[name] = std::max(inThisShot[name], amount);
    }

    void InspectGoalkeeper(bool isTouched) {
        constexpr std::pair<const char*, const char*> Limbs[] = {
            {"upperarm_L", "forearm_L"}, {"forearm_L", "hand_L"}, {"upperarm_R", "forearm_R"}, {"forearm_R", "hand_R"},
            {"thigh_L", "shin_L"},       {"shin_L", "toe_L"},     {"thigh_R", "shin_R"},       {"shin_R", "toe_R"},
            {"hips", "chest"},           {"chest", "head"}};
        const Vector3 ballPlace = ball->GetTransform().Position();
        for (const auto& [from, to] : Limbs) {
            for (float part = 0; part <= 1; part += 0.125f) {
                const Vector3 place = Lerp(joints[from], joints[to], part);
                Note(std::string("keeper in the grass: ") + to, 0.02f - place.y);
                if (!isTouched)
                    Note(std::string("ball through the keeper: ") + to, 0.16f - DistanceToWay(place, lastBallPlace, ballPlace));
                if (place.y < 2.5f)
                    Note(std::string("keeper in a post: ") + to, 0.08f - Length(Vector2{std::fabs(place.x) - 3.76f, place.z}));
            }
        }
        lastBallPlace = ballPlace;
        const std::string lower = joints["toe_L"].y < joints["toe_R"].y ? "toe_L" : "toe_R";
        if (lower == foot && joints.State().name == "idle" && joints.State().progress > 0.05f)
            slid += Distance(joints[lower], footPlace);
        Note("keeper slides on a foot by more than 0.2 m", slid - 0.2f);
        foot = lower;
        footPlace = joints[lower];
    }

    static float DistanceToWay(const Vector3& place, const Vector3& from, const Vector3& to) {
        const Vector3 way = to - from;
        // A new shot is no way.
        const float length = Dot(way, way);
        const float part = length > 0 && length < 1 ? Clamp01(Dot(place - from, way) / length) : 1;
        return Distance(place, from + way * part);
    }

    static float SharesOutOfThePicture(const Vector3& place) {
        const Vector3 seen = Camera::Main()->WorldToScreenPoint(place);
        return std::max(std::fabs(seen.x / float(Screen::Width()) - 0.5f), std::fabs(seen.y / float(Screen::Height()) - 0.5f)) - 0.5f;
    }

    Joints joints;
    Ref<SceneObject> ball = SceneObject::Find("/BallParts/Ball");
    std::map<std::string, Fault> faults;
    std::map<std::string, float> inThisShot;
    std::string foot; // that he stands on
    Vector3 footPlace;
    Vector3 lastBallPlace;
    float slid = 0;
};

void MeasureLooks(Range& range) {
    std::puts("What looks broken in 600 shots");
    Inspector inspector;
    range.Watch = [&] { inspector.Inspect(range.CurrentShot()); };
    Random random(9);
    for (int i = 0; i < 600; ++i) {
        const Swipe swipe = AnySwipe(random);
        const PitchController::Situation situation{
            .seed = i, .number = 1, .zone = Zones[i % 6], .goalkeeperStats = 40 + float(i % 7) * 10};
        Shoot(range, situation, swipe);
        inspector.FinishShot(FormatInvariant("shot {0} from {1}, keeper {2}, speed {3:0.00}, angle {4:0.0}, aside {5:0.00}", i,
                                             situation.zone, situation.goalkeeperStats, swipe.speed, swipe.angle, swipe.aside));
    }
    range.Watch = nullptr;
    inspector.Print();
}

// How far the ball is from the nearer hand when it turns back, as the player sees it from behind the ball.
void MeasureHands(Range& range) {
    const Joints joints;
    const Ref<SceneObject> ball = SceneObject::Find("/BallParts/Ball");
    std::map<std::string, std::vector<float>> distances;
    bool isSaved = false;
    Vector3 lastPlace;
    range.Watch = [&] {
        const Vector3 place = ball->GetTransform().Position();
        if (range.CurrentShot().hitGoalkeeper && !isSaved) {
            isSaved = true;
            const Vector3 way = Normalized(Vector3{lastPlace.x, 0, lastPlace.z} - range.CurrentShot().spot);
            float nearest = std::numeric_limits<float>::infinity();
            for (const char* hand : {"hand_L", "hand_R"}) {
                const Vector3 toBall = lastPlace - joints[hand];
                nearest = std::min(nearest, Length(toBall - way * Dot(toBall, way)));
            }
            distances["all"].push_back(nearest);
            distances[joints.State().name].push_back(nearest);
        }
        lastPlace = place;
    };
    Random random(9);
    for (int i = 0; i < 600; ++i) {
        isSaved = false;
        Shoot(range, {.seed = i, .number = OnlyGoalkeeper, .zone = Zones[i % 6], .goalkeeperStats = 40 + float(i % 7) * 10},
                    AnySwipe(random));
    }
    range.Watch = nullptr;
    std::puts("From the ball to the nearer hand when it turns back, in 600 shots");
    for (auto& [save, all] : distances) {
        std::sort(all.begin(), all.end());
        const auto far = all.end() - std::upper_bound(all.begin(), all.end(), 0.5f);
        std::printf("  %-20s %3d saves: median %.2f m, %3.0f %% above 0.5 m, at most %.2f m\n", save.c_str(), int(all.size()),
                    all[all.size() / 2], 100.0 * double(far) / double(all.size()), all.back());
    }
}

// What the player sees of the goal and of the ball, and where balls end that nobody holds.
void MeasureView(Range& range) {
    constexpr int ShotsFromZone = 60;
    std::puts("Regular players, by zone: how much of the picture's width the goal fills when the ball arrives, in the middle and at least;"
              " shots whose ball is out of sight on its way there, and for more than 0.2 s later; how high and how far from the goal balls come");
    const Ref<SceneObject> ball = SceneObject::Find("/BallParts/Ball");
    const auto across = [](const Vector3& place) { return Camera::Main()->WorldToViewportPoint(place); };
    Shooter player(0.5f, 4);
    for (const ZoneType zone : Zones) {
        std::vector<float> shares;
        int unseenFlights = 0;
        int unseenShots = 0;
        float highest = 0;
        float farthest = 0;
        bool hasArrived = false;
        bool wasSeen = true; // on its way
        int unseenFrames = 0;
        range.Watch = [&] {
            const PitchController::Shot& shot = range.CurrentShot();
            const Vector3 place = ball->GetTransform().Position();
            if (!hasArrived && (place.z > -1 || shot.hitGoalkeeper || shot.outcome != ScenarioOutcomes::NotDecided)) {
                hasArrived = true;
                shares.push_back(across({3.76f, 0, 0}).x - across({-3.76f, 0, 0}).x);
            }
            const Vector3 seen = across(place);
            const bool isSeen = seen.z > 0 && seen.x > 0 && seen.x < 1 && seen.y > 0 && seen.y < 1;
            wasSeen &= isSeen || hasArrived || shot.hitPost || shot.hitWall;
            unseenFrames += !isSeen;
            highest = std::max(highest, place.y);
            farthest = std::max(farthest, Length(place));
        };
        for (int i = 0; i < ShotsFromZone; ++i) {
            hasArrived = false;
            wasSeen = true;
            unseenFrames = 0;
            range.Shoot({.seed = i, .number = 1 + i % 12, .zone = zone, .goalkeeperStats = 40 + float(i % 6) * 10},
                        [&] { return player.Swipe(range); });
            unseenFlights += !wasSeen;
            unseenShots += unseenFrames > 12;
        }
        std::sort(shares.begin(), shares.end());
        std::printf("  %-13s %3.0f %%, %3.0f %%  unseen %d, %2d of %d  %4.1f m high, %4.1f m far\n", FormatInvariant("{0}", zone).c_str(),
                    100 * shares[shares.size() / 2], 100 * shares.front(), unseenFlights, unseenShots, ShotsFromZone, highest, farthest);
        std::fflush(stdout);
    }
    range.Watch = nullptr;
}

} // namespace

void Measure(std::string_view what) {
    const std::pair<std::string_view, void (*)(Range&)> subjects[] = {
        {"flight", MeasureFlight}, {"wall", MeasureWall}, {"goalkeepers", MeasureGoalkeepers}, {"looks", MeasureLooks},
        {"hands", MeasureHands},   {"saves", MeasureSaves}, {"view", MeasureView},
        {"players", MeasurePlayers}};
    if (!what.empty() && std::ranges::none_of(subjects, [what](const auto& subject) { return subject.first == what; }))
        throw std::invalid_argument("Nothing to measure is called " + std::string(what));
    Range range;
    for (const auto& [name, measure] : subjects)
        if (what.empty() || what == name)
            measure(range);
}
