#pragma once

#include <optional>
#include <string>

// Texts that the device keeps encrypted between runs, for what opens accounts. Their key lies in a file of its own; only
// their owner may read the two. For the main thread.
namespace Secrets {

// None when there is none, or it was changed by others.
std::optional<std::string> Get(const std::string& name);
// Saved at once.
void Set(const std::string& name, const std::string& value);
void Remove(const std::string& name);

} // namespace Secrets
