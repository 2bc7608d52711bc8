#pragma once

#include "engine/singletons/NSettings.h"

// An advertisement for another game.
struct CrossPromotion {
    std::string Location; // a country's code, or "WW"
    std::string ActionUrl;
    std::string ActionButtonKey; // of texts
    std::string ImageUrl;
    std::string IconUrl;
    std::string DescriptionKey;
    bool ShowOnLogin = false;

    // For a day, and whichever it was.
    void MarkAsSeen() const;
    bool IsSeen() const;

    REFLECT(CrossPromotion, Location, ActionUrl, ActionButtonKey, ImageUrl, IconUrl, DescriptionKey, ShowOnLogin);
};

class CrossPromotionSettings : public Kavrin::Util::Settings::NSettings<CrossPromotionSettings> {
public:
    static constexpr const char* WorldWideCountryCode = "WW";

    std::vector<Ptr<CrossPromotion>> CrossPromotions;

    // The first one for the country or for the whole world; may be none.
    Ptr<CrossPromotion> GetCrossPromotionForLocation(const std::string& location) const;

    REFLECT(CrossPromotionSettings, CrossPromotions);
};
