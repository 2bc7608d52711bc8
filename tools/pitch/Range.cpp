#include "Range.h"

#include "engine/startup/AppInitializer.h"
#include "match/keeper/GoalkeeperReach.h"
#include "match/stadium/StandFlashes.h"
#include "platform/base/Format.h"
#include "platform/input/TouchScript.h"
#include "platform/math/Random.h"
#include "platform/physics/SoftNet.h"
#include "platform/render/Camera.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/SceneObject.h"

namespace {

template <class T>
void Stop() {
    for (const Ref<T>& part : FindAll<T>())
        part->SetEnabled(false);
}

} // namespace

std::string Describe(const PitchController::Shot& shot) {
    return FormatInvariant("{0}: {1} from {2:0.0} m, {3}{4}{5}{6}", shot.number, shot.zone, Length(shot.spot), shot.outcome,
                           shot.hitPost ? ", post" : "", shot.hitWall ? ", wall" : "", shot.hitGoalkeeper ? ", goalkeeper" : "");
}

Range::Range(const EngineHost::Options& options) : host(options) {
    if (options.screen)
        FrameLoop::Remove(FrameStage::Drawing, Bind<&Camera::RenderFrame>());
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    Restart(1);
}

void Range::Restart(int seed) {
    isHurried = false;
    Random::Shared() = Random(std::uint32_t(seed));
    PitchController::TakeOver(MatchMode::Single, seed);
    SceneManager::Load("NewBattle");
    host.Step(2);
    pitch = SceneObject::Find("/Match")->GetComponent<PitchController>();
    pitch->OnShotFinished += Bind(this, [this](const PitchController::Shot& shot) { finished = shot; });
    while (!pitch->IsPlaying()) {
        host.Step();
        if (Watch)
            Watch();
    }
}

PitchController::Shot Range::Shoot(const PitchController::Situation& situation, const std::function<std::string()>& swipe) {
    pitch->Deal(situation);
    host.Step();
    return Play(swipe());
}

PitchController::Shot Range::Shoot(const PitchController::Situation& situation, const std::string& swipe) {
    pitch->Deal(situation);
    return Play(swipe);
}

PitchController::Shot Range::ShootNext(const std::function<std::string()>& swipe) {
    host.Step();
    return Play(swipe());
}

void Range::Hurry() {
    if (std::exchange(isHurried, true))
        return;
    Stop<SoftNet>();
    Stop<GoalkeeperReach>();
    Stop<StandFlashes>();
}

PitchController::Shot Range::Play(const std::string& swipe) {
    TouchScript script(swipe);
    finished.reset();
    const auto isDecided = [this] { return isHurried && CurrentShot().outcome != ScenarioOutcomes::NotDecided; };
    for (int frame = 0; !finished && !isDecided() && frame < 360; ++frame) {
        script.Feed(frame / 60.0);
        host.Step();
        if (Watch)
            Watch();
    }
    return finished.value_or(isDecided() ? CurrentShot() : PitchController::Shot());
}
