#include "match/stadium/CrowdMood.h"

#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

DESCRIBE(CrowdMood) {
    type.Base<Component>().PrivateField("ball", &CrowdMood::ball).PrivateField("crowd", &CrowdMood::crowd);
}

void CrowdMood::HandleStart() {
    ball->OnBallShot += Bind<&CrowdMood::OnBallShot>(this);
    ball->OnHitGoalkeeper += Bind<&CrowdMood::OnNearMiss>(this);
    ball->OnPostHit += Bind<&CrowdMood::OnNearMiss>(this);
    ball->OnGoalScored += Bind<&CrowdMood::OnGoalScored>(this);
}

void CrowdMood::HandleUpdate() {
    constexpr float CalmingPerSecond = 0.35f;
    static const ShaderProperty Joy("_Joy");
    joy = std::max(joy - CalmingPerSecond * Time::Delta(), 0.0f);
    for (const Ref<MeshRenderer>& part : crowd)
        part->OwnMaterial()->SetFloat(Joy, std::min(joy, 1.0f));
}
