#include "core/logger/NLog.h"
#include "engine/device/AndroidHelperLibrary.h"
#include "engine/device/DeviceInfo.h"
#include "engine/device/NAndroidJavaClass.h"
#include "engine/device/StoreData.h"
#include "engine/notifications/DeepLinkManager.h"
#include "engine/notifications/NativeNotificationManager.h"
#include "engine/startup/AppInitializer.h"
#include "platform/app/EngineHost.h"
#include "platform/base/Log.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/Folders.h"

#include <gmock/gmock.h>

using namespace Kavrin::Util::EngineLib;

namespace {

class Start : public testing::Test {
protected:
    Start() {
        DeviceFacts::Set({.isTablet = true, .advertisingId = "ad-1"});
        Kavrin::Util::AppInitialization::AppInitializer::Start();
    }

    ScratchFolders folders;
    EngineHost host{EngineHost::Options{}};
    LogCollector log;
};

TEST_F(Start, TheDeviceAnswersWhatIsAskedFirst) {
    DeviceInfo::Instance().FindDeviceIdAsync();
    DeepLinkManager::Initialize();
    NativeNotificationManager::Instance().RequestPermissionForSendingPushNotifications();
    host.Step(5);
    EXPECT_EQ(DeviceInfo::Instance().DeviceId(), "ad-1");
    EXPECT_EQ(StoreData::Instance().PlatformId, 6);
    EXPECT_EQ(log.Count(LogLevel::Error) + log.Count(LogLevel::Exception), 0);
}

// With exactly these arguments: another number or kind of them finds no stand-in.
TEST_F(Start, EveryCallToTheDeviceHasItsStandIn) {
    const NAndroidJavaObject activity = NAndroidJavaObject::GetEngineActivitySafe();
    const auto instance = [](const char* name) {
        return NAndroidJavaObject::GetSingletonInstanceSafe(name, "getInstance");
    };

    const NAndroidJavaClass information(Kavrin::Android::DeviceInformationName);
    for (const char* method : {"hasSimCard", "hasSDCard"})
        information.CallStatic<bool>(method);
    for (const char* method : {"eglVersion", "androidVersionCode"})
        information.CallStatic<int>(method);
    information.CallStatic<std::string>("manufacturer");
    NAndroidJavaClass("android.os.Build").GetStatic<std::string>("SERIAL");

    const NAndroidJavaObject tags = instance(Kavrin::Android::UtmControllerName);
    EXPECT_EQ(tags.Call<std::string>("getParametersInfo", {activity}), "");
    tags.Call("cleanUtmParameters", {activity});

    const NAndroidJavaObject store = instance(Kavrin::Android::BillingControllerName);
    for (const char* method : {"setVerificationAddress", "setLocationCode"})
        store.Call(method, {activity, "text"});
    store.Call("setProductIds", {std::vector<std::string>{"gems_1"}});
    store.Call("startSetup", {activity});
    store.Call("setApplicationVersion", {1});
    store.Call("handleActivityFinish", {activity});
    store.Call("signalShutDown");

    instance(Kavrin::Android::PermissionRequesterName).Call("goToSettings", {activity});
    activity.Call<bool>("moveTaskToBack", {true});
    const auto battery = activity.Call<NAndroidJavaObject>("getSystemService", {"batterymanager"});
    battery.Call<int>("getIntProperty", {1});
    battery.Call<std::int64_t>("getLongProperty", {5});
    EXPECT_EQ(log.Count(LogLevel::Error) + log.Count(LogLevel::Exception), 0);
}

} // namespace
