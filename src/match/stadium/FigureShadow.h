#pragma once

#include "platform/animation/Animator.h"
#include "platform/render/MeshRenderer.h"

// A footballer's soft shadow on the pitch: a wide one below the trunk, and a small dark one below each foot.
//
// Belongs on an unmoved child of the figure's root, where his Animator is, beside a MeshFilter and a MeshRenderer.
class FigureShadow final : public Component {
    REFLECTED(FigureShadow);

protected:
    void HandleStart() override;
    void HandleWillBeDrawn() override;

private:
    struct Spot {
        int joint = 0;
        Vector3 standing; // the joint's place when he stands upright
        float radius = 0;
    };

    void FillMesh();

    Ref<Animator> animator;
    Ref<Mesh> mesh;
    std::vector<Spot> spots;
};
