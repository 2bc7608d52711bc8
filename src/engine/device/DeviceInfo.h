#pragma once

#include "core/delegates/NDelegate.h"
#include "engine/singletons/GenericSingleton.h"

#include <string>

namespace Kavrin::Util::EngineLib {

// The facts of the device that servers and analytics want to know.
class DeviceInfo : public Singleton::GenericSingleton<DeviceInfo> {
public:
    enum class PushNotificationsState { NotImplemented = -2, Unsupported = -1, Disabled = 0, Enabled = 1 };

    virtual ~DeviceInfo() = default;

    virtual bool IsTablet() const { return false; }
    virtual std::string ManufacturerName() const;
    virtual std::string Model() const;
    virtual std::string OSVersion() const;
    // The number at its start; 0 without one.
    float OSVersionFloat() const;
    virtual std::string DeviceLanguage() const;

    // The device's id for advertising may take a while.
    virtual bool IsDeviceIdReady() const { return true; }
    virtual void FindDeviceIdAsync() {}
    virtual std::string DeviceId() const;
    static BaseLib::NDelegate<>& DeviceIdFound();

    // In megabytes; -1 when they aren't known.
    virtual float GetFreeMemory() const { return -1; }
    virtual float GetTotalMemory() const { return -1; }
    virtual float GetUsedMemory() const { return -1; }

    // 0 to 1, and the number that the device's system gives to the state; -1 when they aren't known.
    virtual float GetBatteryLevel() const { return -1; }
    virtual int GetBatteryStatus() const { return -1; }

    virtual void ShowSystemAlert(const std::string&, const std::string&, const std::string&) {}
    virtual PushNotificationsState GetPushNotificationsState() const { return PushNotificationsState::NotImplemented; }
    bool HasWatchConnected() const { return false; }

    // For the start-up: Instance is then the one that asks the device.
    static void Inject();

    class DeviceInfoAndroidImpl;
};

} // namespace Kavrin::Util::EngineLib
