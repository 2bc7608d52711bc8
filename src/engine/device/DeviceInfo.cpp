/*
 * Describes the device in two layers. The base class answers from DeviceFacts or with neutral
 * defaults; DeviceInfoAndroidImpl, which Inject registers for DeviceInfo, puts its questions about
 * model, system, language and notifications to a Java class. The advertising id comes later:
 * FindDeviceIdAsync asks for it, a native callback brings it, and DeviceIdFound then tells the
 * listeners.
 */
#include "engine/device/DeviceInfo.h"

#include "core/text/StringExtensions.h"
#include "engine/device/AndroidHelperLibrary.h"
#include "engine/device/NAndroidJavaClass.h"
#include "engine/frame/NativeCallbacks.h"
#include "platform/base/Log.h"
#include "platform/device/DeviceFacts.h"

namespace Kavrin::Util::EngineLib {

namespace {

constexpr const char* DeviceIdFoundCallbackId = "DeviceInfo:DeviceIdFound";

} // namespace

std::string DeviceInfo::ManufacturerName() const {
    return DeviceFacts::Get().model;
}

std::string DeviceInfo::Model() const {
    return DeviceFacts::Get().model;
}

std::string DeviceInfo::OSVersion() const {
    return DeviceFacts::Get().system;
}

float DeviceInfo::OSVersionFloat() const {
    float number = 0;
    // OSVersion is virtual, so on Android the text parsed here is the Java side's.
    return BaseLib::StringExtensions::TryParseFloat(OSVersion(), number) ? number : 0;
}

// Gives the name of a language derived from the locale, whereas the Android class returns the
// locale itself.
std::string DeviceInfo::DeviceLanguage() const {
    return ToInvariantText(SystemLanguageOf(DeviceFacts::Get().locale));
}

std::string DeviceInfo::DeviceId() const {
    return DeviceFacts::Get().deviceId;
}

BaseLib::NDelegate<>& DeviceInfo::DeviceIdFound() {
    // Made at the first use and never destroyed, so that it can be used during start-up and exit
    // alike.
    static auto& found = *new BaseLib::NDelegate<>;
    return found;
}

class DeviceInfo::DeviceInfoAndroidImpl final : public DeviceInfo {
public:
    // The arguments must fit the Java method's parameters in number and type, though its answer
    // doesn't depend on them.
    bool IsTablet() const override { return Ask<bool>("isTablet", 550, true); }
    std::string ManufacturerName() const override { return Ask<std::string>("getManufacturerName"); }
    std::string Model() const override { return Ask<std::string>("getModel"); }
    std::string OSVersion() const override { return Ask<std::string>("getOSVersion"); }
    std::string DeviceLanguage() const override { return Ask<std::string>("getPhoneLocale"); }

    bool IsDeviceIdReady() const override { return deviceIdReady; }
    void FindDeviceIdAsync() override {
        // Subscribing comes first, so that the answer can't be missed.
        NativeCallbacks::Subscribe(DeviceIdFoundCallbackId, Bind<&OnDeviceIdFound>());
        Ask<void>("obtainAdvertisingId");
    }
    // Before the id has arrived, this logs an error and returns an empty text.
    std::string DeviceId() const override {
        if (!deviceIdReady)
            EngineLog::Error("DeviceId requested, but it is not yet fetched");
        return fetchedDeviceId;
    }

    float GetTotalMemory() const override { return float(DeviceFacts::Get().memory); }
    float GetBatteryLevel() const override { return DeviceFacts::Get().CurrentBattery().level; }
    int GetBatteryStatus() const override { return int(DeviceFacts::Get().CurrentBattery().status); }

    void ShowSystemAlert(const std::string&, const std::string&, const std::string&) override {
        throw NotImplementedException("Phones of this kind show no alerts of their own");
    }
    PushNotificationsState GetPushNotificationsState() const override {
        return PushNotificationsState(Ask<int>("getPushNotificationsState"));
    }

private:
    // Puts the activity first, as the controller's methods expect it. The Java class is looked up
    // once for each combination of result and argument types, since every instantiation has its
    // own static.
    template <class T, class... Arguments>
    static T Ask(std::string_view method, Arguments... arguments) {
        static const auto& controller = *new NAndroidJavaClass(Android::PlatformVersionControllerName);
        return controller.CallStaticSafe<T>(method, {NAndroidJavaObject::GetEngineActivitySafe(), arguments...});
    }

    static void OnDeviceIdFound(std::string id) {
        // One answer ends the subscription. The flag and the id are set before the dispatch,
        // because a listener may ask for DeviceId right away.
        NativeCallbacks::Unsubscribe(DeviceIdFoundCallbackId, Bind<&OnDeviceIdFound>());
        deviceIdReady = true;
        fetchedDeviceId = std::move(id);
        DeviceIdFound().Dispatch();
    }

    // Static because the callback is a static function without an object.
    inline static bool deviceIdReady = false;
    inline static std::string fetchedDeviceId;
};

void DeviceInfo::Inject() {
    InjectionMapping::InjectionMapper::RegisterInstantiator<DeviceInfo>(
        [] { return Ptr<DeviceInfo>(MakePtr<DeviceInfoAndroidImpl>()); });
}

} // namespace Kavrin::Util::EngineLib
