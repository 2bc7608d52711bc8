#pragma once

#include "records/squad/PlayerRecords.h"

// How a footballer's worth looks, wherever a card of his stands.
struct CardLook {
    // The sprite behind a rating.
    static std::string Badge(int rating);
    // What a card is printed on: a picture, and a material with it.
    static std::string Ground(PlayerInfo::Rarity rarity);
    // The picture behind a card that was won or has risen.
    static std::string Celebration(PlayerInfo::Rarity rarity);
    static Color RarityColor(PlayerInfo::Rarity rarity);
};
