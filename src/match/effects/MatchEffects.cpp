#include "match/effects/MatchEffects.h"

#include "platform/render/ParticleSystem.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

DESCRIBE(MatchEffects) {
    type.Base<Component>()
        PRIVATE_FIELDS(MatchEffects, ball, targets, marker, grass, touch, hit, confetti);
}

void MatchEffects::HandleStart() {
    ball->OnBallShot += Bind<&MatchEffects::OnBallShot>(this);
    ball->OnGoalScored += Bind<&MatchEffects::OnGoalScored>(this);
    ball->OnHitGoalkeeper += Bind<&MatchEffects::OnHitGoalkeeper>(this);
    ball->OnWallHit += Bind<&MatchEffects::OnTouch>(this);
    ball->OnPostHit += Bind<&MatchEffects::OnTouch>(this);
}

void MatchEffects::HandleLateUpdate() {
    // By now the match has marked them, and knows what the goal is worth.
    if (std::exchange(mustCelebrate, false))
        for (const Ref<SceneObject>& fountain : confetti)
            Play(*fountain, fountain->GetTransform().Position());
    if (std::exchange(mustShowTargets, false))
        ShowHitTargets();
    if (secondsToSave >= 0 && (secondsToSave -= Time::Delta()) < 0)
        OnTouch();
    if (isShotRunning && !ball->IsBallInAir())
        StartAgain();
}

void MatchEffects::OnBallShot() {
    isShotRunning = true;
    marker->SetActive(false);
    const Vector3 place = ball->GetTransform().Position();
    Play(*grass, {place.x, 0, place.z});
}

void MatchEffects::OnTouch() {
    if (isShotRunning)
        Play(*touch, ball->SeenPlace());
}

void MatchEffects::OnGoalScored(Vector3) {
    // It comes in every frame until the match has noticed the goal.
    if (std::exchange(isGoal, true))
        return;
    mustShowTargets = mustCelebrate = true;
}

void MatchEffects::ShowHitTargets() {
    for (const Ref<TargetRenderer>& target : ownTargets ? *ownTargets : targets->Targets())
        if (target->IsHit && target->GetSceneObject().IsActiveInHierarchy())
            Play(*hit, target->TransformInfo().position + Vector3{0, 0, -0.2f});
}

void MatchEffects::StartAgain() {
    isShotRunning = isGoal = false;
    secondsToSave = -1;
    marker->SetActive(true);
    // The camera is somewhere else now.
    for (const Ref<ParticleSystem>& particles : GetComponentsInChildren<ParticleSystem>()) {
        particles->Stop();
        particles->Clear();
    }
}

void MatchEffects::Play(SceneObject& effect, const Vector3& place) {
    effect.GetTransform().SetPosition(place);
    effect.SetActive(true);
    for (const Ref<ParticleSystem>& particles : effect.GetComponentsInChildren<ParticleSystem>())
        particles->Play();
}
