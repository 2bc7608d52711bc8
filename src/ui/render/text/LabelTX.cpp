#include "ui/render/text/LabelTX.h"

#include "engine/resources/NResources.h"
#include "ui/render/atlas/UIAtlas.h"

namespace {

constexpr float ThickOutline = 1.5f; // pixels
constexpr int LargeWords = 80;       // in scaled pixels
constexpr float Light = 0.55f;       // how much whiter the letters' heads are
constexpr float Ink = 0.25f;         // outlines that dark have no hue to lend
constexpr float Shade = 0.4f;        // how much of the outline's hue their feet take on

int NumberOfLines(std::u16string_view text) { return int(std::ranges::count(text, u'\n')); }

} // namespace

DESCRIBE(LabelTX) {
    type.Base<LabelWithPredefinedPlaceholders>().PrivateField("showsPictures", &LabelTX::showsPictures);
}

void LabelTX::SetText(const std::string& value) {
    showsPictures ? LabelWithPredefinedPlaceholders::SetText(value) : UILabel::SetText(value);
}

// Four copies would leave steps and thorns at each corner. It is deeper below, as if light came from above.
void LabelTX::DrawEffect(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols, int first,
                         const Vector2& distance) const {
    if (EffectStyle() == Effect::Outline && TextCase() == Case::Uppercase && FontSize() >= LargeWords)
        ShadeOff(cols, first);
    if (EffectStyle() != Effect::Outline || distance.x <= ThickOutline)
        return LabelWithPredefinedPlaceholders::DrawEffect(verts, uvs, cols, first, distance);
    const int count = verts.Count() - first;
    const int copies = std::min(4 * CeilToInt(distance.x), 16);
    const float below = std::max(distance.y - distance.x, 0.0f);
    for (int i = 0; i < copies; ++i) {
        const float angle = 2 * Pi * float(i) / float(copies);
        const float up = std::sin(angle);
        ApplyShadow(verts, uvs, cols, first + i * count, first + (i + 1) * count, distance.x * std::cos(angle),
                    distance.x * up - below * (1 - up) / 2);
    }
}

// Each letter has its two upper corners first.
void LabelTX::ShadeOff(BetterList<Color32>& cols, int first) const {
    const Color& edge = EffectColor();
    const float brightest = std::max({edge.r, edge.g, edge.b});
    if (brightest < Ink)
        return;
    const Color shade = Lerp(Color::White, Color(edge.r / brightest, edge.g / brightest, edge.b / brightest), Shade);
    for (int i = first; i < cols.Count(); ++i) {
        Color32& corner = cols.buffer[std::size_t(i)];
        const Color color = ToColor(corner);
        const float white = std::max({color.r, color.g, color.b});
        corner = ToColor32((i - first) % 4 < 2 ? Lerp(color, Color(white, white, white, color.a), Light) : color * shade);
    }
}

// In the narrowest box that takes no further line and breaks no word.
bool LabelTX::WrapText(std::u16string_view initialText, std::u16string& processedText, int defaultFontSize, int equivalentWidth,
                       int equivalentHeight, bool allowVerticalTextOverflow) {
    const auto wrap = [&](std::u16string& lines, int width) {
        return LabelWithPredefinedPlaceholders::WrapText(initialText, lines, defaultFontSize, width, equivalentHeight, allowVerticalTextOverflow);
    };
    const bool fits = wrap(processedText, equivalentWidth);
    if (!fits || LineAlignment() != UIFont::Alignment::Center || NumberOfLines(processedText) == NumberOfLines(initialText))
        return fits;
    int tooNarrow = equivalentWidth / 3;
    for (int width = equivalentWidth; width - tooNarrow > defaultFontSize / 4;) {
        const int middle = (width + tooNarrow) / 2;
        std::u16string lines;
        if (wrap(lines, middle) && lines.size() == processedText.size() && NumberOfLines(lines) == NumberOfLines(processedText)) {
            processedText = std::move(lines);
            width = middle;
        } else {
            tooNarrow = middle;
        }
    }
    return fits;
}

Ref<UIAtlas> LabelTX::PlaceholdersAtlas() const {
    return Kavrin::Util::EngineLib::NResources::Load<UIAtlas>("Atlases/NewUIAtlas");
}

std::span<const PlaceholderSettings> LabelTX::AllPredefinedPlaceholders() const {
    static const auto& placeholders = *new std::vector<PlaceholderSettings>{
        {Coins1_2, "coin_icon", 1, 1.2f},
        {Coin1, "coin_icon", 1, 1},
        {ClockPlaceholder, "clock", 1, 1},
        {ClockBluePlaceholder, "clock_blue", 1, 1},
        {ClockWhitePlaceholder, "clock_white", 1, 1},
        {GemsCurrencyPlaceholder, "gem_icon", 1, 1.2f},
        {SpeedupIconPlaceholder, "icon_speedup", 1, 1},
        {LockIconPlaceholder, "lock", 1, 1},
        {LockDarkBlueIconPlaceholder, "lock_dark_blue", 1, 1},
        {HourglassPlaceholder, "timer", 1, 1},
        {BallPlaceholder, "balls_icon", 1, 1},
        {VideoAdPlaceholder, "video_ad_icon", 1.25f, 1},
        {VideoAdOrangePlaceholder, "video_ad_icon", 1.25f, 1},
        {Trophy1, "trophy_icon", 1, 1},
        {Trophy1_2, "trophy_icon", 1, 1.2f},
        {Trophy1_5, "trophy_icon", 1, 1.5f},
        {Trophy2, "trophy_icon", 1, 2},
    };
    return placeholders;
}
