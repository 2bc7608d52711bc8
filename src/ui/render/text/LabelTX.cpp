#include "ui/render/text/LabelTX.h"

#include "engine/resources/NResources.h"
#include "ui/render/atlas/UIAtlas.h"

DESCRIBE(LabelTX) { type.Base<LabelWithPredefinedPlaceholders>(); }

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
