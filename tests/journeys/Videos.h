#pragma once

#include "platform/device/services/RewardedVideos.h"

// A device that has a video whenever it is asked. RewardedVideos::Set(MakePtr<Videos>());
struct Video final : RewardedVideoAd {
    void Load() override {
        isLoaded = true;
        AnswerInNextFrame(Bind(this, [this] { DidLoad().Tell(); }));
    }
    bool IsValid() const override { return isLoaded; }
    void Show() override {
        ++shown;
        AnswerInNextFrame(Bind(this, [this] { DidClose().Tell(); }));
    }

    bool isLoaded = false;
    inline static int shown = 0;
};

struct Videos final : RewardedVideos {
    Ptr<RewardedVideoAd> Create(const std::string&, const RewardData&) override { return MakePtr<Video>(); }
};
