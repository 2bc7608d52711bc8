#pragma once

#include <cstdint>
#include <string>

// Names a device's events across runs: an identifier that the device keeps, and a number that grows with each event. Both
// lie in files of the game's data. For the main thread.
class AnalyticsIdsProvider {
public:
    static std::string GetDeviceGuid();
    // 1 on a new device.
    static std::int64_t GetNextOrder();
};
