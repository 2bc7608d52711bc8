#pragma once

#include <string>

// An id for players without an account: the device's own if it has a good one, and the same from then on.
class AndroidIdsProvider {
public:
    static constexpr const char* AndroidLoginIdKey = "ANDROID_LOGIN_ID_KEY";

    // Empty when the device doesn't tell.
    static std::string AndroidSerial();
    static std::string AndroidId();

    static std::string AndroidLoginId();
};
