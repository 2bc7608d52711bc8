#pragma once

#include "platform/scene/Routine.h"
#include "records/squad/BallRecords.h"
#include "ui/components/NComponent6D.h"

class Renderer;

// A ball that turns among the interface. It hides while a pack is opened, which draws a scene of its own.
class BallMeshComponent final : public NComponent6D {
public:
    float BallRotationSpeed = -30; // degrees per second

    static Ref<BallMeshComponent> AddToGroup(const Ref<NGroup>& parent, bool hasEffects);
    // Once it turns, it goes on.
    void SetBallType(BallType type, bool rotates);
    void SetRotationSpeed(float value) { BallRotationSpeed = value; }

protected:
    void OnStart() override;

private:
    Routine RotateBall();
    void OnPopupOpening(EventArgs& args);
    void OnPopupClosing(EventArgs& args);
    void ShowBall() { ball3d->SetActive(true); }

    Ref<SceneObject> ball3d;
    Ref<SceneObject> vfx;
    bool isRotating = false;

    REFLECTED(BallMeshComponent);
};
