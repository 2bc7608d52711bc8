#pragma once

#include "platform/base/Reflect.h"

#include <string>
#include <vector>

namespace Kavrin::Util::Logger {

// Which tags may write what. A tag without an entry may write everything; of two entries for one tag the later rules.
class NLoggerSettings {
public:
    struct LoggerTagConfiguration {
        std::string Tag;
        bool Info = true;
        bool Warning = true;
        bool Error = true;

        REFLECT(LoggerTagConfiguration, Tag, Info, Warning, Error);
    };

    std::vector<LoggerTagConfiguration> TagConfigurations;
    bool LogDateAtAppStart = false;

    bool CanLogInfo(const std::string& tag) const;
    bool CanLogError(const std::string& tag) const;
    void AddTagConfig(LoggerTagConfiguration configuration);
    // Changes the first entry of the tag.
    void AddOrUpdateTagConfig(const std::string& tag, bool info, bool warning, bool error);
    // Other settings in place of these, while threads may log.
    void Take(NLoggerSettings settings);

    REFLECT(NLoggerSettings, TagConfigurations, LogDateAtAppStart);
};

} // namespace Kavrin::Util::Logger
