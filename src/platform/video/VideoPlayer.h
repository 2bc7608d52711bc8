#pragma once

#include "platform/base/CallbackList.h"
#include "platform/base/Ptr.h"
#include "platform/scene/Component.h"
#include "platform/video/VideoClip.h"

#include <memory>

class Renderer;
class Texture;
class VideoDecoder;
class WebRequest;

// Plays a video: on the material of a renderer, or only for those who ask for its picture.
class VideoPlayer final : public Component {
public:
    enum class RenderMode { ApiOnly, MaterialOverride };

    VideoPlayer();
    ~VideoPlayer() override;

    // A new clip or address waits at its first picture until it is played. An address is fetched whole first.
    const Ref<VideoClip>& Clip() const { return clip; }
    void SetClip(const Ref<VideoClip>& value);
    const std::string& Url() const { return url; }
    void SetUrl(const std::string& value);
    bool Loops() const { return loops; }
    void SetLoops(bool value) { loops = value; }

    RenderMode GetRenderMode() const { return renderMode; }
    void SetRenderMode(RenderMode value) { renderMode = value; }
    const Ref<Renderer>& TargetRenderer() const { return target; }
    void SetTargetRenderer(const Ref<Renderer>& value);
    // None before the first picture.
    const Ref<Texture>& CurrentTexture() const { return texture; }

    void Play() { isPlaying = true; }
    void Pause() { isPlaying = false; }
    bool IsPlaying() const { return isPlaying; }

    // Told of every new picture with its number, while that is switched on.
    CallbackList<VideoPlayer&, int>& FrameReady() { return frameReady; }
    void SetSendsFrameReadyEvents(bool value) { sendsFrameReadyEvents = value; }

protected:
    void HandleUpdate() override;
    void HandleLateUpdate() override { ShowPicture(); }
    void HandleDestroy() override;

private:
    void StartOver();
    void TakeDownload(WebRequest& request);
    const VideoClip* Source() const;
    void ShowPicture() const;

    Ref<VideoClip> clip;
    std::string url;
    bool loops = false;
    RenderMode renderMode = RenderMode::ApiOnly;
    Ref<Renderer> target;
    bool isPlaying = false;
    bool sendsFrameReadyEvents = false;
    CallbackList<VideoPlayer&, int> frameReady;

    Ptr<WebRequest> request;
    std::unique_ptr<VideoClip> downloaded;
    std::unique_ptr<VideoDecoder> decoder;
    Ref<Texture> texture;
    double position = 0; // seconds

    REFLECT_NESTED_ENUM(RenderMode, ApiOnly, MaterialOverride);
    REFLECTED(VideoPlayer);
};
