#pragma once

#include "platform/base/CallbackList.h"
#include "platform/base/Exception.h"
#include "platform/device/DeviceAnswers.h"
#include "platform/device/services/DeviceService.h"

#include <string>

// One video whose viewers are rewarded. Each Load ends in DidLoad or DidFail, each Show in DidClose.
class RewardedVideoAd {
public:
    virtual ~RewardedVideoAd() = default;

    virtual void Load() {
        AnswerInNextFrame(Bind(this, [this] { didFail.Tell("The device shows no videos"); }));
    }
    // Whether it is there to be shown.
    virtual bool IsValid() const { return false; }
    // Throws when it isn't.
    virtual void Show() { throw InvalidOperationException("There is no video to show"); }

    CallbackList<>& DidLoad() { return didLoad; }
    CallbackList<const std::string&>& DidFail() { return didFail; }
    CallbackList<>& DidClose() { return didClose; }

    const Lifetime& GetLifetime() const { return lifetime; }

private:
    CallbackList<> didLoad;
    CallbackList<const std::string&> didFail;
    CallbackList<> didClose;
    Lifetime lifetime;
};

class RewardedVideos : public DeviceService<RewardedVideos> {
public:
    // Whom the advertiser's server tells that the video was seen, and what for.
    struct RewardData {
        std::string userId;
        std::string currency;
    };

    virtual Ptr<RewardedVideoAd> Create(const std::string& /*placementId*/, const RewardData&) {
        return MakePtr<RewardedVideoAd>();
    }
};
