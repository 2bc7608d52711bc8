#pragma once

#include "platform/math/Rect.h"
#include "platform/math/Vector4.h"
#include "platform/video/VideoPlayer.h"
#include "ui/render/core/UIWidget.h"

// Shows what the video player on the same scene object plays, once it has a first picture. Only where the settings allow
// videos.
class UIVideo final : public UIWidget {
public:
    // None when there is no player.
    const Ref<VideoPlayer>& GetVideoPlayer() const;
    // Both play at once. None pauses.
    const Ref<::VideoClip>& VideoClip() const { return playedClip; }
    void SetVideoClip(const Ref<::VideoClip>& value);
    std::string Url() const;
    void SetUrl(const std::string& value);

    // In texture coordinates; width and height are its right and its upper edge.
    const Rect& UIRect() const { return uiRect; }
    void SetUIRect(const Rect& value);
    Ref<Texture> MainTexture() const override { return mTexture; }
    void SetMainTexture(const Ref<Texture>& value) override;
    Ref<Material> GetMaterial() const override;
    Vector4 DrawingDimensions() const { return {0, 0, mWidth, -mHeight}; }
    Vector2 PivotOffset() const override { return {0, 1}; }

    void MarkAsChanged(bool geometryChanged) override;

protected:
    void OnDrawCallAssigned(const Ref<UIDrawCall>& drawCall) override;
    void OnFill(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols,
                BetterList<Vector2>& uvs2, BetterList<Vector2>& uvs3) override;
    void HandleDestroy() override;

private:
    // False, after saying so, when there is no player.
    bool HasPlayer() const;
    void Play(bool hasSource, bool isNew, const std::function<void()>& takeSource);
    void ShowFirstPicture(VideoPlayer& player, int frame);
    void ClearTarget() const;
    void SetTarget(const Ref<UIDrawCall>& drawCall) const;

    Rect uiRect{0, 0, 1, 1};
    Ref<Texture> mTexture;
    mutable Ref<VideoPlayer> videoPlayer;
    mutable Ref<Material> dynamicMaterial;
    Ref<::VideoClip> playedClip;

    REFLECTED(UIVideo);
};
