#pragma once

#include "platform/base/Reflect.h"

#include <optional>
#include <string>

// The campaign that brought the player to the game, as the device keeps it until the server knows.
class UtmParams {
public:
    struct TrackingInfo {
        std::optional<std::string> utm_source;
        std::optional<std::string> utm_medium;
        std::optional<std::string> utm_campaign;
        std::optional<std::string> viral_id; // the player who has invited this one

        REFLECT(TrackingInfo, utm_source, utm_medium, utm_campaign, viral_id);
    };

    // None when there was no campaign, or it can't be read.
    const std::optional<TrackingInfo>& SourceInfo() const { return sourceInfo; }

    void PrepareUtmParams();
    void ClearUtmInfo();

private:
    std::optional<TrackingInfo> sourceInfo;
};
