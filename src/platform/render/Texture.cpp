#include "platform/render/Texture.h"

#include "platform/assets/AssetKind.h"
#include "platform/assets/ValueReader.h"
#include "platform/base/Exception.h"
#include "platform/base/Log.h"
#include "platform/render/GraphicsState.h"
#include "platform/render/QualitySettings.h"
#include "platform/render/Screen.h"
#include "platform/render/TextureCompressor.h"

#include <epoxy/gl.h>

DESCRIBE(Texture) {
    type.Mark<AssetKind>("png jpg", [](const AssetFile& file) -> std::unique_ptr<Object> {
        const TextureOptions options = TextureOptions().For(file, file.file.stem());
        auto texture = std::make_unique<Texture>(PictureDecoding(file.ReadBytes()), options);
        texture->readFile = [file] { return Image::Decode(file.ReadBytes()); };
        return texture;
    });
}

TextureOptions TextureOptions::For(const AssetFile& picture, const std::string& name) const {
    TextureOptions options = *this;
    const AssetFile file = picture.Beside("textures.options");
    if (!file.Exists())
        return options;
    for (const SyntaxField& field : ParseSyntax(file.ReadText()).fields)
        if (field.name == name)
            ValueReader().Read(TypeOf<TextureOptions>(), &options, field.value);
    return options;
}

Texture::Texture(Image image, const TextureOptions& options)
    : width(image.width), height(image.height), options(options), image(std::move(image)) {}

Texture::Texture(PictureDecoding decoding, const TextureOptions& options)
    : width(decoding.Width()), height(decoding.Height()), options(options), decoding(std::move(decoding)) {}

Texture::Texture(int width, int height, const TextureOptions& options)
    : width(width), height(height), options(options) {}

Texture::~Texture() {
    TextureCompressor::Forget(handle);
    GraphicsState::DeleteTexture(handle);
}

void Texture::SetOptions(const TextureOptions& value) {
    if (value == options)
        return;
    options = value;
    optionsAreCurrent = false;
    Screen::ForgetPicture();
}

void Texture::SetImage(Image value) {
    readFile = nullptr;
    decoding = {};
    image = std::move(value);
    width = image.width;
    height = image.height;
    Screen::ForgetPicture();
}

void Texture::Unload() {
    if (!readFile)
        return;
    image = {};
    decoding = {};
    TextureCompressor::Forget(handle);
    GraphicsState::DeleteTexture(handle);
    handle = 0;
    Screen::ForgetPicture();
}

void Texture::Load() {
    if (handle || !image.IsEmpty() || !(decoding || readFile))
        return;
    try {
        image = decoding ? decoding.Take() : readFile();
    } catch (const IOException& error) {
        EngineLog::Exception(error, std::string("A picture is broken: ") + error.what());
        image = Image(width, height);
    }
}

Texture& Texture::White() {
    static Texture& white = *new Texture(Image(1, 1, {255, 255, 255, 255}));
    return white;
}

// With a fifth to spare, for what is drawn enlarged for a moment.
static int CountUnseenLevels(const TextureOptions& options) {
    int count = 0;
    while (float(options.screenWidth >> (count + 1)) >= 1.2f * float(Screen::Width()))
        ++count;
    return count;
}

// Leaves the smaller versions, if the decoding has put them behind the picture's own pixels.
static bool DropLargest(Image& image) {
    const std::size_t size = std::size_t(image.width) * std::size_t(image.height);
    if (image.pixels.size() == size)
        return false;
    image.pixels.erase(image.pixels.begin(), image.pixels.begin() + std::ptrdiff_t(size));
    image.width = std::max(image.width / 2, 1);
    image.height = std::max(image.height / 2, 1);
    return true;
}

unsigned Texture::Handle() {
    if (unseenLevels > 0 && unseenLevels > CountUnseenLevels(options)) // the window has grown
        Unload();
    Load();
    if (!image.IsEmpty())
        Upload();
    const int dropped = QualitySettings::Current().droppedMipLevels;
    if (!optionsAreCurrent || dropped != droppedMipLevels) {
        droppedMipLevels = dropped;
        ApplyOptions();
    }
    return handle;
}

static void SetLevels(const TextureOptions& options) {
    const bool usesMipLevels = options.filter == TextureFilter::Trilinear;
    const int smooth = options.filter == TextureFilter::Nearest ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, usesMipLevels ? 1000 : 0);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, usesMipLevels ? GL_LINEAR_MIPMAP_LINEAR : smooth);
}

// Where the decoding has put them behind the picture's own pixels.
static bool UploadSmaller(const Image& image) {
    const Color32* pixels = image.pixels.data() + std::size_t(image.width) * std::size_t(image.height);
    const Color32* const end = image.pixels.data() + image.pixels.size();
    if (pixels == end)
        return false;
    for (int level = 1, width = image.width, height = image.height; pixels < end; ++level) {
        width = std::max(width / 2, 1);
        height = std::max(height / 2, 1);
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
        pixels += std::size_t(width) * std::size_t(height);
    }
    return true;
}

void Texture::Upload() {
    if (!handle)
        glGenTextures(1, &handle);
    GraphicsState::BindTexture(GraphicsState::SpareUnit, handle);
    // Before there is a picture, so that the driver makes room for it once.
    SetLevels(options);
    const int wanted = CountUnseenLevels(options);
    for (unseenLevels = 0; unseenLevels < wanted && DropLargest(image);)
        ++unseenLevels;
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, image.width, image.height, 0, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    hasMipLevels = options.filter == TextureFilter::Trilinear && UploadSmaller(image);
    image.pixels.resize(std::size_t(image.width) * std::size_t(image.height));
    TextureCompressor::Forget(handle);
    // Nothing but a file's picture stays for long.
    if (readFile && options.filter == TextureFilter::Trilinear && TextureCompressor::IsEnabled())
        TextureCompressor::Add(handle, std::move(image));
    image = {};
    optionsAreCurrent = false;
}

void Texture::ApplyOptions() {
    GraphicsState::BindTexture(GraphicsState::SpareUnit, handle);
    const auto set = [](GLenum parameter, int value) { glTexParameteri(GL_TEXTURE_2D, parameter, value); };
    const int wrap = options.wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    set(GL_TEXTURE_WRAP_S, wrap);
    set(GL_TEXTURE_WRAP_T, wrap);
    const int smooth = options.filter == TextureFilter::Nearest ? GL_NEAREST : GL_LINEAR;
    const bool usesMipLevels = options.filter == TextureFilter::Trilinear;
    set(GL_TEXTURE_MAG_FILTER, smooth);
    SetLevels(options);
    if (usesMipLevels) {
        if (!hasMipLevels) {
            set(GL_TEXTURE_BASE_LEVEL, 0);
            glGenerateMipmap(GL_TEXTURE_2D);
        }
        hasMipLevels = true;
        int smallest = 0;
        while ((std::max(width, height) >> unseenLevels >> smallest) > 1)
            ++smallest;
        set(GL_TEXTURE_BASE_LEVEL, Clamp(droppedMipLevels - unseenLevels, 0, smallest));
    }
    // In software it would take two fifths of the time of a match's picture.
    static const bool hasAnisotropy =
        !Screen::DrawsInSoftware() && epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic");
    if (hasAnisotropy)
        glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, float(Clamp(options.anisotropy, 1, 16)));
    optionsAreCurrent = true;
}
