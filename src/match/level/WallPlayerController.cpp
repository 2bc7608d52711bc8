#include "match/level/WallPlayerController.h"

#include "match/ball/BallPhysics.h"
#include "match/level/TXRandom.h"
#include "platform/math/Random.h"
#include "platform/scene/Layers.h"
#include "platform/scene/SceneObject.h"

DESCRIBE(WallPlayerController) {
    type.Base<Component>()
        PRIVATE_FIELDS(WallPlayerController, animator, meshRenderer, capsuleCollider, kitMat, skinMat, kitMatAlpha,
                       skinMatAlpha, hairMat);
}

void WallPlayerController::SetupPlayer(const Vector3& ballPosition, bool shouldBeTransparentAndWithoutCollider,
                                       const WallPlayerDefinition& playerDefinition,
                                       const PlayerJerseyDefinition& attackerColors,
                                       const PlayerJerseyDefinition& defenderColors) {
    isRealPlayer = true;
    shouldJump = playerDefinition.jumps;

    Transform& transform = GetTransform();
    const Vector3 toBall = ballPosition - transform.Position();
    transform.SetRotation(Quaternion::LookRotation({toBall.x, 0, toBall.z}));
    const float size = TXRandom::GetSeededRandom(0.95f, 1.05f) + playerDefinition.heightOffset;
    transform.SetLocalScale({size, size, size});

    capsuleCollider->GetSceneObject().SetLayer(Layers::Find("PlayerCollider"));
    capsuleCollider->SetEnabled(!shouldBeTransparentAndWithoutCollider);
    BallPhysics::I()->ApplyTo(*capsuleCollider);

    Dress(shouldBeTransparentAndWithoutCollider, playerDefinition.attacker ? attackerColors : defenderColors);
    // Each is at another moment of his waiting.
    animator->Play("idle" + std::to_string(Random::Shared().Range(1, 4)), std::fmod(size * 997, 1.0f));
}

void WallPlayerController::Dress(bool isTransparent, const PlayerJerseyDefinition& jersey) {
    meshRenderer->SetSharedMaterials(
        {isTransparent ? kitMatAlpha : kitMat, isTransparent ? skinMatAlpha : skinMat, hairMat});

    const Ref<Material> hair = meshRenderer->OwnMaterial(2);
    Color hairColor = hair->GetColor("_Color");
    hairColor.a = isTransparent ? 0.1f : 1.0f;
    hair->SetColor("_Color", hairColor);

    const Ref<Material> kit = meshRenderer->OwnMaterial(0);
    kit->SetColor("_ShirtColor1", jersey.colorPrimaryShirt);
    kit->SetColor("_ShirtColor2", jersey.colorSecondaryShirt);
    kit->SetColor("_ShortsColor1", jersey.colorPrimaryShorts);
    kit->SetColor("_ShortsColor2", jersey.colorSecondaryShort);
    kit->SetColor("_SocksColor", jersey.colorSocks);
}

void WallPlayerController::OnBallShot() {
    if (isRealPlayer && shouldJump)
        animator->SetTrigger("react");
}
