#pragma once

#include "platform/base/Object.h"
#include "platform/base/Ref.h"
#include "platform/base/Reflect.h"
#include "platform/render/PictureDecoding.h"

#include <functional>

struct AssetFile;

enum class TextureWrap { Repeat, Clamp };
REFLECT_ENUM(TextureWrap, Repeat, Clamp);
enum class TextureFilter {
    Nearest,
    Bilinear,
    Trilinear // between smaller versions, too: for what is seen from afar
};
REFLECT_ENUM(TextureFilter, Nearest, Bilinear, Trilinear);

struct TextureOptions {
    TextureWrap wrap = TextureWrap::Clamp;
    TextureFilter filter = TextureFilter::Trilinear;
    int anisotropy = 1; // up to 16, for what is seen at a flat angle
    // For pictures of the interface: how wide a screen is that shows each of their pixels. On much smaller ones the first of
    // the smaller versions are enough. 0: always whole.
    int screenWidth = 0;

    bool operator==(const TextureOptions&) const = default;

    // These, changed by what the file "textures.options" beside a picture or a model says of the name.
    TextureOptions For(const AssetFile& picture, const std::string& name) const;

    REFLECT(TextureOptions, wrap, filter, anisotropy, screenWidth);
};

// A picture that can be drawn with. Texture coordinates grow to the right and upwards.
class Texture : public Object {
    REFLECTED(Texture);

public:
    explicit Texture(Image image, const TextureOptions& options = {});
    // Waits for it when it is first drawn with.
    Texture(PictureDecoding decoding, const TextureOptions& options);
    ~Texture() override;

    int Width() const { return width; }
    int Height() const { return height; }

    const TextureOptions& Options() const { return options; }
    void SetOptions(const TextureOptions& value);

    // Replaces the picture; its size may change.
    void SetImage(Image value);

    // Gives its memory back; its file is read again when it is drawn next, or by Load. One without a file stays as it is.
    void Unload();
    void Load();

    // One white pixel: what a shader sees where a material has no texture.
    static Texture& White();

    // The graphics library's name for it. For the sources of this folder.
    virtual unsigned Handle();

protected:
    // For those that are drawn into.
    Texture(int width, int height, const TextureOptions& options);
    void ApplyOptions();

    int width = 0;
    int height = 0;
    unsigned handle = 0;

private:
    void Upload();

    TextureOptions options;
    std::function<Image()> readFile;
    PictureDecoding decoding; // until it is first drawn with, as the image
    Image image;
    bool optionsAreCurrent = false;
    bool hasMipLevels = false;
    int droppedMipLevels = 0;
    int unseenLevels = 0; // the largest ones, which the chip didn't get
};
