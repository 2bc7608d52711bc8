#pragma once

#include "net/catalogue/UpdateDeviceTokenRequest.h"

// What servers are told of the game and the device.
class LoginMessagesBuilder {
public:
    // Whether the last BuildDeviceInfo held the device's token for push messages.
    inline static bool IsDeviceTokenSentToServer = false;

    static Kavrin::Communication::PlatformInfo BuildPlatformInfo();
    static Kavrin::Communication::DeviceInfo BuildDeviceInfo();
    static Kavrin::Communication::UpdateDeviceTokenRequest BuildUpdateDeviceTokenRequest();
};
