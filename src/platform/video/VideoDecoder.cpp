#include "platform/video/VideoDecoder.h"

#include <vpx/vp8dx.h>
#include <vpx/vpx_decoder.h>

struct VideoDecoder::State {
    vpx_codec_ctx_t codec{};
    const vpx_image_t* picture = nullptr; // belongs to the codec, until it decodes more

    State() { vpx_codec_dec_init(&codec, vpx_codec_vp9_dx(), nullptr, 0); }
    ~State() { vpx_codec_destroy(&codec); }
    State(const State&) = delete;
};

VideoDecoder::VideoDecoder(const VideoClip& clip) : clip(clip) {}
VideoDecoder::~VideoDecoder() = default;

bool VideoDecoder::GoTo(int frame) {
    if (!state || frame < position) {
        state = std::make_unique<State>();
        position = -1;
    }
    while (position < frame) {
        const auto data = clip.FrameAt(position + 1).data;
        state->picture = nullptr;
        if (vpx_codec_decode(&state->codec, data.data(), unsigned(data.size()), nullptr, 0) != VPX_CODEC_OK)
            return false;
        vpx_codec_iter_t iterator = nullptr;
        while (const vpx_image_t* picture = vpx_codec_get_frame(&state->codec, &iterator))
            state->picture = picture;
        ++position;
    }
    return true;
}

Image VideoDecoder::Picture() const {
    if (!state || !state->picture || (state->picture->fmt & VPX_IMG_FMT_HIGHBITDEPTH))
        return {};
    const vpx_image_t& source = *state->picture;
    Image image(int(source.d_w), int(source.d_h));
    const auto at = [&source](int plane, int x, int y) { return int(source.planes[plane][y * source.stride[plane] + x]); };
    const auto byte = [](int value) { return std::uint8_t(std::clamp((value + 128) >> 8, 0, 255)); };
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x) {
            // From brightness between 16 and 235 and two differences of colour around 128.
            const int light = 298 * (at(VPX_PLANE_Y, x, y) - 16);
            const int chromaX = x >> source.x_chroma_shift;
            const int chromaY = y >> source.y_chroma_shift;
            const int blue = at(VPX_PLANE_U, chromaX, chromaY) - 128;
            const int red = at(VPX_PLANE_V, chromaX, chromaY) - 128;
            image.At(x, image.height - 1 - y) = {byte(light + 409 * red), byte(light - 100 * blue - 208 * red),
                                                 byte(light + 516 * blue), 255};
        }
    return image;
}
