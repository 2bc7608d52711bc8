#include "analytics/tracking/AnalyticsZuTracker.h"

#include "engine/device/DeviceInfo.h"
#include "engine/device/GraphicsInfo.h"
#include "engine/device/PlatformInfo.h"
#include "engine/device/StoreData.h"
#include "platform/device/DeviceFacts.h"

using Kavrin::Analytics::EventParam;
using Kavrin::Util::EngineLib::GraphicsInfo;
using Kavrin::Util::EngineLib::PlatformInfo;

DESCRIBE(AnalyticsZuTracker) {
    type.Base<KavrinAnalyticsTrackerBase>();
}

void AnalyticsZuTracker::PushNotificationsState() {
    using Kavrin::Util::EngineLib::DeviceInfo;
    const auto state = DeviceInfo::Instance().GetPushNotificationsState();
    if (state == DeviceInfo::PushNotificationsState::NotImplemented)
        return;
    const char* text = "";
    switch (state) {
    case DeviceInfo::PushNotificationsState::Unsupported: text = "not supported"; break;
    case DeviceInfo::PushNotificationsState::Disabled: text = "disabled"; break;
    case DeviceInfo::PushNotificationsState::Enabled: text = "enabled"; break;
    default: break;
    }
    Track(2007, {{"platform_id", StoreData::Instance().PlatformId}, {"push_notif_state", text}});
}

static void AddDevice(std::vector<EventParam>& parameters) {
    parameters.emplace_back("model", DeviceFacts::Get().model);
    parameters.emplace_back("platform", PlatformInfo::PlatformName);
    parameters.emplace_back("os", DeviceFacts::Get().system);
}

static std::string Bins(const std::vector<PerformanceTracker::BinPair>& bins) {
    std::string text;
    for (const PerformanceTracker::BinPair& bin : bins)
        text += (text.empty() ? "{ " : ", { ") + ToInvariantText(bin.Minimum, "0.00") + ", " +
                ToInvariantText(bin.Maximum, "0.00") + ", " + std::to_string(bin.Count) + " }";
    return "[" + text + "]";
}

void AnalyticsZuTracker::Performance(const PerformanceTracker::MeasurementInfo& info) {
    const auto parameters = EventParam::FetchListFromPool();
    parameters->emplace_back("scene", info.SceneName);
    parameters->emplace_back("startTime", ToInvariantText(info.StartTime, "0.000"));
    parameters->emplace_back("endTime", ToInvariantText(info.EndTime, "0.000"));
    parameters->emplace_back("frameCount", info.FrameCount);
    parameters->emplace_back("droppedframeCount", info.DroppedFrameCount);
    parameters->emplace_back("targetFrameRate", info.TargetFrameRate);
    parameters->emplace_back("frameRate", ToInvariantText(info.Framerate, "0.00"));
    AddDevice(*parameters);
    parameters->emplace_back("framerateBins", Bins(info.FrametimeBins));
    parameters->emplace_back("BatteryLevel", ToInvariantText(info.BatteryLevel, "0.00"));
    if (info.BatteryStatus != -1)
        parameters->emplace_back("BatteryStatus", info.BatteryStatus);
    parameters->emplace_back("FreeMem", ToInvariantText(info.DeviceFreeMem, "0.00"));
    parameters->emplace_back("UsedMem", ToInvariantText(info.DeviceUsedMem, "0.00"));
    parameters->emplace_back("TotalMem", ToInvariantText(info.DeviceTotalMem, "0.00"));
    parameters->emplace_back("cpuCount", DeviceFacts::Get().processorCount);
    parameters->emplace_back("cpuType", DeviceFacts::Get().processor);
    parameters->emplace_back("cpuSpeed", DeviceFacts::Get().processorFrequency);
    parameters->emplace_back("gpuMemSize", GraphicsInfo::Memory);
    parameters->emplace_back("gpuName", GraphicsInfo::Name());
    parameters->emplace_back("gpuType", GraphicsInfo::ApiName);
    Track(6101, *parameters);
}

void AnalyticsZuTracker::BatteryDelta(const std::string& scene, float delta, float time,
                                      std::optional<bool> battleAgainstAi) {
    const auto parameters = EventParam::FetchListFromPool();
    parameters->emplace_back("scene", scene);
    parameters->emplace_back("delta", ToInvariantText(delta, "0.00"));
    parameters->emplace_back("time", ToInvariantText(time, "0.000"));
    parameters->emplace_back("deltaPerHour", ToInvariantText(delta * 3600 / time, "0.00"));
    AddDevice(*parameters);
    if (battleAgainstAi)
        parameters->emplace_back("battleAgainstAi", *battleAgainstAi);
    Track(6103, *parameters);
}

void AnalyticsZuTracker::Timer(const std::string& name, float elapsedTime) {
    Track(6102, {{"name", name}, {"time", ToInvariantText(elapsedTime, "0.00")}});
}

void AnalyticsZuTracker::TrackRating(int eventId, bool firstTime, bool alreadyDeclined) {
    Track(eventId, {{"firstTime", firstTime},
                    {"alreadyDeclined", alreadyDeclined},
                    {"platformId", StoreData::Instance().PlatformId}});
}
