#include "login/user/SocialUtil.h"

std::optional<std::vector<Kavrin::Torvane::SnIdentity>> SocialUtil::ConvertISocialNetworkUserToSnIdentity(
    SocialNetworkType type, const SocialNetworkUsers* users) {
    if (!users)
        return std::nullopt;
    std::vector<Kavrin::Torvane::SnIdentity> identities;
    for (const Ptr<ISocialNetworkUser>& user : *users)
        identities.push_back({type, user->Id});
    return identities;
}

bool ValidationUtils::IsEmailAddress(std::string_view text) {
    const std::size_t at = text.find('@');
    const std::size_t dot = text.rfind('.');
    return at != text.npos && dot != text.npos && dot > at + 1;
}
