#pragma once

#include "platform/device/services/RewardedVideos.h"

// The advertisers of a game that speaks with a server on its own machine: each video is a picture that stays for five seconds.
class LocalVideos final : public RewardedVideos {
public:
    static constexpr int Seconds = 5;

    // While the deployment names such a server and nobody has put other videos in place.
    static void Install();

    Ptr<RewardedVideoAd> Create(const std::string& placementId, const RewardData&) override;
};
