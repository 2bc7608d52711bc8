#include "ui/render/images/UIVideo.h"

#include "platform/render/Material.h"
#include "platform/scene/SceneObject.h"
#include "settings/modules/OptionalModulesSettings.h"
#include "ui/components/NComponent.h"
#include "ui/render/core/UIDrawCall.h"
#include "ui/render/core/UIShaders.h"

DESCRIBE(UIVideo) {
    type.Base<UIWidget>().PrivateField("uiRect", &UIVideo::uiRect).PrivateField("texture", &UIVideo::mTexture);
}

namespace {

bool IsPlaybackEnabled() { return OptionalModulesSettings::Instance().VideoPlaybackEnabled; }

} // namespace

const Ref<VideoPlayer>& UIVideo::GetVideoPlayer() const {
    if (!videoPlayer)
        videoPlayer = GetComponent<VideoPlayer>();
    return videoPlayer;
}

bool UIVideo::HasPlayer() const {
    if (GetVideoPlayer())
        return true;
    EngineLog::Error(Name() + " can't play video - no videoPlayer component attached!", this);
    return false;
}

void UIVideo::SetVideoClip(const Ref<::VideoClip>& value) {
    if (!HasPlayer())
        return;
    playedClip = value;
    Play(bool(value), videoPlayer->Clip() != value, [&] { videoPlayer->SetClip(value); });
}

std::string UIVideo::Url() const { return GetVideoPlayer() ? videoPlayer->Url() : std::string(); }

void UIVideo::SetUrl(const std::string& value) {
    if (HasPlayer())
        Play(!value.empty(), videoPlayer->Url() != value, [&] { videoPlayer->SetUrl(value); });
}

void UIVideo::Play(bool hasSource, bool isNew, const std::function<void()>& takeSource) {
    if (!hasSource || !IsPlaybackEnabled()) {
        ClearTarget();
        return videoPlayer->Pause();
    }
    if (isNew) {
        takeSource();
        ClearTarget();
        videoPlayer->SetSendsFrameReadyEvents(true);
        videoPlayer->FrameReady().Add(Bind<&UIVideo::ShowFirstPicture>(this));
    } else {
        SetTarget(DrawCall());
    }
    videoPlayer->Play();
}

void UIVideo::ShowFirstPicture(VideoPlayer& player, int) {
    SetTarget(DrawCall());
    player.SetSendsFrameReadyEvents(false);
    player.FrameReady().Remove(Bind<&UIVideo::ShowFirstPicture>(this));
}

void UIVideo::ClearTarget() const {
    videoPlayer->SetRenderMode(VideoPlayer::RenderMode::ApiOnly);
    videoPlayer->SetTargetRenderer(nullptr);
}

void UIVideo::SetTarget(const Ref<UIDrawCall>& drawCall) const {
    videoPlayer->SetRenderMode(VideoPlayer::RenderMode::MaterialOverride);
    videoPlayer->SetTargetRenderer(drawCall ? drawCall->GetRenderer() : nullptr);
}

void UIVideo::OnDrawCallAssigned(const Ref<UIDrawCall>& drawCall) {
    if (!GetVideoPlayer())
        return;
    videoPlayer->SetEnabled(IsPlaybackEnabled());
    if (!IsPlaybackEnabled()) {
        ClearTarget();
        videoPlayer->Pause();
    } else if (videoPlayer->GetRenderMode() == VideoPlayer::RenderMode::MaterialOverride) {
        videoPlayer->Play();
        SetTarget(drawCall);
    }
}

void UIVideo::SetUIRect(const Rect& value) {
    if (value == uiRect)
        return;
    uiRect = value;
    MarkAsChanged(true);
}

void UIVideo::SetMainTexture(const Ref<Texture>& value) {
    if (value == mTexture)
        return;
    mTexture = value;
    MarkAsChanged(true);
}

Ref<Material> UIVideo::GetMaterial() const {
    if (!dynamicMaterial) {
        dynamicMaterial = MakeObject<Material>(GUIShader::KavrinUnified.EngineShader());
        dynamicMaterial->SetMainTexture(mTexture);
    }
    return dynamicMaterial;
}

void UIVideo::MarkAsChanged(bool geometryChanged) {
    UIWidget::MarkAsChanged(geometryChanged);
    if (dynamicMaterial)
        dynamicMaterial->SetMainTexture(mTexture);
    if (DrawCall())
        DrawCall()->SetMainTexture(mTexture);
}

void UIVideo::OnFill(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols,
                     BetterList<Vector2>&, BetterList<Vector2>&) {
    const Vector4 area = DrawingDimensions();
    verts.Add({area.x, area.y, 0});
    verts.Add({area.x, area.w, 0});
    verts.Add({area.z, area.w, 0});
    verts.Add({area.z, area.y, 0});
    AddUVCoordinates(uvs, {uiRect.x, uiRect.height}, {uiRect.width, uiRect.y});
    cols.AddRange(ToColor32(mColor), 4);
}

void UIVideo::HandleDestroy() {
    UIWidget::HandleDestroy();
    Destroy(dynamicMaterial);
}
