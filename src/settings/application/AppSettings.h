#pragma once

#include "engine/singletons/GenericSingleton.h"

#include <cstdint>
#include <string>
#include <vector>

// Switches of the application that no answer of the settings service can change.
class AppSettings : public Kavrin::Util::Singleton::GenericSingleton<AppSettings> {
public:
    virtual ~AppSettings() = default;

    bool UseDummyLogin = true;
    bool UseDummyDeviceId = false;
    std::int64_t DummyDeviceId = 0;
    bool LoadDynamicSettings = false;
    int GameId = 0;
    std::string BotFacebookId;
    std::string BotFacebookTPId;
    std::vector<std::string> DummyFriends;
    std::vector<std::string> DummyNonPlayingFriends;
    std::string SupportUrl;
    std::string GcmSenderId;
    // Whether the last general settings may stand in when the service doesn't answer.
    bool ShouldCacheDynamicSettings = true;

    // The country of this installation, as the settings service sees it; "XX" when it didn't say.
    std::string LocationCode() const;
    void SetLocationCode(const std::string& value);

    virtual void SetDummyLoginParameters() {}
};
