#pragma once

#include "ui/render/text/LabelWithPredefinedPlaceholders.h"

// The game's label: coins, gems, clocks and cups stand in its texts. Thick outlines are round, large headings shine,
// and centred lines are about as long as one another.
class LabelTX final : public LabelWithPredefinedPlaceholders {
public:
    // Where a name ends in numbers, they tell the picture's height in lines.
    static constexpr const char* Coins1_2 = "{c}";
    static constexpr const char* Coin1 = "{gc}";
    static constexpr const char* ClockPlaceholder = "{t}";
    static constexpr const char* ClockBluePlaceholder = "{tb}";
    static constexpr const char* ClockWhitePlaceholder = "{tw}";
    static constexpr const char* GemsCurrencyPlaceholder = "{g}";
    static constexpr const char* SpeedupIconPlaceholder = "{speedup}";
    static constexpr const char* LockIconPlaceholder = "{lock}";
    static constexpr const char* LockDarkBlueIconPlaceholder = "{lock_db}";
    static constexpr const char* HourglassPlaceholder = "{hourglass}";
    static constexpr const char* BallPlaceholder = "{b}";
    static constexpr const char* VideoAdPlaceholder = "{videoAd}";
    static constexpr const char* VideoAdOrangePlaceholder = "{videoAdOrange}";
    static constexpr const char* Trophy1 = "{trd}";
    static constexpr const char* Trophy1_2 = "{trw}";
    static constexpr const char* Trophy1_5 = "{trd08}";
    static constexpr const char* Trophy2 = "{trb}";

    Ref<UIAtlas> PlaceholdersAtlas() const override;
    std::span<const PlaceholderSettings> AllPredefinedPlaceholders() const override;

    // What players write has none.
    void SetText(const std::string& value) override;

protected:
    void DrawEffect(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols, int first,
                    const Vector2& distance) const override;
    bool WrapText(std::u16string_view initialText, std::u16string& processedText, int defaultFontSize, int equivalentWidth,
                  int equivalentHeight, bool allowVerticalTextOverflow) override;

private:
    void ShadeOff(BetterList<Color32>& cols, int first) const;

    bool showsPictures = true;

    REFLECTED(LabelTX);
};
