#include "squad/cards/CardLook.h"

#include "settings/game/VisualSettings.h"

std::string CardLook::Badge(int rating) {
    return rating >= 90   ? "ovr_orange2"
           : rating >= 80 ? "ovr_orange1"
           : rating >= 70 ? "ovr_purple"
           : rating >= 60 ? "ovr_blue"
                          : "ovr_green";
}

std::string CardLook::Ground(PlayerInfo::Rarity rarity) {
    return "Torvane/Textures/Squad/player_background_" + std::to_string(int(rarity));
}

std::string CardLook::Celebration(PlayerInfo::Rarity rarity) {
    return std::string("Torvane/Textures/Backgrounds/celebrate_") + (rarity == PlayerInfo::Rarity::Legend      ? "gold"
                                                                     : rarity == PlayerInfo::Rarity::Superstar ? "purple"
                                                                                                               : "blue");
}

Color CardLook::RarityColor(PlayerInfo::Rarity rarity) {
    const std::vector<Color>& colors = VisualSettings::I()->PlayerRarityColors;
    return std::size_t(rarity) < colors.size() ? colors[std::size_t(rarity)] : Color::White;
}
