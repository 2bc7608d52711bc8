/*
 * Checks how the cameras of the interface fit in among those of a scene: which depth they get,
 * what they clear, and which angle and clip planes they need. RequestCamera creates or finds the
 * one camera of a layer. Clear flags depend on the cameras below, so the tests call
 * UpdateClearFlags after adding any.
 */
#include "../InterfaceTest.h"

#include "platform/render/Camera.h"
#include "platform/scene/SceneManager.h"
#include "ui/input/CameraEventManager.h"
#include "ui/screen/CameraBookkeeper.h"

namespace {

class InterfaceCameras : public InterfaceTest {
protected:
    static Ref<Camera> AddCamera(float depth, CameraClear clear) {
        const Ref<Camera> camera = SceneObject::Create("Scene camera")->AddComponent<Camera>();
        camera->SetDepth(depth);
        camera->SetClear(clear);
        return camera;
    }
};

TEST_F(InterfaceCameras, StandAboveAllOthers) {
    CameraEventManager& first = CameraBookkeeper::RequestCamera(23);
    EXPECT_EQ(&CameraBookkeeper::RequestCamera(23), &first);
    EXPECT_EQ(first.Camera()->Depth(), 90);
    EXPECT_EQ(first.Camera()->Clear(), CameraClear::Color);
    // It sees its own layer, 23, and layer 30 besides.
    EXPECT_EQ(first.Camera()->CullingMask(), 1u << 23 | 1u << 30);
    // The angle that spans one unit above and below the centre from 2.157 away: 2 * atan(1 /
    // 2.157).
    EXPECT_NEAR(first.Camera()->FieldOfView(), 49.7455f, 1e-3f);

    AddCamera(95, CameraClear::Sky)->SetEnabled(false);
    const Ref<Camera> independent = AddCamera(120, CameraClear::Nothing);
    CameraBookkeeper::MarkCameraAsIndependent(independent);
    CameraEventManager& second = CameraBookkeeper::RequestCamera(24);
    // The disabled camera at 95 still counts, the independent one at 120 doesn't, which gives 95 +
    // 1.
    EXPECT_EQ(second.Camera()->Depth(), 96);
    // The first camera below already clears the colour, so a second clearing would wipe out its
    // picture.
    EXPECT_EQ(second.Camera()->Clear(), CameraClear::Depth);
    EXPECT_EQ(CameraBookkeeper::MaxCameraDepth(), 96);

    DestroyImmediate(&second.GetSceneObject());
    // The entry must be gone in the same frame, or the next request would return a destroyed
    // manager.
    EXPECT_FALSE(CameraBookkeeper::GetManagerForLayer(24));
    EXPECT_TRUE(CameraBookkeeper::RequestCamera(24).Camera());
}

TEST_F(InterfaceCameras, ClearTheScreenWhenNobodyBelowDoes) {
    const Ref<Camera> camera = CameraBookkeeper::RequestCamera(23).Camera();
    const Ref<Camera> intoTexture = AddCamera(0, CameraClear::Color);
    intoTexture->SetTargetTexture(MakeObject<RenderTexture>(16, 16, 0));
    CameraBookkeeper::UpdateClearFlags();
    // A camera that draws into a texture leaves the screen uncleared, so it doesn't count.
    EXPECT_EQ(camera->Clear(), CameraClear::Color);
    AddCamera(1, CameraClear::Sky);
    CameraBookkeeper::UpdateClearFlags();
    EXPECT_EQ(camera->Clear(), CameraClear::Depth);
}

TEST_F(InterfaceCameras, SeeTheInterfacesPlaneFromEverywhere) {
    const Ref<Camera> camera = AddCamera(0, CameraClear::Color);
    const auto look = [&](float z, float near, float far) {
        camera->GetTransform().SetPosition({0, 0, z});
        camera->SetNearClipPlane(near);
        camera->SetFarClipPlane(far);
        CameraBookkeeper::UpdateFOV(camera);
    };
    // The clip planes must leave two units free on either side of the plane. From 1 away, near
    // would be negative and becomes 0.01, and far grows to 1 + 2 = 3. From 2.157 away near is
    // 0.157, while a far of 5 is enough already.
    look(-1, 0.5f, 1);
    EXPECT_NEAR(camera->FieldOfView(), 90, 1e-3f);
    EXPECT_FLOAT_EQ(camera->NearClipPlane(), 0.01f);
    EXPECT_FLOAT_EQ(camera->FarClipPlane(), 3);
    look(-2.157f, 0.5f, 5);
    EXPECT_NEAR(camera->NearClipPlane(), 0.157f, 1e-5f);
    EXPECT_FLOAT_EQ(camera->FarClipPlane(), 5);
}

} // namespace
