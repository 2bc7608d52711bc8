#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include <vpx/vp8cx.h>
#include <vpx/vpx_encoder.h>

// Pictures of one brightness each, ten per second.
inline std::vector<std::uint8_t> MakeVideo(const std::vector<int>& lights) {
    constexpr int Size = 32;
    std::vector<std::uint8_t> file;
    const auto add = [&file](std::uint64_t value, int bytes) {
        for (int i = 0; i < bytes; ++i)
            file.push_back(std::uint8_t(value >> (8 * i)));
    };
    for (const char letter : std::string("DKIF"))
        add(std::uint64_t(letter), 1);
    add(0, 2);
    add(32, 2);
    for (const char letter : std::string("VP90"))
        add(std::uint64_t(letter), 1);
    add(Size, 2);
    add(Size, 2);
    add(10, 4);
    add(1, 4);
    add(lights.size(), 8);

    vpx_codec_enc_cfg_t settings;
    vpx_codec_enc_config_default(vpx_codec_vp9_cx(), &settings, 0);
    settings.g_w = settings.g_h = Size;
    settings.g_timebase = {1, 10};
    settings.g_lag_in_frames = 0;
    vpx_codec_ctx_t codec;
    vpx_codec_enc_init(&codec, vpx_codec_vp9_cx(), &settings, 0);
    vpx_image_t* const picture = vpx_img_alloc(nullptr, VPX_IMG_FMT_I420, Size, Size, 16);
    for (std::size_t i = 0; i < lights.size(); ++i) {
        for (const int plane : {VPX_PLANE_Y, VPX_PLANE_U, VPX_PLANE_V})
            std::fill_n(picture->planes[plane], picture->stride[plane] * (plane == VPX_PLANE_Y ? Size : Size / 2),
                        std::uint8_t(plane == VPX_PLANE_Y ? lights[i] : 128));
        vpx_codec_encode(&codec, picture, vpx_codec_pts_t(i), 1, 0, VPX_DL_REALTIME);
        vpx_codec_iter_t iterator = nullptr;
        while (const vpx_codec_cx_pkt_t* packet = vpx_codec_get_cx_data(&codec, &iterator)) {
            add(packet->data.frame.sz, 4);
            add(i, 8);
            const auto* data = static_cast<const std::uint8_t*>(packet->data.frame.buf);
            file.insert(file.end(), data, data + packet->data.frame.sz);
        }
    }
    vpx_img_free(picture);
    vpx_codec_destroy(&codec);
    return file;
}
