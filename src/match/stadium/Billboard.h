#pragma once

#include "platform/math/Vector3.h"
#include "platform/render/Camera.h"

// Keeps a flat object turned to the camera: one that is drawn itself to each that draws it, any other to the main one.
class Billboard final : public Component {
    REFLECTED(Billboard);

protected:
    void HandleStart() override;
    void HandleUpdate() override;
    void HandleWillBeDrawn() override;

private:
    void TurnTo(const Camera& camera);

    // Turns only about this axis, which stands in the world; or, when rotation is allowed, about its own x axis.
    bool useLockAxis = false;
    Vector3 lockAxis{0, 1, 0};
    bool allowRotation = false;

    bool useUpdate = false;
};
