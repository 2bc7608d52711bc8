#pragma once

#include "platform/base/Reflect.h"
#include "platform/physics/PhysicsNet.h"
#include "platform/scene/Component.h"

#include <memory>

// Makes the mesh of its object a net that catches free bodies and swings. The x of the mesh's second texture coordinates
// says how freely each corner moves: 0 is tied, 1 hangs freely. The net stays where its object was when it was shown.
class SoftNet final : public Component {
public:
    bool IsMoving() const { return net && net->IsMoving(); }

protected:
    void HandleEnable() override;
    void HandleDisable() override;
    void HandleUpdate() override;

private:
    std::unique_ptr<PhysicsNet> net;
    bool isShownAtRest = true;
    std::vector<Vector3> corners;

    REFLECTED(SoftNet);
};
