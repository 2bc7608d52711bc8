/*
 * Reads the battery's state from two sources of Android: the battery manager and the intent that
 * the system keeps with the latest state. One Accessor, made at the first question and shared by
 * all methods, holds both. Level, temperature and voltage come from the intent, energy and
 * capacity from the manager, and currents from the manager or, without one, from the intent. If no
 * Accessor could be made, each reading gives -1, or 0 for a current.
 */
#include "engine/device/BatteryStatus.h"

#include "core/logger/NLog.h"
#include "engine/device/NAndroidJavaClass.h"

#include <cstdint>
#include <limits>
#include <optional>

namespace Kavrin::Util::EngineLib {

namespace {

// Numbers of the system's battery manager.
constexpr int ChargeCounter = 1, CurrentNow = 2, CurrentAverage = 3, EnergyCounter = 5;

class Accessor {
public:
    Accessor() {
        // Stands outside the try block: without the intent there is no accessor at all, whereas a
        // missing manager is tolerated.
        Refresh();
        try {
            if (const auto found = activity.Call<NAndroidJavaObject>("getSystemService", {"batterymanager"}); found.GetHandle())
                manager = found;
        } catch (const std::exception&) { // the intent tells most of it, too
        }
    }

    // The device sends its battery's state only to whoever asks for it anew.
    void Refresh() { intent = activity.Call<NAndroidJavaObject>("registerReceiver", {nullptr, filter}); }
    // Reads the intent of the last Refresh; it doesn't fetch a new one.
    int Extra(const char* name, int missing) const { return intent.Call<int>("getIntExtra", {name, missing}); }
    std::optional<int> Property(int number) const {
        if (!manager)
            return std::nullopt;
        const int value = manager->Call<int>("getIntProperty", {number});
        // The manager answers with the smallest int for a property that it doesn't support.
        return value == std::numeric_limits<int>::min() ? std::nullopt : std::optional(value);
    }
    std::optional<std::int64_t> LongProperty(int number) const {
        if (!manager)
            return std::nullopt;
        const auto value = manager->Call<std::int64_t>("getLongProperty", {number});
        return value == std::numeric_limits<std::int64_t>::min() ? std::nullopt : std::optional(value);
    }
    // The intent is asked only where there is no manager; a manager that doesn't know the property
    // gives 0.
    int Current(int property, const char* extra) {
        if (manager)
            return Property(property).value_or(0);
        Refresh();
        return Extra(extra, 0);
    }

private:
    NAndroidJavaObject activity = NAndroidJavaObject::GetEngineActivitySafe();
    NAndroidJavaObject filter{"android.content.IntentFilter", {"android.intent.action.BATTERY_CHANGED"}};
    NAndroidJavaObject intent;
    std::optional<NAndroidJavaObject> manager;
};

// None where the device has no way to ask. It serves as long as the game runs.
Accessor* GetAccessor() {
    // Tried once only: a failure stays as nullptr, so it is logged a single time and later calls
    // return at once.
    static Accessor* const accessor = []() -> Accessor* {
        try {
            return new Accessor;
        } catch (const std::exception& exception) {
            NLog::Logger().Error(std::string("An error occured while accessing battery level: ") + exception.what());
            return nullptr;
        }
    }();
    return accessor;
}

} // namespace

float BatteryStatus::GetBatteryLevel() {
    Accessor* const accessor = GetAccessor();
    if (!accessor)
        return -1;
    const int level = accessor->Extra("level", -1);
    const int scale = accessor->Extra("scale", -1);
    // The level counts in parts of the scale: 45 of 60 gives 75. A scale of 0 must not reach the
    // division.
    return level == -1 || scale <= 0 ? -1 : float(level) / float(scale) * 100;
}

long BatteryStatus::GetBatteryRemainingEnergynWh() {
    Accessor* const accessor = GetAccessor();
    return accessor ? long(accessor->LongProperty(EnergyCounter).value_or(-1)) : -1;
}

int BatteryStatus::GetBatteryCapacityInuAh() {
    Accessor* const accessor = GetAccessor();
    return accessor ? accessor->Property(ChargeCounter).value_or(-1) : -1;
}

int BatteryStatus::GetBatteryCurrentAverageInuA() {
    Accessor* const accessor = GetAccessor();
    return accessor ? accessor->Current(CurrentAverage, "current_avg") : 0;
}

int BatteryStatus::GetBatteryCurrentInuA() {
    Accessor* const accessor = GetAccessor();
    return accessor ? accessor->Current(CurrentNow, "current_now") : 0;
}

float BatteryStatus::GetBatteryTemperature() {
    Accessor* const accessor = GetAccessor();
    if (!accessor)
        return -1;
    accessor->Refresh();
    // The extra counts tenths of a degree: 315 is 31.5.
    return float(accessor->Extra("temperature", 0)) / 10;
}

float BatteryStatus::GetBatteryVoltage() {
    Accessor* const accessor = GetAccessor();
    if (!accessor)
        return -1;
    accessor->Refresh();
    // The extra is in millivolts: 4123 becomes 4.123 volts.
    return float(accessor->Extra("voltage", 0)) / 1000;
}

BatteryStatusDescriptor BatteryStatus::GetBatteryLevelDescriptor() {
    BatteryStatusDescriptor status;
    status.Current = float(GetBatteryCurrentInuA());
    // Reading the voltage renews the intent, and the level on the next line is taken from that new
    // one. Swapped, the level would come from an older intent.
    status.Voltage = GetBatteryVoltage();
    status.PowerLevel = GetBatteryLevel();
    status.Temperature = GetBatteryTemperature();
    return status;
}

} // namespace Kavrin::Util::EngineLib
