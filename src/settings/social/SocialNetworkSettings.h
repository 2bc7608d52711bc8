#pragma once

#include "engine/singletons/NSettings.h"

#include <map>

// Which social networks the game knows, and their achievements.
class SocialNetworkSettings : public Kavrin::Util::Settings::NSettings<SocialNetworkSettings> {
public:
    static constexpr const char* Facebook = "Facebook";
    static constexpr const char* GooglePlus = "GooglePlus";
    static constexpr const char* GameCenter = "GameCenter";
    static constexpr const char* Ghost = "Ghost";

    struct SocialService {
        std::string Name;
        std::string URL;

        REFLECT(SocialService, Name, URL);
    };

    int LoginVersion = 0;
    std::vector<std::string> SupportedNetworks = {Facebook};
    std::string PrimaryNetwork = Facebook;
    // The platforms' ids, by the game's own names. Others aren't reported.
    std::map<std::string, std::string> AchievementIds;
    std::string FbAppPageId;
    bool UsePostToWallPopups = false;
    std::vector<SocialService> SocialServicesList;

    REFLECT(SocialNetworkSettings, LoginVersion, SupportedNetworks, PrimaryNetwork, AchievementIds, FbAppPageId,
            UsePostToWallPopups, SocialServicesList);
};
