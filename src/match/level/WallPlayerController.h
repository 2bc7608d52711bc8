#pragma once

#include "platform/animation/Animator.h"
#include "platform/physics/Collider.h"
#include "platform/render/SkinnedMeshRenderer.h"
#include "records/match/WallPlayers.h"

// A footballer of the wall.
class WallPlayerController final : public Component {
    REFLECTED(WallPlayerController);

public:
    // Draws his size from the match's seeded numbers.
    void SetupPlayer(const Vector3& ballPosition, bool shouldBeTransparentAndWithoutCollider,
                     const WallPlayerDefinition& playerDefinition, const PlayerJerseyDefinition& attackerColors,
                     const PlayerJerseyDefinition& defenderColors);
    void OnBallShot();

private:
    void Dress(bool isTransparent, const PlayerJerseyDefinition& jersey);

    Ref<Animator> animator;
    Ref<SkinnedMeshRenderer> meshRenderer; // its slots: kit, skin, hair
    Ref<CapsuleCollider> capsuleCollider;
    Ref<Material> kitMat;
    Ref<Material> skinMat;
    Ref<Material> kitMatAlpha;
    Ref<Material> skinMatAlpha;
    Ref<Material> hairMat;

    bool isRealPlayer = false;
    bool shouldJump = false;
};
