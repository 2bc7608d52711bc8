#pragma once

#include "engine/components/BehaviourProxy.h"
#include "platform/math/Vector3.h"

// Says how large 3D content is in a component of a given size.
class NComponent6DScalingParams {
public:
    virtual ~NComponent6DScalingParams() = default;

    virtual Vector3 TemplateScale(float width, float height) const = 0;
};

// A component's size together with the scale that its content has then. At other sizes the content grows along.
class EditorScalingParams final : public Kavrin::Util::EngineLib::BehaviourProxy, public NComponent6DScalingParams {
public:
    void SetData(float width, float height, const Vector3& scale) {
        baseWidth = width;
        baseHeight = height;
        baseScale = scale;
    }

    // Its depth follows the height.
    Vector3 TemplateScale(float width, float height) const override;

private:
    float baseWidth = 0;
    float baseHeight = 0;
    Vector3 baseScale{1, 1, 1};

    REFLECTED(EditorScalingParams);
};
