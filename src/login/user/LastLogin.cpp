#include "login/user/LastLogin.h"

#include "engine/preferences/Storage.h"
#include "platform/base/Parse.h"

using Kavrin::Util::EngineLib::Storage;

static constexpr const char* UserIdKey = "userId";

std::optional<std::int64_t> LastLogin::UserId() {
    return TryParse<std::int64_t>(Storage::Instance().GetStringForKey(UserIdKey));
}

void LastLogin::SetUserId(std::int64_t userId) { Storage::Instance().StoreStringForKey(UserIdKey, std::to_string(userId)); }

void LastLogin::Forget() { Storage::Instance().ClearKey(UserIdKey); }
