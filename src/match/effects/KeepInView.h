#pragma once

#include "platform/render/Renderer.h"

// Moves its object along x while the main camera would cut it off at a side.
class KeepInView final : public Component {
    REFLECTED(KeepInView);

protected:
    void HandleWake() override;
    void HandleEnable() override { HandleLateUpdate(); }
    void HandleLateUpdate() override;

private:
    Vector3 home;
};
