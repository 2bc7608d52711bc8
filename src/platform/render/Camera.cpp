#include "platform/render/Camera.h"

#include "platform/render/QualitySettings.h"
#include "platform/render/Screen.h"
#include "platform/render/inside/DrawList.h"
#include "platform/render/inside/ShaderProgram.h"
#include "platform/render/inside/View.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"

namespace {

// Where nothing hides it: the sky over the stadium.
constexpr Color SkyColor{0.62f, 0.56f, 0.66f, 1};

std::vector<Camera*>& Cameras() {
    static auto& cameras = *new std::vector<Camera*>;
    return cameras;
}

Ref<Camera>& CurrentCamera() {
    static auto& current = *new Ref<Camera>;
    return current;
}

DrawList& List() {
    static auto& list = *new DrawList;
    return list;
}

} // namespace

DESCRIBE(Camera) {
    type.Base<Component>()
        PRIVATE_FIELDS(Camera, depth, clear, backgroundColor, cullingMask, orthographic, orthographicSize, fieldOfView,
                       nearClipPlane, farClipPlane, targetTexture);
}

void Camera::HandleEnable() { Cameras().push_back(this); }
void Camera::HandleDisable() { std::erase(Cameras(), this); }

int Camera::PixelWidth() const { return targetTexture ? targetTexture->Width() : Screen::Width(); }
int Camera::PixelHeight() const { return targetTexture ? targetTexture->Height() : Screen::Height(); }

Matrix4x4 Camera::WorldToCamera() const {
    return Inverse(Matrix4x4::TRS(GetTransform().Position(), GetTransform().Rotation(), Vector3::One));
}

Matrix4x4 Camera::Projection() const {
    const float aspect = float(PixelWidth()) / float(PixelHeight());
    if (!orthographic)
        return Matrix4x4::Perspective(fieldOfView, aspect, nearClipPlane, farClipPlane);
    const float width = orthographicSize * aspect;
    return Matrix4x4::Ortho(-width, width, -orthographicSize, orthographicSize, nearClipPlane, farClipPlane);
}

Vector3 Camera::WorldToViewportPoint(const Vector3& point) const {
    const Vector3 seen = WorldToCamera().TransformPoint(point);
    const Vector3 place = Projection().ProjectPoint(seen);
    return {place.x * 0.5f + 0.5f, place.y * 0.5f + 0.5f, seen.z};
}

Vector3 Camera::ViewportToWorldPoint(const Vector3& point) const {
    const Matrix4x4 projection = Projection();
    const float spread = orthographic ? 1 : point.z;
    const Vector3 seen{(point.x * 2 - 1) * spread / projection(0, 0), (point.y * 2 - 1) * spread / projection(1, 1),
                       point.z};
    return GetTransform().Position() + GetTransform().Rotation() * seen;
}

Vector3 Camera::WorldToScreenPoint(const Vector3& point) const {
    const Vector3 place = WorldToViewportPoint(point);
    return {place.x * float(PixelWidth()), place.y * float(PixelHeight()), place.z};
}

Vector3 Camera::ScreenToViewportPoint(const Vector3& point) const {
    return {point.x / float(PixelWidth()), point.y / float(PixelHeight()), point.z};
}

Vector3 Camera::ScreenToWorldPoint(const Vector3& point) const {
    return ViewportToWorldPoint(ScreenToViewportPoint(point));
}

Ray Camera::ViewportPointToRay(const Vector2& point) const {
    const Vector3 start = ViewportToWorldPoint({point.x, point.y, nearClipPlane});
    return {start, ViewportToWorldPoint({point.x, point.y, nearClipPlane + 1}) - start};
}

Ray Camera::ScreenPointToRay(const Vector2& point) const {
    const Vector3 place = ScreenToViewportPoint({point.x, point.y, 0});
    return ViewportPointToRay({place.x, place.y});
}

std::vector<Ref<Camera>> Camera::All() {
    std::vector<Ref<Camera>> all(Cameras().begin(), Cameras().end());
    std::stable_sort(all.begin(), all.end(), [](const auto& a, const auto& b) { return a->depth < b->depth; });
    return all;
}

Ref<Camera> Camera::Main() {
    for (Camera* camera : Cameras())
        if (camera->GetSceneObject().Tag() == "MainCamera")
            return Ref<Camera>(camera);
    return nullptr;
}

Ref<Camera> Camera::Current() { return CurrentCamera(); }

// Most pictures of a menu are like the one before: drawing them would only empty the battery.
void Camera::RenderFrame() {
    if (!Screen::IsOpen())
        return;
    static auto& shown = *new std::vector<std::uint32_t>;
    static unsigned viewCount = 0; // who has drawn something since may have changed a texture
    std::vector<std::uint32_t> next{ShaderGlobals::Version(), std::uint32_t(QualitySettings::Current().droppedMipLevels)};
    const bool isDescribed = std::ranges::all_of(All(), [&](const auto& camera) { return camera && camera->Describe(next); });
    if (isDescribed && next == shown && viewCount == View::Count() && Screen::KeepPicture())
        return;
    shown = isDescribed ? std::move(next) : std::vector<std::uint32_t>();
    for (const Ref<Camera>& camera : All())
        if (camera) // what is told while one draws may destroy another
            camera->Render();
    Screen::Present();
    viewCount = View::Count();
}

bool Camera::Describe(std::vector<std::uint32_t>& picture) {
    // In a match others draw along.
    if (targetTexture || replacementShader || !willDraw.IsEmpty() || !hasDrawn.IsEmpty())
        return false;
    const auto [r, g, b, a] = ToColor32(backgroundColor);
    picture.insert(picture.end(), {std::uint32_t(clear), r, g, b, a});
    const Ref<Camera> previous = std::exchange(CurrentCamera(), Ref<Camera>(this));
    const bool isStill = List().Describe({Projection() * WorldToCamera(), GetTransform().Position(), cullingMask}, picture);
    CurrentCamera() = previous;
    return isStill;
}

void Camera::Render() { Draw(replacementShader.Get(), replacementTag.c_str()); }

void Camera::RenderWithShader(Shader& replacement, const std::string& tag) { Draw(&replacement, tag.c_str()); }

void Camera::SetReplacementShader(const Ref<Shader>& value, std::string tag) {
    replacementShader = value;
    replacementTag = std::move(tag);
}

void Camera::Draw(Shader* replacement, const char* tag) {
    if (!Screen::IsOpen())
        return;
    willDraw.Tell();
    const Ref<Camera> previous = std::exchange(CurrentCamera(), Ref<Camera>(this));
    const Matrix4x4 projection = Projection();
    const Matrix4x4 viewProjection = projection * WorldToCamera();
    const Vector3 eye = GetTransform().Position();
    View::Begin(targetTexture.Get(), {viewProjection, eye, {projection(0, 0), projection(1, 1)}});
    if (clear != CameraClear::Nothing)
        View::Clear(clear != CameraClear::Depth, true, clear == CameraClear::Sky ? SkyColor : backgroundColor);

    List().Draw({viewProjection, eye, cullingMask, replacement, tag});
    CurrentCamera() = previous;
    hasDrawn.Tell();
}
