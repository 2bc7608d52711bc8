/*
 * Collects frame times, dropped frames and battery use on one object that outlives scene changes,
 * and hands the figures to AnalyticsZuTracker. Each end of frame adds to a running window;
 * HandleUpdate closes it once it exceeds MeasurementInterval, and a change of the main scene
 * closes it early. Battery drain is followed separately, per scene and per stretch in the
 * foreground, with a start reading and a validity flag for each, and closing a window can clear
 * both flags. The internet speed test and the communicator error counts use none of the frame
 * data.
 */
#include "analytics/performance/PerformanceTracker.h"

#include "analytics/client/KavrinAnalytics.h"
#include "analytics/tracking/AnalyticsZuTracker.h"
#include "analytics/tracking/TXAnalytics.h"
#include "content/downloads/DownloadManager.h"
#include "core/logger/NLog.h"
#include "engine/debug/Commands.h"
#include "engine/device/DeviceInfo.h"
#include "engine/frame/NEngineEvents.h"
#include "net/session/Session.h"
#include "platform/base/Clock.h"
#include "platform/base/Log.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/services/CrashReports.h"
#include "platform/render/QualitySettings.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/SceneObject.h"
#include "settings/application/LocationSettings.h"
#include "settings/modules/OptionalModulesSettingsZU.h"

#include <cmath>

using Kavrin::Analytics::KavrinAnalytics;
using Kavrin::Communication::ICommunicator;
using Kavrin::Communication::Session;
using Kavrin::Util::EngineLib::DeviceInfo;
using Kavrin::Util::EngineLib::NEngineEvents;

DESCRIBE(PerformanceTracker) {
    type.Base<BehaviourProxy>();
    type COMMANDS(PerformanceTracker, MeasureInternetSpeed);
}

// A frame may take so much longer than planned.
static constexpr float Tolerance = 1.05f;

// Does nothing when a tracker already exists, so a second call can't make frames count twice. The
// object must survive scene changes, since it closes the old scene's window and opens the next one
// itself.
void PerformanceTracker::Initialize() {
    if (!FindAll<PerformanceTracker>().empty())
        return;
    CreateRootSceneObject<PerformanceTracker>()->GetSceneObject().KeepAcrossScenes();
}

// Each bin starts where the one before ends, and the edges carry the tolerance: 16.66 ms becomes
// about 17.49 and 25 ms becomes 26.25, so the first two bins are 0 to 17.49 and 17.49 to 26.25.
std::vector<PerformanceTracker::BinPair> PerformanceTracker::ConstructFrametimeBins() {
    std::vector<BinPair> bins;
    for (const float edge : {16.66f, 25.0f, 33.33f, 41.66f, 50.0f, 100.0f})
        bins.push_back({.Minimum = bins.empty() ? 0 : bins.back().Maximum, .Maximum = edge * Tolerance});
    return bins;
}

// The first bin whose upper edge reaches the value takes it, so the bins must be sorted upwards
// and there must be at least one.
void PerformanceTracker::AddToBin(std::vector<BinPair>& bins, float milliseconds) {
    for (BinPair& bin : bins)
        if (milliseconds <= bin.Maximum) {
            ++bin.Count;
            return;
        }
    // Slower than the last edge, such as 300 ms against 105: the last bin takes these too, so no
    // frame is lost from the counts.
    ++bins.back().Count;
}

// Takes seconds. At 60 frames per second the limit is 1.05 / 60 = 0.0175 s; a frame of 0.050 s is
// 0.0325 s over, which is 1.95 planned frames and rounds up to 2. The rate must be above zero.
int PerformanceTracker::DroppedFrames(double frameTime, int targetFrameRate) {
    const double limit = double(Tolerance) / targetFrameRate;
    return frameTime > limit ? int(std::ceil((frameTime - limit) * targetFrameRate)) : 0;
}

PerformanceTracker::Battery PerformanceTracker::ReadBattery() {
    return {DeviceInfo::Instance().GetBatteryLevel(), Clock::SinceStart()};
}

void PerformanceTracker::HandleWake() {
    // The bins have to exist before the subscription to EndOfFrame below, because AddToBin needs
    // at least one.
    frameTimeBins = ConstructFrametimeBins();
    measurementStartTime = Clock::SinceStart();
    currentMainScene = SceneManager::Active().Name();
    batteryAtStartOfScene = batteryInfoAtStart = ReadBattery();
    SceneManager::SceneLoaded().Add(Bind<&PerformanceTracker::OnSceneLoaded>(this));
    SafeSubscribe(NEngineEvents::EndOfFrame(), Bind<&PerformanceTracker::OnEndOfFrame>(this));
    SafeSubscribe(NEngineEvents::ApplicationEnteredBackground(), Bind<&PerformanceTracker::OnEnteredBackground>(this));
    SafeSubscribe(NEngineEvents::ApplicationEnteredForeground(), Bind<&PerformanceTracker::OnEnteredForeground>(this));
    // Quitting only flushes; the window still running isn't finalized.
    SafeSubscribe(NEngineEvents::ApplicationQuit(), Bind(this, [] { KavrinAnalytics::Instance().Flush(); }));
}

void PerformanceTracker::HandleStart() {
    // The cast gives null when the settings are of another type, and then no speed is measured at
    // the start.
    const auto* const settings = dynamic_cast<OptionalModulesSettingsZU*>(&OptionalModulesSettings::Instance());
    if (settings && settings->MeasureInternetSpeed)
        MeasureInternetSpeed();
}

void PerformanceTracker::MeasureInternetSpeed() {
    const double start = Clock::SinceStart();
    DownloadManager::Instance().DownloadOnly(
        LocationSettings::Instance().CdnAddress + "internet_speed_file",
        Bind(&DownloadManager::Instance(), [start](const std::vector<std::uint8_t>* bytes) {
            // A failed download comes without bytes and is left out, so it can't pass for a very
            // fast one.
            if (!bytes)
                return;
            const double milliseconds = (Clock::SinceStart() - start) * 1000;
            NLog::Logger().Info("Speed: " + ToInvariantText(milliseconds));
            TXAnalytics::InternetSpeed("download_file", milliseconds);
        }));
}

void PerformanceTracker::HandleUpdate() {
    if (Clock::SinceStart() - measurementStartTime > MeasurementInterval)
        FinalizeMeasurement();
}

void PerformanceTracker::OnEndOfFrame() {
    const double now = Clock::SinceStart();
    ++frameCount;
    // The very first frame has no predecessor to measure from: it is counted, but enters no bin.
    if (lastEndOfFrameTime) {
        const double frameTime = now - *lastEndOfFrameTime;
        AddToBin(frameTimeBins, float(frameTime * 1000));
        // The rate is read again only at the first measured frame after a scene load, and before
        // DroppedFrames uses it, so that frame is already judged by the new scene's rate.
        if (std::exchange(sceneWasJustLoaded, false)) {
            constexpr int RateOfDevice = 60; // where the scene leaves it to the device
            const int rate = QualitySettings::Current().targetFrameRate;
            targetFrameRate = rate > 0 ? rate : RateOfDevice;
        }
        droppedFrameCount += DroppedFrames(frameTime, targetFrameRate);
    }
    lastEndOfFrameTime = now;
}

// Reports the running window and starts the next. The counters, the bins and the start time must
// be reset together, or the next frame rate would mix two windows.
void PerformanceTracker::FinalizeMeasurement() {
    // The window ends with its last finished frame: 1200 frames in 20 s give 60. When no frame has
    // ended since the window began, the duration isn't positive and the frame rate is reported as
    // 0.
    const double end = lastEndOfFrameTime.value_or(Clock::SinceStart());
    const DeviceInfo& device = DeviceInfo::Instance();
    const double duration = end - measurementStartTime;
    MeasurementInfo info{.SceneName = currentMainScene,
                         .StartTime = measurementStartTime,
                         .EndTime = end,
                         .FrameCount = frameCount,
                         .DroppedFrameCount = droppedFrameCount,
                         .TargetFrameRate = targetFrameRate,
                         .Framerate = duration > 0 ? float(frameCount / duration) : 0,
                         .FrametimeBins = std::exchange(frameTimeBins, ConstructFrametimeBins()),
                         .BatteryLevel = device.GetBatteryLevel(),
                         .BatteryStatus = device.GetBatteryStatus(),
                         .DeviceFreeMem = device.GetFreeMemory(),
                         .DeviceUsedMem = device.GetUsedMemory(),
                         .DeviceTotalMem = device.GetTotalMemory()};
    CrashReports::Get().SetKey("Wifi",
                               DeviceFacts::Get().CurrentNetwork() == NetworkKind::LocalArea ? "true" : "false");
    frameCount = droppedFrameCount = 0;
    measurementStartTime = Clock::SinceStart();
    // Drain means nothing while the device charges, so both battery measurements are dropped. The
    // state is looked at only here, when a window closes.
    if (DeviceFacts::Get().CurrentBattery().status != BatteryStatus::Discharging)
        batteryMeasurementValid = batteryMeasurmentFromStartValid = false;
    AnalyticsZuTracker::Performance(info);
}

void PerformanceTracker::OnSceneLoaded(const Scene& scene) {
    // One that comes in addition leaves the other in its place.
    if (scene.Name() != SceneManager::Active().Name())
        return;
    // The order matters: both calls report under currentMainScene, which must still name the scene
    // that was left, and FinalizeMeasurement may clear the flag that MeasureBatteryLevel checks.
    FinalizeMeasurement();
    MeasureBatteryLevel();
    currentMainScene = scene.Name();
    sceneWasJustLoaded = true;
}

void PerformanceTracker::MeasureBatteryLevel() {
    // The new reading becomes the next scene's start in any case, even when this scene's result is
    // thrown away below.
    const Battery before = std::exchange(batteryAtStartOfScene, ReadBattery());
    // A level of -1 is unknown. An invalid measurement is skipped once, and the flag is set again
    // for the scene that begins now.
    if (before.level == -1 || batteryAtStartOfScene.level == -1 || !batteryMeasurementValid) {
        batteryMeasurementValid = true;
        return;
    }
    if (before.level > batteryAtStartOfScene.level)
        AnalyticsZuTracker::BatteryDelta(currentMainScene, before.level - batteryAtStartOfScene.level,
                                         float(batteryAtStartOfScene.time - before.time));
}

// Reports the growth of each session's counters, not their totals: 5 failed sends after 3 at the
// last call are reported as 2.
void PerformanceTracker::MeasureCommunicatorErrors() {
    try {
        std::map<int, SessionErrorInfo> counts;
        for (const auto& [id, session] : Session::Instance()) {
            const ICommunicator& communicator = session->GetCommunicator();
            const SessionErrorInfo now{.PreviousConnectionTimedOutCount = communicator.ConnectionTimedOutCount(),
                                       .PreviousConnectionFailureCount = communicator.ConnectionFailureCount(),
                                       .PreviousSendFailedCount = communicator.SendFailedCount(),
                                       .PreviousDnsResolveFailedCount = communicator.DnsResolveFailedCount()};
            // A session seen for the first time gets an entry of zeros here, so its whole counts
            // are reported.
            const SessionErrorInfo before = sessionToErrorInfoDictionary[id];
            if (now != before)
                AnalyticsZuTracker::ConnectionIssuesPerScene(
                    currentMainScene, id, now.PreviousConnectionFailureCount - before.PreviousConnectionFailureCount,
                    now.PreviousConnectionTimedOutCount - before.PreviousConnectionTimedOutCount,
                    now.PreviousDnsResolveFailedCount - before.PreviousDnsResolveFailedCount,
                    now.PreviousSendFailedCount - before.PreviousSendFailedCount);
            counts[id] = now;
        }
        // Replacing the map forgets sessions that are gone. After an exception this is skipped,
        // and the next call compares with the earlier counts.
        sessionToErrorInfoDictionary = std::move(counts);
    } catch (const std::exception& exception) {
        EngineLog::Error(std::string("Error tracking communicator error events - ") + exception.what(), this);
    }
}

void PerformanceTracker::OnEnteredBackground() {
    constexpr double LeastSeconds = 30;
    KavrinAnalytics::Instance().Flush();
    const Battery before = std::exchange(batteryInfoAtStart, ReadBattery());
    const double seconds = batteryInfoAtStart.time - before.time;
    // The exchange reads the flag and sets it again for the next stretch. Thirty seconds or less,
    // or a level that didn't fall, report nothing.
    if (std::exchange(batteryMeasurmentFromStartValid, true) && seconds > LeastSeconds &&
        before.level > batteryInfoAtStart.level)
        AnalyticsZuTracker::BatteryDelta("EntireSession", before.level - batteryInfoAtStart.level, float(seconds), false);
}

void PerformanceTracker::OnEnteredForeground() {
    // A fresh start reading keeps the time and the drain in the background out of the next
    // stretch.
    batteryInfoAtStart = ReadBattery();
    batteryMeasurmentFromStartValid = true;
}
