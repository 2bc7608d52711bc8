#pragma once

#include "login/networks/SocialNetworkUser.h"
#include "records/login/UserRecords.h"

#include <optional>
#include <string_view>

struct SocialUtil {
    // None for none.
    static std::optional<std::vector<Kavrin::Torvane::SnIdentity>> ConvertISocialNetworkUserToSnIdentity(
        SocialNetworkType type, const SocialNetworkUsers* users);
};

struct ValidationUtils {
    static bool IsEmailAddress(std::string_view text);
};
