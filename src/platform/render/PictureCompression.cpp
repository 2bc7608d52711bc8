#include "platform/render/PictureCompression.h"

#include <algorithm>
#include <array>
#include <climits>

namespace {

constexpr int Side = 4;
constexpr int PixelsPerBlock = Side * Side;

using Channels = std::array<int, 3>;

// Pixels go down the columns, as the format counts them.
struct Block {
    std::array<Channels, PixelsPerBlock> colors;
    std::array<int, PixelsPerBlock> alphas;
};

struct Candidate {
    std::uint64_t bits = 0;
    int error = INT_MAX;
};

constexpr int Steps[8][2] = {{2, 8}, {5, 17}, {9, 29}, {13, 42}, {18, 60}, {24, 80}, {33, 106}, {47, 183}};

constexpr int AlphaSteps[16][8] = {
    {-3, -6, -9, -15, 2, 5, 8, 14}, {-3, -7, -10, -13, 2, 6, 9, 12}, {-2, -5, -8, -13, 1, 4, 7, 12},
    {-2, -4, -6, -13, 1, 3, 5, 12}, {-3, -6, -8, -12, 2, 5, 7, 11},  {-3, -7, -9, -11, 2, 6, 8, 10},
    {-4, -7, -8, -11, 3, 6, 7, 10}, {-3, -5, -8, -11, 2, 4, 7, 10},  {-2, -6, -8, -10, 1, 5, 7, 9},
    {-2, -5, -8, -10, 1, 4, 7, 9},  {-2, -4, -8, -10, 1, 3, 7, 9},   {-2, -5, -7, -10, 1, 4, 6, 9},
    {-3, -4, -7, -10, 2, 3, 6, 9},  {-1, -2, -3, -10, 0, 1, 2, 9},   {-4, -6, -8, -9, 3, 5, 7, 8},
    {-3, -5, -7, -9, 2, 4, 6, 8}};

int Bounded(int value) { return std::clamp(value, 0, 255); }

int ErrorOf(const Channels& color, const Channels& wanted) {
    int error = 0;
    for (int i = 0; i < 3; ++i)
        error += (color[i] - wanted[i]) * (color[i] - wanted[i]);
    return error;
}

// Half a block: one colour, and a step of brightness for each pixel.
struct Half {
    int table = 0;
    std::uint32_t steps = 0; // of its pixels
    int error = INT_MAX;
};

bool IsInSecondHalf(int pixel, bool isFlipped) { return (isFlipped ? pixel % Side : pixel / Side) >= Side / 2; }

Half FindSteps(const Block& block, bool isFlipped, bool isSecond, const Channels& base) {
    Half best;
    for (int table = 0; table < 8; ++table) {
        const int threshold = (Steps[table][0] + Steps[table][1]) / 2;
        Half half{table, 0, 0};
        for (int i = 0; i < PixelsPerBlock && half.error < best.error; ++i) {
            if (IsInSecondHalf(i, isFlipped) != isSecond)
                continue;
            const Channels& wanted = block.colors[i];
            const int brighter = (wanted[0] - base[0] + wanted[1] - base[1] + wanted[2] - base[2]) / 3;
            const bool isLarge = std::abs(brighter) > threshold;
            const int step = Steps[table][isLarge] * (brighter < 0 ? -1 : 1);
            half.error += ErrorOf({Bounded(base[0] + step), Bounded(base[1] + step), Bounded(base[2] + step)}, wanted);
            half.steps |= std::uint32_t(isLarge) << i | std::uint32_t(brighter < 0) << (i + 16);
        }
        if (half.error < best.error)
            best = half;
    }
    return best;
}

// Less than this, and nobody sees it.
constexpr int SmallError = PixelsPerBlock * 3 * 6;

// One of four colours for each pixel.
Candidate Painted(const Block& block, const std::array<Channels, 4>& paints) {
    Candidate result{0, 0};
    for (int i = 0; i < PixelsPerBlock; ++i) {
        int nearest = 0;
        int error = INT_MAX;
        for (int paint = 0; paint < 4; ++paint)
            if (const int own = ErrorOf(paints[paint], block.colors[i]); own < error) {
                error = own;
                nearest = paint;
            }
        result.error += error;
        result.bits |= std::uint64_t(nearest & 1) << i | std::uint64_t(nearest >> 1) << (i + 16);
    }
    return result;
}

// The two colours round which the block's gather, in 4 bits each.
std::array<Channels, 2> TwoColors(const Block& block) {
    const auto brightness = [](const Channels& color) { return color[0] + color[1] + color[2]; };
    const auto [dark, bright] = std::minmax_element(block.colors.begin(), block.colors.end(),
                                                    [&](const Channels& a, const Channels& b) { return brightness(a) < brightness(b); });
    std::array<Channels, 2> centers{*dark, *bright};
    for (int round = 0; round < 3; ++round) {
        std::array<Channels, 2> sums{};
        int counts[2] = {};
        for (const Channels& color : block.colors) {
            const int side = ErrorOf(centers[1], color) < ErrorOf(centers[0], color);
            ++counts[side];
            for (int channel = 0; channel < 3; ++channel)
                sums[side][channel] += color[channel];
        }
        for (int side = 0; side < 2; ++side)
            for (int channel = 0; channel < 3 && counts[side] > 0; ++channel)
                centers[side][channel] = sums[side][channel] / counts[side];
    }
    for (Channels& center : centers)
        for (int& value : center)
            value = (value * 15 + 127) / 255;
    return centers;
}

Channels Brighter(const Channels& coarse, int step) {
    return {Bounded(coarse[0] * 17 + step), Bounded(coarse[1] * 17 + step), Bounded(coarse[2] * 17 + step)};
}

// Bits that make a decoder read an impossible colour, by which it knows the kind of a block: five bits from the place on, then
// a change in three. The lower two of both are taken.
std::uint64_t Impossible(std::uint64_t bits, int place) {
    const auto taken = [&](int bit) { return int(bits >> bit & 3); };
    return taken(place) + taken(place - 3) < 4 ? std::uint64_t(1) << (place - 1) : std::uint64_t(7) << (place + 2);
}

// Two colours with a sharp edge between them: writing, lines, masks.
Candidate Edge(const Block& block) {
    constexpr int Distances[] = {3, 6, 11, 16, 23, 32, 41, 64};
    const std::array<Channels, 2> colors = TwoColors(block);
    Candidate best;
    for (int distance = 0; distance < 8; ++distance) {
        const int step = Distances[distance];
        // One colour, and three shades of the other.
        for (int single = 0; single < 2; ++single) {
            const Channels& one = colors[single];
            const Channels& other = colors[1 - single];
            Candidate found = Painted(block, {Brighter(one, 0), Brighter(other, step), Brighter(other, 0), Brighter(other, -step)});
            if (found.error >= best.error)
                continue;
            std::uint64_t bits = std::uint64_t(one[0] >> 2) << 59 | std::uint64_t(one[0] & 3) << 56 | std::uint64_t(one[1]) << 52 |
                                 std::uint64_t(one[2]) << 48 | std::uint64_t(other[0]) << 44 | std::uint64_t(other[1]) << 40 |
                                 std::uint64_t(other[2]) << 36 | std::uint64_t(distance >> 1) << 34 | std::uint64_t(1) << 33 |
                                 std::uint64_t(distance & 1) << 32;
            found.bits |= bits | Impossible(bits, 59);
            best = found;
        }
        // Two shades of each. Their order holds a bit of the distance.
        const auto number = [](const Channels& color) { return color[0] << 8 | color[1] << 4 | color[2]; };
        const bool isLargerFirst = distance & 1;
        const bool isSwapped = (number(colors[0]) >= number(colors[1])) != isLargerFirst;
        const Channels& first = colors[isSwapped];
        const Channels& second = colors[!isSwapped];
        if ((number(first) >= number(second)) != isLargerFirst)
            continue; // they are equal
        Candidate found = Painted(block, {Brighter(first, step), Brighter(first, -step), Brighter(second, step), Brighter(second, -step)});
        if (found.error >= best.error)
            continue;
        std::uint64_t bits = std::uint64_t(first[0]) << 59 | std::uint64_t(first[1] >> 1) << 56 | std::uint64_t(first[1] & 1) << 52 |
                             std::uint64_t(first[2] >> 3) << 51 | std::uint64_t(first[2] & 7) << 47 | std::uint64_t(second[0]) << 43 |
                             std::uint64_t(second[1]) << 39 | std::uint64_t(second[2]) << 35 | std::uint64_t(distance >> 2) << 34 |
                             std::uint64_t(1) << 33 | std::uint64_t(distance >> 1 & 1) << 32;
        bits |= (bits >> 58 & 1) << 63;
        found.bits |= bits | Impossible(bits, 51);
        best = found;
    }
    return best;
}

Channels MeanOf(const Block& block, bool isFlipped, bool isSecond) {
    Channels sum{};
    for (int i = 0; i < PixelsPerBlock; ++i)
        if (IsInSecondHalf(i, isFlipped) == isSecond)
            for (int channel = 0; channel < 3; ++channel)
                sum[channel] += block.colors[i][channel];
    return {(sum[0] + 4) / 8, (sum[1] + 4) / 8, (sum[2] + 4) / 8};
}

Candidate Halves(const Block& block, bool isFlipped) {
    const Channels means[] = {MeanOf(block, isFlipped, false), MeanOf(block, isFlipped, true)};
    Channels fine[2];
    bool isNear = true;
    for (int channel = 0; channel < 3; ++channel) {
        for (int half = 0; half < 2; ++half)
            fine[half][channel] = (means[half][channel] * 31 + 127) / 255;
        const int change = fine[1][channel] - fine[0][channel];
        isNear &= change >= -4 && change <= 3;
    }
    // Both colours finely, as long as they are near one another; or each for itself, but coarsely.
    std::uint64_t bits = std::uint64_t(isNear) << 33 | std::uint64_t(isFlipped) << 32;
    Channels bases[2];
    for (int channel = 0; channel < 3; ++channel) {
        const int place = 56 - 8 * channel;
        if (isNear) {
            bits |= std::uint64_t(fine[0][channel]) << (place + 3) |
                    std::uint64_t((fine[1][channel] - fine[0][channel]) & 7) << place;
            for (int half = 0; half < 2; ++half)
                bases[half][channel] = fine[half][channel] << 3 | fine[half][channel] >> 2;
        } else {
            for (int half = 0; half < 2; ++half) {
                const int coarse = (means[half][channel] * 15 + 127) / 255;
                bits |= std::uint64_t(coarse) << (half == 0 ? place + 4 : place);
                bases[half][channel] = coarse * 17;
            }
        }
    }
    const Half first = FindSteps(block, isFlipped, false, bases[0]);
    const Half second = FindSteps(block, isFlipped, true, bases[1]);
    bits |= std::uint64_t(first.table) << 37 | std::uint64_t(second.table) << 34 | first.steps | second.steps;
    return {bits, first.error + second.error};
}

// A colour that changes evenly over the block: skies, shades, glows.
Candidate Plane(const Block& block) {
    constexpr int Bits[] = {6, 7, 6};
    Channels corners[3]; // at the origin, four to the right, four down; as they are stored
    Channels values[3];
    for (int channel = 0; channel < 3; ++channel) {
        float mean = 0;
        float right = 0;
        float down = 0;
        for (int i = 0; i < PixelsPerBlock; ++i) {
            const auto value = float(block.colors[i][channel]);
            mean += value / PixelsPerBlock;
            right += (float(i / Side) - 1.5f) * value / 20;
            down += (float(i % Side) - 1.5f) * value / 20;
        }
        const float origin = mean - 1.5f * (right + down);
        const float wanted[] = {origin, origin + 4 * right, origin + 4 * down};
        const int most = (1 << Bits[channel]) - 1;
        for (int i = 0; i < 3; ++i) {
            const int stored = std::clamp(int(wanted[i] * float(most) / 255 + 0.5f), 0, most);
            corners[i][channel] = stored;
            values[i][channel] = stored << (8 - Bits[channel]) | stored >> (2 * Bits[channel] - 8);
        }
    }
    Candidate result{0, 0};
    for (int i = 0; i < PixelsPerBlock; ++i) {
        Channels color;
        for (int channel = 0; channel < 3; ++channel)
            color[channel] = Bounded((i / Side * (values[1][channel] - values[0][channel]) +
                                      i % Side * (values[2][channel] - values[0][channel]) + 4 * values[0][channel] + 2) >> 2);
        result.error += ErrorOf(color, block.colors[i]);
    }
    std::uint64_t bits = 0;
    const auto put = [&bits](int value, int place) { bits |= std::uint64_t(value) << place; };
    const Channels& origin = corners[0];
    put(origin[0], 57);
    put(origin[1] >> 6, 56);
    put(origin[1] & 63, 49);
    put(origin[2] >> 5, 48);
    put(origin[2] >> 3 & 3, 43);
    put(origin[2] & 7, 39);
    put(corners[1][0] >> 1, 34);
    put(1, 33);
    put(corners[1][0] & 1, 32);
    put(corners[1][1], 25);
    put(corners[1][2], 19);
    put(corners[2][0], 13);
    put(corners[2][1], 6);
    put(corners[2][2], 0);
    // Read as two near colours, red and green would have to be possible and blue not: so a decoder knows this kind.
    put(int(bits >> 58 & 1), 63);
    put(int(bits >> 50 & 1), 55);
    result.bits = bits | Impossible(bits, 43);
    return result;
}

Candidate AlphaOf(const Block& block) {
    const auto [least, most] = std::minmax_element(block.alphas.begin(), block.alphas.end());
    const int range = *most - *least;
    if (range == 0)
        return {std::uint64_t(*least) << 56 | std::uint64_t(1) << 52 | std::uint64_t(13) << 48 | 0x924924924924, 0};
    Candidate best;
    for (int table = 0; table < 16; ++table) {
        const int* const steps = AlphaSteps[table];
        const int width = steps[7] - steps[3];
        const int factor = std::clamp((range + width / 2) / width, 1, 15);
        const int base = Bounded(*least - steps[3] * factor);
        Candidate candidate{std::uint64_t(base) << 56 | std::uint64_t(factor) << 52 | std::uint64_t(table) << 48, 0};
        for (int i = 0; i < PixelsPerBlock && candidate.error < best.error; ++i) {
            int nearest = 0;
            int error = INT_MAX;
            for (int step = 0; step < 8; ++step) {
                const int difference = Bounded(base + steps[step] * factor) - block.alphas[i];
                if (difference * difference < error) {
                    error = difference * difference;
                    nearest = step;
                }
            }
            candidate.error += error;
            candidate.bits |= std::uint64_t(nearest) << (45 - 3 * i);
        }
        if (candidate.error < best.error)
            best = candidate;
    }
    return best;
}

void Append(std::uint64_t bits, std::vector<std::uint8_t>& bytes) {
    for (int shift = 56; shift >= 0; shift -= 8)
        bytes.push_back(std::uint8_t(bits >> shift));
}

// Returns the sum of the squared errors.
double CompressLevel(const Image& picture, bool hasAlpha, std::vector<std::uint8_t>& bytes) {
    double error = 0;
    Block block;
    for (int top = 0; top < picture.height; top += Side)
        for (int left = 0; left < picture.width; left += Side) {
            for (int i = 0; i < PixelsPerBlock; ++i) {
                const Color32& pixel = picture.At(std::min(left + i / Side, picture.width - 1),
                                                  std::min(top + i % Side, picture.height - 1));
                block.colors[i] = {pixel.r, pixel.g, pixel.b};
                block.alphas[i] = pixel.a;
            }
            if (hasAlpha) {
                const Candidate alpha = AlphaOf(block);
                error += alpha.error;
                Append(alpha.bits, bytes);
            }
            const auto isBetter = [](const Candidate& a, const Candidate& b) { return a.error < b.error; };
            Candidate color = std::min({Plane(block), Halves(block, false), Halves(block, true)}, isBetter);
            if (color.error > SmallError)
                color = std::min(color, Edge(block), isBetter);
            error += color.error;
            Append(color.bits, bytes);
        }
    return error;
}

Image Halved(const Image& picture) {
    Image result(std::max(picture.width / 2, 1), std::max(picture.height / 2, 1));
    for (int y = 0; y < result.height; ++y)
        for (int x = 0; x < result.width; ++x) {
            const int right = std::min(2 * x + 1, picture.width - 1);
            const int below = std::min(2 * y + 1, picture.height - 1);
            const Color32 four[] = {picture.At(std::min(2 * x, right), std::min(2 * y, below)),
                                    picture.At(right, std::min(2 * y, below)), picture.At(std::min(2 * x, right), below),
                                    picture.At(right, below)};
            int sums[4] = {2, 2, 2, 2};
            for (const Color32& pixel : four) {
                sums[0] += pixel.r;
                sums[1] += pixel.g;
                sums[2] += pixel.b;
                sums[3] += pixel.a;
            }
            result.At(x, y) = {std::uint8_t(sums[0] / 4), std::uint8_t(sums[1] / 4), std::uint8_t(sums[2] / 4),
                               std::uint8_t(sums[3] / 4)};
        }
    return result;
}

} // namespace

CompressedPicture Compress(Image picture) {
    CompressedPicture result;
    result.hasAlpha = std::any_of(picture.pixels.begin(), picture.pixels.end(), [](const Color32& pixel) { return pixel.a < 255; });
    while (true) {
        CompressedPicture::Level& level = result.levels.emplace_back();
        level = {picture.width, picture.height, {}};
        const double error = CompressLevel(picture, result.hasAlpha, level.blocks);
        if (result.levels.size() <= 3)
            result.error = std::max(result.error, float(error / (double(picture.pixels.size()) * (result.hasAlpha ? 4 : 3))));
        if (picture.width == 1 && picture.height == 1)
            return result;
        picture = Halved(picture);
    }
}
