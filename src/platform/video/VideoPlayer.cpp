#include "platform/video/VideoPlayer.h"

#include "platform/net/WebRequest.h"
#include "platform/render/Renderer.h"
#include "platform/scene/Destruction.h"
#include "platform/scene/Time.h"
#include "platform/video/VideoDecoder.h"

DESCRIBE(VideoPlayer) {
    type.Base<Component>()
        PRIVATE_FIELDS(VideoPlayer, clip, url, loops);
}

namespace {

constexpr double Tolerance = 0.001; // seconds that a picture may come early

} // namespace

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::HandleDestroy() {
    if (request)
        request->Cancel();
    Destroy(texture);
}

void VideoPlayer::SetClip(const Ref<VideoClip>& value) {
    clip = value;
    url.clear();
    StartOver();
}

void VideoPlayer::SetUrl(const std::string& value) {
    url = value;
    clip = nullptr;
    StartOver();
}

void VideoPlayer::StartOver() {
    if (request)
        request->Cancel();
    request = nullptr;
    decoder = nullptr;
    downloaded = nullptr;
    position = 0;
}

const VideoClip* VideoPlayer::Source() const { return downloaded ? downloaded.get() : clip.Get(); }

void VideoPlayer::TakeDownload(WebRequest& finished) {
    if (!finished.Error().empty())
        return EngineLog::Error("The video " + url + " can't be had: " + finished.Error(), this);
    try {
        downloaded = std::make_unique<VideoClip>(finished.Bytes());
    } catch (const std::exception& exception) {
        EngineLog::Exception(exception, this);
    }
}

void VideoPlayer::SetTargetRenderer(const Ref<Renderer>& value) {
    target = value;
    ShowPicture();
}

void VideoPlayer::HandleUpdate() {
    if (!isPlaying)
        return;
    if (!url.empty() && !request) {
        request = WebRequest::Get(url, {}, WebRequest::MostOfFile);
        request->Finished().Add(Bind<&VideoPlayer::TakeDownload>(this));
    }
    const VideoClip* const source = Source();
    if (!source)
        return;
    if (!decoder)
        decoder = std::make_unique<VideoDecoder>(*source);
    else
        position += Time::UnscaledDelta(); // which leaves out what the game was in the background

    const double shown = position + Tolerance;
    if (loops && shown >= source->Length())
        position = std::max(0.0, std::fmod(shown, std::max(source->Length(), Tolerance)) - Tolerance);
    int frame = std::max(decoder->Position(), 0);
    if (source->FrameAt(frame).time > position + Tolerance)
        frame = 0; // It has begun again.
    while (frame + 1 < source->FrameCount() && source->FrameAt(frame + 1).time <= position + Tolerance)
        ++frame;
    if (frame == decoder->Position())
        return;
    if (!decoder->GoTo(frame)) {
        isPlaying = false;
        return EngineLog::Error("The video is broken at picture " + std::to_string(frame), this);
    }
    Image picture = decoder->Picture();
    if (picture.IsEmpty())
        return;
    if (texture)
        texture->SetImage(std::move(picture));
    else
        texture = MakeObject<Texture>(std::move(picture), TextureOptions{.filter = TextureFilter::Bilinear});
    if (sendsFrameReadyEvents)
        frameReady.Tell(*this, frame);
}

// Every frame, since whoever owns the material may have put another picture there.
void VideoPlayer::ShowPicture() const {
    if (renderMode != RenderMode::MaterialOverride || !target || !texture)
        return;
    if (const Ref<Material> material = target->SharedMaterial(); material && material->MainTexture() != texture)
        material->SetMainTexture(texture);
}
