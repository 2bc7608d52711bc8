#pragma once

#include "platform/base/Ref.h"
#include "platform/render/Image.h"
#include "platform/video/VideoClip.h"

#include <memory>

// Makes pictures of a clip, one after the other.
class VideoDecoder {
public:
    explicit VideoDecoder(const VideoClip& clip);
    ~VideoDecoder();

    // The number of the last picture; -1 before the first.
    int Position() const { return position; }
    // Goes on to the picture with the number, or back to the start first. False when it is broken.
    bool GoTo(int frame);
    Image Picture() const;

private:
    struct State;

    const VideoClip& clip;
    std::unique_ptr<State> state;
    int position = -1;
};
