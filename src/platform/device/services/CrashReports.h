#pragma once

#include "platform/device/services/DeviceService.h"

#include <string>

// Sends failures to the game's makers, together with what is known of the device.
class CrashReports : public DeviceService<CrashReports> {
public:
    virtual void SetKey(const std::string& /*name*/, const std::string& /*value*/) {}
    virtual void Log(const std::string& /*line*/) {}
    virtual void RecordException(const std::string& /*name*/, const std::string& /*message*/,
                                 const std::string& /*stackTrace*/) {}
};
