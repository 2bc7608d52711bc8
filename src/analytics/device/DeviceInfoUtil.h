#pragma once

#include "records/login/DeviceRecord.h"

struct DeviceInfoUtil {
    // The address for push messages is known only once the notification manager exists.
    static Kavrin::Torvane::DeviceInfo GetDeviceInfo(bool includePushToken);
};
