#pragma once

#include "platform/base/Reflect.h"
#include "platform/device/SystemLanguage.h"

#include <string>

enum class NetworkKind { None, Mobile, LocalArea };
REFLECT_ENUM(NetworkKind, None, Mobile, LocalArea);

enum class BatteryStatus { Unknown, Charging, Discharging, NotCharging, Full };
REFLECT_ENUM(BatteryStatus, Unknown, Charging, Discharging, NotCharging, Full);

enum class PushNotifications { Unsupported = -1, Disabled = 0, Enabled = 1 };
REFLECT_ENUM(PushNotifications, Unsupported, Disabled, Enabled);

struct Battery {
    float level = -1; // 0 to 1, or -1 without a battery
    BatteryStatus status = BatteryStatus::Unknown;

    REFLECT(Battery, level, status);
};

// What the game gets to know of the device it runs on. A file "device.json" in the folder of its data can change it:
//
//     {"isTablet": true, "manufacturer": "Acme", "model": "Slate 8", "locale": "pt_BR"}
struct DeviceFacts {
    bool isTablet = false;
    std::string manufacturer;
    std::string model;
    std::string system;        // "Linux 6.1.0"
    std::string systemVersion; // "6.1.0"
    int androidVersionCode = 33; // of the phone's system that the game takes it for
    std::string locale;        // "pt_BR"
    float screenDpi = 0;       // 0 when it isn't known
    int memory = 0;            // megabytes
    std::string processor;
    int processorCount = 0;
    int processorFrequency = 0; // megahertz
    std::string deviceId;
    std::string advertisingId;
    PushNotifications pushNotifications = PushNotifications::Unsupported;
    std::string activationPath; // the link that opened the game

    // They change while the game runs: without a value the machine is asked each time.
    std::optional<NetworkKind> network;
    std::optional<Battery> battery;
    NetworkKind CurrentNetwork() const;
    Battery CurrentBattery() const;

    REFLECT(DeviceFacts, isTablet, manufacturer, model, system, systemVersion, androidVersionCode, locale, screenDpi,
            memory, processor, processorCount, processorFrequency, deviceId, advertisingId, pushNotifications,
            activationPath, network, battery);

    // Main thread only.
    static const DeviceFacts& Get();
    // For tests and tools, in place of those of the machine and the file.
    static void Set(DeviceFacts facts);
    // Those of the machine.
    static DeviceFacts Find();
};
