#pragma once

#include "engine/components/BehaviourProxy.h"
#include "platform/math/Vector3.h"

// On a model that is shown among the interface: how large it has to be to fill a place there.
class Widget3D : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    virtual Vector3 TemplateScale(float width, float height) const;

private:
    float templateSize = 0;      // its scale for one unit of the interface
    bool keepAspectRatio = true; // its width goes by the height
    float aspectRatio = 1;
    bool flip = false;

    REFLECTED(Widget3D);
};
