#include "platform/render/Image.h"

#include "platform/base/Exception.h"

#include <SDL2/SDL_image.h>

#include <cstring>
#include <fstream>

namespace {

constexpr std::uint32_t MaxSize = 16384;
constexpr std::uint64_t MaxPixels = 8192 * 8192;

struct SurfaceDeleter {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SurfaceDeleter>;

// A few bytes of the network may say that they are gigabytes: they are refused before their memory is asked for.
Image::Size ReadSize(std::span<const std::uint8_t> file) {
    const auto read = [file](std::size_t place, int bytes) {
        std::uint32_t number = 0;
        for (int i = 0; i < bytes; ++i)
            number = number << 8 | (place + std::size_t(i) < file.size() ? file[place + std::size_t(i)] : 0);
        return number;
    };
    std::uint32_t width = 0;
    std::uint32_t height = 0;
    if (read(0, 4) == 0x89504E47) { // PNG
        width = read(16, 4);
        height = read(20, 4);
    } else if (read(0, 2) == 0xFFD8) { // JPEG: a chain of segments, of which one starts the picture
        std::size_t place = 2;
        const auto isStart = [](std::uint32_t kind) {
            return kind >= 0xFFC0 && kind <= 0xFFCF && kind != 0xFFC4 && kind != 0xFFC8 && kind != 0xFFCC;
        };
        while (place < file.size() && !isStart(read(place, 2)))
            place += read(place, 2) == 0xFFFF ? 1 : 2 + read(place + 2, 2); // bytes of 0xFF may fill gaps
        height = read(place + 5, 2);
        width = read(place + 7, 2);
    }
    if (width == 0 || height == 0)
        throw IOException("Not a picture");
    if (width > MaxSize || height > MaxSize || std::uint64_t(width) * height > MaxPixels)
        throw IOException("The picture is too large");
    return {int(width), int(height)};
}

void CopyFlipped(void* target, int targetPitch, const void* source, int sourcePitch, int width, int height) {
    for (int row = 0; row < height; ++row)
        std::memcpy(static_cast<char*>(target) + std::ptrdiff_t(targetPitch) * row,
                    static_cast<const char*>(source) + std::ptrdiff_t(sourcePitch) * (height - 1 - row),
                    std::size_t(width) * sizeof(Color32));
}

// The library never stops reading a PNG file without an end.
bool IsWholePng(std::span<const std::uint8_t> file) {
    constexpr std::size_t SignatureSize = 8;
    constexpr std::size_t EmptyChunk = 12; // length, name and checksum
    for (std::size_t at = SignatureSize; at + EmptyChunk <= file.size();) {
        const std::uint8_t* chunk = &file[at];
        if (std::memcmp(chunk + 4, "IEND", 4) == 0)
            return true;
        at += EmptyChunk + (std::size_t(chunk[0]) << 24 | std::size_t(chunk[1]) << 16 | std::size_t(chunk[2]) << 8 | chunk[3]);
    }
    return false;
}

} // namespace

Image::Image(int width, int height, Color32 fill)
    : width(width), height(height), pixels(std::size_t(width) * std::size_t(height), fill) {}

Image::Size Image::SizeOf(std::span<const std::uint8_t> file) {
    const auto startsWith = [file](std::string_view bytes) {
        return file.size() >= bytes.size() && std::memcmp(file.data(), bytes.data(), bytes.size()) == 0;
    };
    if (!startsWith("\xFF\xD8\xFF") && !(startsWith("\x89PNG") && IsWholePng(file)))
        throw IOException("Not a whole PNG or JPEG picture");
    return ReadSize(file);
}

Image Image::Decode(std::span<const std::uint8_t> file) {
    SizeOf(file);
    const Surface loaded(IMG_Load_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1));
    if (!loaded)
        throw IOException(std::string("Not a picture: ") + IMG_GetError());
    Surface converted;
    const bool isPlain = loaded->format->format == SDL_PIXELFORMAT_RGB24; // as photos are
    if (!isPlain && loaded->format->format != SDL_PIXELFORMAT_RGBA32) {
        converted.reset(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0));
        if (!converted)
            throw IOException(SDL_GetError());
    }
    const SDL_Surface& surface = converted ? *converted : *loaded;
    Image image;
    image.width = surface.w;
    image.height = surface.h;
    const std::size_t size = std::size_t(surface.w) * std::size_t(surface.h);
    // With room for its smaller versions, see PictureDecoding. Memory costs time when it is touched first, so that happens
    // once, row by row.
    image.pixels.reserve(size + size / 2 + MaxSize);
    for (int row = surface.h - 1; row >= 0; --row) {
        const auto* const source = static_cast<const std::uint8_t*>(surface.pixels) + std::ptrdiff_t(surface.pitch) * row;
        if (isPlain) {
            image.pixels.resize(image.pixels.size() + std::size_t(surface.w));
            Color32* target = &image.pixels.back() + 1 - surface.w;
            for (int x = 0; x < surface.w; ++x)
                target[x] = {source[3 * x], source[3 * x + 1], source[3 * x + 2], 255};
        } else {
            const auto* const colors = reinterpret_cast<const Color32*>(source);
            image.pixels.insert(image.pixels.end(), colors, colors + surface.w);
        }
    }
    return image;
}

Image Image::Load(const std::string& path) {
    std::ifstream stream(path, std::ios::binary);
    const std::vector<char> bytes(std::istreambuf_iterator<char>(stream), {});
    if (!stream || bytes.empty())
        throw IOException("Can't read " + path);
    return Decode({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()});
}

void Image::SavePng(const std::string& path) const {
    const Surface surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32));
    if (!surface)
        throw IOException(SDL_GetError());
    CopyFlipped(surface->pixels, surface->pitch, pixels.data(), width * int(sizeof(Color32)), width, height);
    if (IMG_SavePNG(surface.get(), path.c_str()) != 0)
        throw IOException("Can't write " + path + ": " + IMG_GetError());
}

float Difference(const Image& a, const Image& b, int tolerance) {
    if (a.width != b.width || a.height != b.height || a.IsEmpty())
        return 1;
    std::size_t different = 0;
    for (std::size_t i = 0; i < a.pixels.size(); ++i) {
        const Color32& left = a.pixels[i];
        const Color32& right = b.pixels[i];
        const int distance = std::max({std::abs(left.r - right.r), std::abs(left.g - right.g),
                                       std::abs(left.b - right.b), std::abs(left.a - right.a)});
        different += distance > tolerance;
    }
    return float(different) / float(a.pixels.size());
}
