#pragma once

#include "platform/base/CallbackList.h"
#include "platform/base/Reflect.h"
#include "platform/math/Color.h"
#include "platform/math/Matrix4x4.h"
#include "platform/math/Ray.h"
#include "platform/render/RenderTexture.h"
#include "platform/scene/Component.h"

class Shader;

enum class CameraClear { Sky, Color, Depth, Nothing };
REFLECT_ENUM(CameraClear, Sky, Color, Depth, Nothing);

// Shows the scene from where its object stands, along its z axis. The object's scale makes no difference. Places on the
// screen are in pixels, those in the viewport from 0 to 1, both from the lower left corner; their z is the distance from
// the camera's plane.
class Camera final : public Component {
public:
    // Cameras draw one after the other, those with the lowest depth first.
    float Depth() const { return depth; }
    void SetDepth(float value) { depth = value; }
    CameraClear Clear() const { return clear; }
    void SetClear(CameraClear value) { clear = value; }
    const Color& BackgroundColor() const { return backgroundColor; }
    void SetBackgroundColor(const Color& value) { backgroundColor = value; }
    // One bit for each layer that it draws.
    unsigned CullingMask() const { return cullingMask; }
    void SetCullingMask(unsigned value) { cullingMask = value; }

    bool IsOrthographic() const { return orthographic; }
    void SetOrthographic(bool value) { orthographic = value; }
    // Half the height that an orthographic camera sees.
    float OrthographicSize() const { return orthographicSize; }
    void SetOrthographicSize(float value) { orthographicSize = value; }
    // From the lower to the upper edge, in degrees.
    float FieldOfView() const { return fieldOfView; }
    void SetFieldOfView(float value) { fieldOfView = value; }
    float NearClipPlane() const { return nearClipPlane; }
    void SetNearClipPlane(float value) { nearClipPlane = value; }
    float FarClipPlane() const { return farClipPlane; }
    void SetFarClipPlane(float value) { farClipPlane = value; }

    // None: the screen.
    const Ref<RenderTexture>& TargetTexture() const { return targetTexture; }
    void SetTargetTexture(const Ref<RenderTexture>& value) { targetTexture = value; }
    int PixelWidth() const;
    int PixelHeight() const;

    // Draws at once, whether the camera is switched on or not.
    void Render();
    // Draws only what has the same tag as the shader, with it in place of its own.
    void RenderWithShader(Shader& replacement, const std::string& tag);
    // From now on it draws everything so, or with an empty tag whatever is there; none: each thing with its own again.
    void SetReplacementShader(const Ref<Shader>& value, std::string tag);
    // Before it looks for what it draws.
    CallbackList<>& WillDraw() { return willDraw; }
    CallbackList<>& HasDrawn() { return hasDrawn; }

    Matrix4x4 WorldToCamera() const;
    Matrix4x4 Projection() const;

    Vector3 WorldToViewportPoint(const Vector3& point) const;
    Vector3 ViewportToWorldPoint(const Vector3& point) const;
    Vector3 WorldToScreenPoint(const Vector3& point) const;
    Vector3 ScreenToWorldPoint(const Vector3& point) const;
    Vector3 ScreenToViewportPoint(const Vector3& point) const;
    // They start on the near plane.
    Ray ViewportPointToRay(const Vector2& point) const;
    Ray ScreenPointToRay(const Vector2& point) const;

    // Those that are switched on and shown, the lowest depth first.
    static std::vector<Ref<Camera>> All();
    // The first of them whose object has the tag "MainCamera".
    static Ref<Camera> Main();
    // The one that draws at this moment.
    static Ref<Camera> Current();

    // All cameras, then the screen shows it. None of them draws when the picture would be the last one again.
    static void RenderFrame();

protected:
    void HandleEnable() override;
    void HandleDisable() override;

private:
    void Draw(Shader* replacement, const char* tag);
    // Adds what decides how its picture looks. False when that can't be told.
    bool Describe(std::vector<std::uint32_t>& picture);

    float depth = 0;
    CameraClear clear = CameraClear::Sky;
    Color backgroundColor{0.19f, 0.30f, 0.47f, 0};
    unsigned cullingMask = ~0u;
    bool orthographic = false;
    float orthographicSize = 5;
    float fieldOfView = 60;
    float nearClipPlane = 0.3f;
    float farClipPlane = 1000;
    Ref<RenderTexture> targetTexture;
    Ref<Shader> replacementShader;
    std::string replacementTag;
    CallbackList<> willDraw;
    CallbackList<> hasDrawn;

    REFLECTED(Camera);
};
