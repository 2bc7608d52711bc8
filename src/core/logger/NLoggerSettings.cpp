/*
 * Answers whether a tag may write info or errors, and changes the switches while other threads
 * ask. All of it runs under one mutex that is not recursive, so no method here may call another
 * while it holds the lock.
 */
#include "core/logger/NLoggerSettings.h"

#include <algorithm>
#include <mutex>

namespace Kavrin::Util::Logger {

namespace {

// Every thread logs, while commands change the switches.
std::mutex switchesMutex;

using Configurations = std::vector<NLoggerSettings::LoggerTagConfiguration>;

bool IsAllowed(const Configurations& configurations, const std::string& tag,
               bool NLoggerSettings::LoggerTagConfiguration::*level) {
    const std::lock_guard lock(switchesMutex);
    // Searched from the back, so a later entry hides an earlier one: after an entry for A with
    // Info on and another with Info off, info for A is refused.
    const auto found = std::find_if(configurations.rbegin(), configurations.rend(),
                                    [&](const auto& configuration) { return configuration.Tag == tag; });
    return found == configurations.rend() || (*found).*level;
}

} // namespace

bool NLoggerSettings::CanLogInfo(const std::string& tag) const {
    return IsAllowed(TagConfigurations, tag, &LoggerTagConfiguration::Info);
}

bool NLoggerSettings::CanLogError(const std::string& tag) const {
    return IsAllowed(TagConfigurations, tag, &LoggerTagConfiguration::Error);
}

void NLoggerSettings::AddTagConfig(LoggerTagConfiguration configuration) {
    const std::lock_guard lock(switchesMutex);
    TagConfigurations.push_back(std::move(configuration));
}

void NLoggerSettings::AddOrUpdateTagConfig(const std::string& tag, bool info, bool warning, bool error) {
    const std::lock_guard lock(switchesMutex);
    auto found = std::find_if(TagConfigurations.begin(), TagConfigurations.end(),
                              [&](const auto& configuration) { return configuration.Tag == tag; });
    // insert returns the place of the new entry; the old iterator is no longer valid, as the
    // vector may have moved.
    if (found == TagConfigurations.end())
        found = TagConfigurations.insert(found, {.Tag = tag});
    found->Info = info;
    found->Warning = warning;
    found->Error = error;
}

void NLoggerSettings::Take(NLoggerSettings settings) {
    // Held for the whole assignment, so no search meets a half replaced list.
    const std::lock_guard lock(switchesMutex);
    *this = std::move(settings);
}

} // namespace Kavrin::Util::Logger
