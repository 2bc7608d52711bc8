#pragma once

namespace Kavrin::Util::EngineLib {

struct BatteryStatusDescriptor {
    float PowerLevel = 0;
    float Temperature = 0;
    float Voltage = 0;
    float Current = 0;
};

// What the device tells of its battery. What it doesn't know is -1; a current 0.
class BatteryStatus {
public:
    static float GetBatteryLevel(); // per cent
    static long GetBatteryRemainingEnergynWh();
    static int GetBatteryCapacityInuAh();
    static int GetBatteryCurrentAverageInuA();
    static int GetBatteryCurrentInuA();
    static float GetBatteryTemperature(); // degrees Celsius
    static float GetBatteryVoltage();
    static BatteryStatusDescriptor GetBatteryLevelDescriptor();
};

} // namespace Kavrin::Util::EngineLib
