#pragma once

#include "platform/device/services/SocialNetwork.h"

#include <filesystem>

// The accounts that the server on this machine knows: see server/subjects/Network.h. Whoever has an account's secret owns it;
// others know him by its id.
namespace LocalNetwork {

// From a file that only the player may read. Empty when there is none.
std::string ReadSecret(const std::filesystem::path& path);
// Of a new account. Empty when it can't be kept; the log says why.
std::string KeepNewSecret(const std::filesystem::path& path);

void Ask(const std::string& secret, const std::string& query, SocialNetwork::Answer answer);
// Gets the account's id, an empty one when the server can't be reached.
void SignIn(const std::string& secret, Callback<void(const std::string& id)> done);

} // namespace LocalNetwork
