/*
 * Turns measurements, battery figures, connection statistics and account data into numbered
 * events. The methods build a parameter list and pass it to Track; most fractional figures become
 * text with a fixed number of decimals first, while counts mostly stay numbers. AddDevice and
 * AddConnection append the groups of parameters that several events share. PerformanceTracker is
 * the source of the performance and battery events, and its conventions for unknown values decide
 * which parameters are left out.
 */
#include "analytics/tracking/AnalyticsZuTracker.h"

#include "engine/device/DeviceInfo.h"
#include "engine/device/GraphicsInfo.h"
#include "engine/device/PlatformInfo.h"
#include "engine/device/StoreData.h"
#include "platform/base/Log.h"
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
    // Where the state can't be told, no event is sent at all, which differs from the text "not
    // supported".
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

// Appends to the caller's list, so the place of the call decides where the device's three
// parameters stand among the others.
static void AddDevice(std::vector<EventParam>& parameters) {
    parameters.emplace_back("model", DeviceFacts::Get().model);
    parameters.emplace_back("platform", PlatformInfo::PlatformName);
    parameters.emplace_back("os", DeviceFacts::Get().system);
}

// Writes minimum, maximum and count of each bin as one text: [{ 0.00, 17.49, 3 }, { 17.49, 26.25,
// 1 }]. No bins give [].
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
    // A start of -1 means that no battle was measured, and then both times are left out. The end
    // isn't checked by itself, so whoever sets a start must set the end too.
    if (info.BattleStartTime != -1) {
        parameters->emplace_back("battleStartTime", ToInvariantText(info.BattleStartTime, "0.000"));
        parameters->emplace_back("battleEndTime", ToInvariantText(info.BattleEndTime, "0.000"));
    }
    parameters->emplace_back("frameCount", info.FrameCount);
    parameters->emplace_back("droppedframeCount", info.DroppedFrameCount);
    parameters->emplace_back("targetFrameRate", info.TargetFrameRate);
    parameters->emplace_back("frameRate", ToInvariantText(info.Framerate, "0.00"));
    AddDevice(*parameters);
    parameters->emplace_back("framerateBins", Bins(info.FrametimeBins));
    // An unknown level is still sent, as -1.00, and so are unknown memory figures. Only the status
    // is left out when it is -1.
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
    parameters->emplace_back("gpuVendor", GraphicsInfo::Vendor());
    parameters->emplace_back("gpuVersion", GraphicsInfo::Version());
    parameters->emplace_back("gpuType", GraphicsInfo::ApiName);
    // Three states: true, false, or no parameter when it isn't known. PerformanceTracker leaves it
    // unset.
    if (info.battleAgainstAi)
        parameters->emplace_back("battleAgainstAi", *info.battleAgainstAi);
    Track(6101, *parameters);
}

// The scene may also be a label such as "EntireSession", which PerformanceTracker passes for a
// whole stretch in the foreground.
void AnalyticsZuTracker::BatteryDelta(const std::string& scene, float delta, float time,
                                      std::optional<bool> battleAgainstAi) {
    EngineLog::Info("Tracking battery " + scene + " " + ToInvariantText(delta) + " " + ToInvariantText(time));
    const auto parameters = EventParam::FetchListFromPool();
    parameters->emplace_back("scene", scene);
    parameters->emplace_back("delta", ToInvariantText(delta, "0.00"));
    parameters->emplace_back("time", ToInvariantText(time, "0.000"));
    // Time is in seconds: a drop of 0.02 in 120 s makes 0.02 * 3600 / 120 = 0.60 per hour. The
    // time must be above zero, as it is the divisor.
    parameters->emplace_back("deltaPerHour", ToInvariantText(delta * 3600 / time, "0.00"));
    AddDevice(*parameters);
    if (battleAgainstAi)
        parameters->emplace_back("battleAgainstAi", *battleAgainstAi);
    Track(6103, *parameters);
}

void AnalyticsZuTracker::Timer(const std::string& name, float elapsedTime) {
    // The time is sent as given, rounded to two decimals, so the unit is up to the caller.
    Track(6102, {{"name", name}, {"time", ToInvariantText(elapsedTime, "0.00")}});
}

void AnalyticsZuTracker::DownloadProgress(const std::string& status) {
    EngineLog::Info("Progress tracking " + status);
    Track(6204, {"status", status});
}

void AnalyticsZuTracker::TrackSNLinked(const SocialAccount& account) {
    // Carries personal data, among it the name, date of birth and email, just as the account holds
    // them; empty fields are sent too.
    Track(7008, {{"sn_type", account.type},
                 {"sn_id", account.id},
                 {"number_of_friends", account.numberOfFriends},
                 {"first_name", account.firstName},
                 {"last_name", account.lastName},
                 {"gender", account.gender},
                 {"date_of_birth", account.dateOfBirth},
                 {"email", account.email}});
}

void AnalyticsZuTracker::TrackUserMail(std::int64_t loginId, const std::string& email) {
    Track(6004, {{"loginId", loginId}, {"email", email}});
}

// Leaves out the battle's id, which each caller adds itself at the head of the list.
static void AddConnection(std::vector<EventParam>& parameters, const AnalyticsZuTracker::Connection& connection) {
    parameters.emplace_back("internetReachability", connection.internetReachability);
    parameters.emplace_back("locationCode", connection.locationCode);
    parameters.emplace_back("sessionID", connection.sessionID);
}

void AnalyticsZuTracker::Latency(const Connection& connection, const LatencyFigures& figures) {
    const auto parameters = EventParam::FetchListFromPool();
    parameters->emplace_back("battleId", connection.battleId);
    // The figures are already aggregated by the caller; here they are only rounded to two
    // decimals. The count goes out as a number.
    parameters->emplace_back("aggrLimit", ToInvariantText(figures.aggregationLimit, "0.00"));
    parameters->emplace_back("min", ToInvariantText(figures.min, "0.00"));
    parameters->emplace_back("max", ToInvariantText(figures.max, "0.00"));
    parameters->emplace_back("avg", ToInvariantText(figures.avg, "0.00"));
    parameters->emplace_back("stddev", ToInvariantText(figures.stddev, "0.00"));
    parameters->emplace_back("count", figures.count);
    AddConnection(*parameters, connection);
    Track(6201, *parameters);
}

void AnalyticsZuTracker::PackageDrop(const Connection& connection, double droppedPackages, int count) {
    const auto parameters = EventParam::FetchListFromPool();
    parameters->emplace_back("battleId", connection.battleId);
    parameters->emplace_back("droppedPackages", ToInvariantText(droppedPackages, "0.000"));
    parameters->emplace_back("count", count);
    AddConnection(*parameters, connection);
    Track(6202, *parameters);
}

void AnalyticsZuTracker::UdpConnectionLostCnt(const Connection& connection, int connectionLostCnt) {
    const auto parameters = EventParam::FetchListFromPool();
    parameters->emplace_back("battleId", connection.battleId);
    // The whole number is converted to fit the same three decimals that PackageDrop uses: 3
    // becomes 3.000.
    parameters->emplace_back("connectionLostCnt", ToInvariantText(double(connectionLostCnt), "0.000"));
    AddConnection(*parameters, connection);
    Track(6207, *parameters);
}

void AnalyticsZuTracker::RemoteTuningFetchStatus(bool qualitySettingsMatch, const std::string& qualityFromDynamicSettings,
                                                 const std::string& qualityFromRemoteTuning) {
    if (qualitySettingsMatch)
        Track(6105, {{"Model", DeviceFacts::Get().model},
                     {"GPU", GraphicsInfo::Name()},
                     {"API", GraphicsInfo::ApiName},
                     {"DynSettings", qualityFromDynamicSettings},
                     {"RemoteTuning", qualityFromRemoteTuning}});
}

void AnalyticsZuTracker::NotificationABTestInit(const std::string& userGroup) {
    std::vector<EventParam> parameters{{"testGroup", userGroup}};
    // AppStartParams hands out a constant reference, so its parameters are copied behind the test
    // group into a list of this method's own.
    const std::vector<EventParam>& start = AppStartParams();
    parameters.insert(parameters.end(), start.begin(), start.end());
    Track(6301, parameters);
}

// The caller chooses the event number, so several rating events share these three parameters. A
// new one needs no method of its own as long as it carries the same.
void AnalyticsZuTracker::TrackRating(int eventId, bool firstTime, bool alreadyDeclined) {
    Track(eventId, {{"firstTime", firstTime},
                    {"alreadyDeclined", alreadyDeclined},
                    {"platformId", StoreData::Instance().PlatformId}});
}
