#pragma once

#include <string>

// A small picture that stands in texts in place of a marker such as "{c}".
class PlaceholderSettings {
public:
    PlaceholderSettings(std::string placeholder, std::string spriteName, float aspectRatio, float heightMultiplier,
                        float relativeHorizontalPadding = 0, float alpha = 1)
        : PlaceholderSettings(std::move(placeholder), spriteName, spriteName, aspectRatio, heightMultiplier,
                              relativeHorizontalPadding, alpha) {}
    PlaceholderSettings(std::string placeholder, std::string spriteName, std::string disabledSpriteName,
                        float aspectRatio, float heightMultiplier, float relativeHorizontalPadding, float alpha)
        : Alpha(alpha), Placeholder(std::move(placeholder)), SpriteName(std::move(spriteName)),
          DisabledSpriteName(std::move(disabledSpriteName)), AspectRatio(aspectRatio),
          HeightMultiplier(heightMultiplier), RelativeHorizontalPadding(relativeHorizontalPadding) {}

    const float Alpha;
    const std::string Placeholder;
    const std::string SpriteName;
    const std::string DisabledSpriteName;
    const float AspectRatio;               // width to height
    const float HeightMultiplier;          // height, in font sizes
    const float RelativeHorizontalPadding; // on either side, in font sizes

    bool ChangesSpriteWhenDisabled() const { return SpriteName != DisabledSpriteName; }
};
