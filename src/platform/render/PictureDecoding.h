#pragma once

#include "platform/render/Image.h"

#include <cstdint>
#include <memory>

// A picture that is decoded on another thread while the game goes on. Whoever needs it before anybody has begun decodes it
// himself.
class PictureDecoding {
public:
    PictureDecoding() = default; // none
    // Throws IOException when the file can't be a picture.
    explicit PictureDecoding(std::vector<std::uint8_t> file);
    PictureDecoding(PictureDecoding&&) = default;
    PictureDecoding& operator=(PictureDecoding&&) = default;

    explicit operator bool() const { return bool(job); }
    int Width() const { return size.width; }
    int Height() const { return size.height; }

    // Once. Throws IOException when it was broken after all.
    Image Take();

private:
    struct Job;
    class Workers;

    Image::Size size;
    std::shared_ptr<Job> job;
};
