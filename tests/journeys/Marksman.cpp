#include "Marksman.h"

#include "match/ball/BallController.h"
#include "match/ball/BallPhysics.h"
#include "match/controllers/IMatchModel.h"
#include "match/input/InputController.h"
#include "match/keeper/GoalkeeperController.h"
#include "match/level/WallPlayerController.h"
#include "match/targets/TargetController.h"
#include "platform/base/Format.h"
#include "platform/render/Screen.h"
#include "platform/scene/SceneObject.h"
#include "records/match/MatchSettings.h"
#include "settings/game/SimulationSettings.h"
#include "squad/cards/Player.h"

#include <vector>

// A straight shot. Seen from the ball: ahead is the middle of the goal, x grows to the right.
struct Marksman::Kick {
    float seconds = 0.2f; // of the swipe
    float sideways = 0;   // its direction, 1 for right across the screen
    float safety = -1;    // metres to what could stop it
};

struct Marksman::View {
    explicit View(const IMatchModel& match) : spot(FindAny<BallController>()->GetTransform().Position()), distance(Length(spot)) {
        const MatchSettings& settings = match.MatchSettings();
        power = LerpUnclamped(settings.minShootPower, settings.maxShootPower,
                              match.CurrentShooter()->GetStatNormalizedValue(StatType::ShootPower));
        for (const Ref<WallPlayerController>& man : FindAll<WallPlayerController>())
            wall.push_back(ToBall(man->GetTransform().Position() + Vector3::Up * 2.2f * man->GetTransform().LocalScale().y));
        if (const Ref<GoalkeeperController> keeper = FindAny<GoalkeeperController>())
            goalkeeper = keeper->GetTransform().Position().x;
    }

    Vector3 ToBall(const Vector3& place) const {
        const Vector3 ahead = Normalized(Vector3{-spot.x, 0, -spot.z});
        const Vector3 way = place - spot;
        return {way.x * ahead.z - way.z * ahead.x, place.y, way.x * ahead.x + way.z * ahead.z};
    }

    Kick KickTo(const Vector3& place) const;

    Vector3 spot;
    float distance;
    float power = 0;
    std::vector<Vector3> wall; // over their heads when they jump
    std::optional<float> goalkeeper;
};

// The height follows from how long the swipe takes: the nearest one that clears the wall.
Marksman::Kick Marksman::View::KickTo(const Vector3& place) const {
    const float scale = power * BallController::CoeffToCancelOutFixedTimestepEffect / BallPhysics::I()->mass;
    const float rise = 0.9f * (0.0034f * power * power - 0.239f * power + 5.303f);
    const float gravity = BallPhysics::I()->gravity;
    const Vector3 goal = ToBall(place);
    const float ahead = 1.05f * distance * scale;
    const auto heightAt = [&](float up, float time) { return BallController::BallRadius + up * time - gravity / 2 * time * time; };

    Kick best;
    for (float seconds = 0.05f; seconds < 0.45f; seconds += 0.005f) {
        const float lift = SimulationSettings::I()->DragTimeToShotPowerCurve.Evaluate(seconds);
        const float up = lift * rise * scale;
        const float height = heightAt(up, goal.z / ahead);
        const float side = goal.x / goal.z * ahead;
        const float sideways = side / scale / lift / (distance / 30 + 4 / 3.0f);
        if (height < 0.2f || height > 2.1f || std::fabs(sideways) > 0.9f)
            continue;
        float safety = 2 - std::fabs(height - place.y);
        for (const Vector3& man : wall) {
            const float time = man.z / ahead;
            safety = std::min(safety, std::max(std::fabs(side * time - man.x) - 0.6f, heightAt(up, time) - man.y - 0.15f));
        }
        if (safety > best.safety)
            best = {seconds, sideways, safety};
    }
    return best;
}

// At an even speed, so that it takes exactly as long for the way that counts. Each move is due just before its frame.
static std::string Swipe(float seconds, float sideways) {
    constexpr float Frame = 1 / 60.0f, Length = InputController::ShootDistanceThreshold;
    const float aspect = float(Screen::Height()) / float(Screen::Width());
    const float step = Length * Frame / seconds;
    std::string script = "0 press 0.5 0.3\n";
    float time = -Frame / 2;
    for (float way = 0; way <= Length;) {
        way += step;
        time += Frame;
        script += FormatInvariant("{0} move {1} {2}\n", double(time), double(0.5f + sideways * way * aspect),
                                  double(0.3f + std::sqrt(1 - sideways * sideways) * way));
    }
    return script + FormatInvariant("{0} release\n", double(time + Frame));
}

std::string Marksman::To(const Vector3& place) const {
    const Kick kick = View(match).KickTo(place);
    return Swipe(kick.seconds, kick.sideways);
}

std::string Marksman::Goal() const {
    const View view(match);
    Kick best;
    for (const float x : {-2.9f, -2.2f, -1.2f, 0.0f, 1.2f, 2.2f, 2.9f})
        for (const float y : {0.6f, 1.2f, 1.8f}) {
            Kick kick = view.KickTo({x, y, 0});
            if (view.goalkeeper)
                kick.safety = std::min(kick.safety, (std::fabs(x - *view.goalkeeper) - 1) / 2);
            if (kick.safety > best.safety)
                best = kick;
        }
    return Swipe(best.seconds, best.sideways);
}

std::string Marksman::GoalThroughTarget() const {
    const View view(match);
    Kick best;
    for (const Ref<TargetRenderer>& target : FindAny<TargetController>()->Targets())
        if (target->GetSceneObject().IsActiveInHierarchy())
            if (const Kick kick = view.KickTo(target->TransformInfo().position); kick.safety > best.safety)
                best = kick;
    return best.safety > 0 ? Swipe(best.seconds, best.sideways) : Goal();
}
