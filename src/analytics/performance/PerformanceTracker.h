#pragma once

#include "engine/components/BehaviourProxy.h"

#include <array>
#include <map>

class Scene;

// Measures how the game runs on the device: in windows of at most twenty seconds, each within one scene, how long frames took,
// and how much of the battery a scene needs. From the start to the end of the process.
class PerformanceTracker final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    static constexpr double MeasurementInterval = 20; // seconds

    // Frames that took so many milliseconds.
    struct BinPair {
        float Minimum = 0;
        float Maximum = 0;
        int Count = 0;
    };

    struct MeasurementInfo {
        std::string SceneName;
        double StartTime = 0; // seconds since the game's start, like the end
        double EndTime = 0;
        double BattleStartTime = -1; // -1: nobody measures battles
        double BattleEndTime = -1;
        int FrameCount = 0;
        int DroppedFrameCount = 0;
        int TargetFrameRate = 0;
        float Framerate = 0;
        std::vector<BinPair> FrametimeBins;
        // -1 when they aren't known.
        float BatteryLevel = -1;
        int BatteryStatus = -1;
        float DeviceFreeMem = -1;
        float DeviceUsedMem = -1;
        float DeviceTotalMem = -1;
        std::optional<bool> battleAgainstAi;
    };

    // Once, at the game's start.
    static void Initialize();
    // How long a file of the content server takes.
    static void MeasureInternetSpeed();

    static std::vector<BinPair> ConstructFrametimeBins();
    static void AddToBin(std::vector<BinPair>& bins, float milliseconds);
    static int DroppedFrames(double frameTime, int targetFrameRate);

    // What went wrong since the last call with the connections of the binary protocol.
    void MeasureCommunicatorErrors();

protected:
    void HandleWake() override;
    void HandleStart() override;
    void HandleUpdate() override;

private:
    struct Battery {
        float level = -1;
        double time = 0;
    };
    static Battery ReadBattery();

    // The last seen counts.
    struct SessionErrorInfo {
        int PreviousConnectionTimedOutCount = 0;
        int PreviousConnectionFailureCount = 0;
        int PreviousSendFailedCount = 0;
        int PreviousDnsResolveFailedCount = 0;

        friend bool operator==(const SessionErrorInfo&, const SessionErrorInfo&) = default;
    };

    void OnEndOfFrame();
    void OnSceneLoaded(const Scene& scene);
    void FinalizeMeasurement();
    void MeasureBatteryLevel();
    void OnEnteredBackground();
    void OnEnteredForeground();

    double measurementStartTime = 0;
    std::optional<double> lastEndOfFrameTime;
    std::vector<BinPair> frameTimeBins;
    int frameCount = 0;
    int droppedFrameCount = 0;
    int targetFrameRate = 60;
    std::string currentMainScene;
    bool sceneWasJustLoaded = true;
    Battery batteryAtStartOfScene;
    bool batteryMeasurementValid = true;
    Battery batteryInfoAtStart; // of the time in the foreground
    bool batteryMeasurmentFromStartValid = true;
    std::map<int, SessionErrorInfo> sessionToErrorInfoDictionary; // by the server's number

    REFLECTED(PerformanceTracker);
};
