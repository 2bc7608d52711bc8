#include "match/stadium/CrowdMood.h"

#include "engine/audio/AudioClipBank.h"
#include "engine/audio/SoundManager.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

using Kavrin::Audio::AudioClipBank;
using Kavrin::Audio::SoundManager;

DESCRIBE(CrowdMood) {
    type.Base<Component>().PrivateField("ball", &CrowdMood::ball).PrivateField("crowd", &CrowdMood::crowd);
}

void CrowdMood::HandleStart() {
    ball->OnBallShot += Bind<&CrowdMood::OnBallShot>(this);
    ball->OnHitGoalkeeper += Bind<&CrowdMood::OnHitGoalkeeper>(this);
    ball->OnPostHit += Bind<&CrowdMood::OnPostHit>(this);
    ball->OnWallHit += Bind<&CrowdMood::Sigh>(this);
    ball->OnGoalScored += Bind<&CrowdMood::OnGoalScored>(this);
    ball->OnOutOfBounds += Bind<&CrowdMood::OnOutOfBounds>(this);
}

void CrowdMood::OnBallShot() {
    isHoping = true;
    Cheer(0.15f);
}

void CrowdMood::OnHitGoalkeeper() {
    isHoping = false;
    Cheer(0.4f);
}

void CrowdMood::OnGoalScored(Vector3) {
    isHoping = false;
    Cheer(1.6f);
}

// It may be told of the same ball in every frame.
void CrowdMood::Sigh() {
    if (std::exchange(isHoping, false))
        SoundManager::Instance().Play(AudioClipBank::I()->CrowdSigh, 1);
}

void CrowdMood::HandleUpdate() {
    constexpr float CalmingPerSecond = 0.35f;
    static const ShaderProperty Joy("_Joy");
    joy = std::max(joy - CalmingPerSecond * Time::Delta(), 0.0f);
    for (const Ref<MeshRenderer>& part : crowd)
        part->OwnMaterial()->SetFloat(Joy, std::min(joy, 1.0f));
}
