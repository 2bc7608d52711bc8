/*
 * Checks the device layer against made-up device facts: device information, permissions, Java
 * calls, the store, platform names and the safe area. The fixture starts the engine, sets the
 * facts and then injects the device's side. Many answers arrive by callback or by message in a
 * later frame, so the tests look once before Step and once after it. Failures that are only
 * reported are gathered in one list by the fixture's handler.
 */
#include "EngineTest.h"

#include "engine/device/AndroidHelperLibrary.h"
#include "engine/device/DeviceInfo.h"
#include "engine/device/NAndroidJavaClass.h"
#include "engine/device/PermissionRequester.h"
#include "engine/device/PlatformTypeExtensions.h"
#include "engine/device/SafeArea.h"
#include "engine/device/StoreData.h"
#include "platform/device/DeviceFacts.h"

using namespace Kavrin::Util::EngineLib;
using testing::ElementsAre;

namespace {

// At namespace scope so that the handler, which has no captures, can reach it. Nothing in these
// tests empties it.
std::vector<std::string> fatalErrors;

// Takes the store's answers.
class StoreAgent final : public Component {
public:
    // Both methods store into one list, so the list also shows the order in which the answers
    // arrived.
    void PricesFound(std::string prices) { answers.push_back(prices); }
    void PurchaseFailed(std::string payload) { answers.push_back(payload); }

    std::vector<std::string> answers;

    REFLECTED(StoreAgent);
};

// Registers the methods under the names by which they are called. A renamed method needs its text
// changed here too, as the compiler does not compare the two.
DESCRIBE(StoreAgent) {
    type.Base<Component>()
        .Method<&StoreAgent::PricesFound>("PricesFound")
        .Method<&StoreAgent::PurchaseFailed>("PurchaseFailed");
}

class Device : public EngineTest {
protected:
    // The base class has already started the engine at this point. The facts have to be set before
    // Inject, after which DeviceInfo::Instance() answers from them.
    Device() {
        DeviceFacts::Set({.isTablet = true,
                          .manufacturer = "Acme",
                          .model = "Slate 8",
                          .system = "Linux 6.1",
                          .systemVersion = "6.1.0",
                          .locale = "pt_BR",
                          .memory = 4096,
                          .advertisingId = "ad-1",
                          .pushNotifications = PushNotifications::Enabled,
                          .activationPath = "pvp/",
                          .battery = Battery{0.5f, BatteryStatus::Charging}});
        DeviceInfo::Inject();
        // Added last, so the list holds only errors reported after the set-up.
        NLog::AddFatalErrorHandler([](const std::string& message, const std::string&, const std::string&,
                                      const Object*) { fatalErrors.push_back(message); });
    }
};

TEST_F(Device, FactsComeFromTheDevicesOwnSide) {
    const DeviceInfo& device = DeviceInfo::Instance();
    EXPECT_EQ(device.ManufacturerName(), "Acme");
    EXPECT_EQ(device.Model(), "Slate 8");
    EXPECT_EQ(device.OSVersion(), "6.1.0");
    // The number is taken from the first two parts of "6.1.0".
    EXPECT_FLOAT_EQ(device.OSVersionFloat(), 6.1f);
    EXPECT_EQ(device.DeviceLanguage(), "pt_BR");
    EXPECT_EQ(device.GetTotalMemory(), 4096);
    EXPECT_EQ(device.GetBatteryLevel(), 0.5f);
    EXPECT_EQ(device.GetBatteryStatus(), 1);
    EXPECT_EQ(device.GetPushNotificationsState(), DeviceInfo::PushNotificationsState::Enabled);
    EXPECT_EQ(StoreData::Instance().PlatformId, 6);
    EXPECT_THAT(fatalErrors, ElementsAre());

    // Built directly and not injected, it lacks the device's side: the language is a name instead
    // of "pt_BR", and the version is 0.
    const DeviceInfo withoutDevice;
    EXPECT_EQ(withoutDevice.DeviceLanguage(), "Portuguese");
    EXPECT_EQ(withoutDevice.OSVersionFloat(), 0);
}

TEST_F(Device, TheAdvertisingIdComesOnceInALaterFrame) {
    static int found = 0;
    DeviceInfo& device = DeviceInfo::Instance();
    DeviceInfo::DeviceIdFound() += [] { ++found; };
    device.FindDeviceIdAsync();
    // The request only starts the search. Until a frame has passed, asking for the id gives an
    // empty text and a line in the log.
    EXPECT_FALSE(device.IsDeviceIdReady());
    EXPECT_EQ(device.DeviceId(), "");
    EXPECT_TRUE(log.Contains("DeviceId requested, but it is not yet fetched"));
    Step();
    EXPECT_EQ(device.DeviceId(), "ad-1");
    // Imitates a second answer, written as class, method and value. It must change neither the id
    // nor the number of notifications.
    SceneObject::SendMessage(NEngineProxy::SceneObjectName(), "ExecuteByNativeCode", "DeviceInfo:DeviceIdFound$other");
    EXPECT_EQ(device.DeviceId(), "ad-1");
    EXPECT_EQ(found, 1);
}

TEST_F(Device, EachPermissionRequestIsAnsweredOnce) {
    static std::vector<bool> answers;
    const auto note = [](bool answer) { answers.push_back(answer); };
    PermissionRequester& requester = PermissionRequester::Instance();
    EXPECT_FALSE(requester.isPermissionGranted(PermissionRequester::AndroidPermission::READ_PHONE_STATE));
    requester.PermissionRequest(PermissionRequester::AndroidPermission::READ_PHONE_STATE, note);
    requester.ShouldShowContextRequest(PermissionRequester::AndroidPermission::READ_PHONE_STATE, note);
    // Neither request calls back from within the call itself; both answers come during the next
    // frames.
    EXPECT_THAT(answers, ElementsAre());
    Step(3);
    EXPECT_THAT(answers, ElementsAre(false, false));
    // Nobody is waiting here, so this response is dropped. The same text two lines on finds a
    // waiting request and adds the only true, at once and without a frame.
    requester.PermissionResponse("PERMISSION_GRANTED");
    requester.PermissionRequest(PermissionRequester::AndroidPermission::READ_PHONE_STATE, note);
    requester.PermissionResponse("PERMISSION_GRANTED");
    EXPECT_THAT(answers, ElementsAre(false, false, true));
    EXPECT_THAT(fatalErrors, ElementsAre());
}

TEST_F(Device, SafeCallsReportWhatFailsAndGoOn) {
    const NAndroidJavaClass intents("android.content.Intent");
    // The safe calls report a fatal error and return an empty value of the wanted type: false, an
    // empty text or an object without a handle.
    EXPECT_FALSE(intents.CallStaticSafe<bool>("isGone"));
    EXPECT_EQ(intents.GetStaticSafe<std::string>("GONE"), "");
    const NAndroidJavaObject intent("android.content.Intent", JavaArguments{});
    intent.CallSafe("vanish", {intent, 1});
    intent.SetSafe("gone", true);
    EXPECT_FALSE(intent.CallSafe<NAndroidJavaObject>("getParent").GetHandle());
    // Five failures, five messages, in the order of the calls. This shows that each call after a
    // failure was still carried out.
    EXPECT_THAT(fatalErrors,
                ElementsAre(testing::HasSubstr("Error while calling static method/property isGone of class "
                                                "android.content.Intent:"),
                            testing::HasSubstr("Error while getting value of static field GONE of class "),
                            testing::HasSubstr("Error while calling non-static method/property vanish of class "),
                            testing::HasSubstr("Error while setting value of non-static field gone of class "),
                            testing::HasSubstr("Error while calling non-static method/property getParent of class ")));
    // The plain call throws where the safe one reports, and so does naming a class that does not
    // exist.
    EXPECT_THROW(intent.Call("vanish"), KeyNotFoundException);
    EXPECT_THROW(NAndroidJavaClass("android.gone"), KeyNotFoundException);
}

TEST_F(Device, TheStoreAnswersEachPurchaseOnce) {
    // The store is never handed this object, so its answers have to find it by the name
    // "GoogleAgent". Changing the name here would leave the list empty.
    const auto agent = SceneObject::Create("GoogleAgent")->AddComponent<StoreAgent>();
    const auto activity = NAndroidJavaObject::GetEngineActivitySafe();
    const auto store =
        NAndroidJavaObject::GetSingletonInstanceSafe(Kavrin::Android::BillingControllerName, "getInstance");
    // The products are given before the set-up starts, and the purchases follow it.
    store.Call("setProductIds", {std::vector<std::string>{"gems_1"}});
    store.Call("startSetup", {activity});
    store.Call("purchase", {"gems_1", "42", 10, "1,99 €", "EUR", 1});
    // The extra JSON is merged into the answer: its dealId appears behind the productId in the
    // last expected text.
    store.Call("purchase", {"gems_1", "42", 10, "1,99 €", "EUR", 1, R"({"dealId":"7"})"});
    EXPECT_THAT(agent->answers, ElementsAre());
    // Three frames cover the set-up's answer and both purchases; a second answer to either
    // purchase within them would lengthen the list.
    Step(3);
    EXPECT_THAT(agent->answers,
                ElementsAre("{}", R"({"productId":"gems_1"})", R"({"productId":"gems_1","dealId":"7"})"));
}

TEST_F(Device, PlatformsWithoutACounterpartCountAsIPhones) {
    EXPECT_EQ(PlatformTypeExtensions::ToEnginePlatform(PlatformType::WebGL), RuntimePlatform::WebGLPlayer);
    EXPECT_EQ(PlatformTypeExtensions::ToPlatformType(RuntimePlatform::MacPlayer), PlatformType::DesktopMac);
    // A value without a counterpart is no failure: it is logged and treated as the iPhone, in both
    // directions.
    EXPECT_EQ(PlatformTypeExtensions::ToEnginePlatform(PlatformType(7)), RuntimePlatform::IPhonePlayer);
    EXPECT_TRUE(log.Contains("The platform 7 is not supported"));
    EXPECT_EQ(PlatformTypeExtensions::ToPlatformType(RuntimePlatform::WindowsEditor), PlatformType::iOS);
    EXPECT_TRUE(log.Contains("The platform WindowsEditor is not supported"));
}

TEST_F(Device, TheSafeAreaHoldsInsets) {
    static int changes = 0;
    SafeArea::AreaChanged() += [] { ++changes; };
    SafeArea::SetEditorDefaultRect(1, 2, 5, 4);
    // The four numbers act as edges and not as a size: the width is 5 - 1 = 4 and the height 2 - 4
    // = -2, with y taken from the last one. A negative height is kept.
    EXPECT_EQ(SafeArea::Area(), (Rect{1, 4, 4, -2}));
    EXPECT_EQ(changes, 1);
}

} // namespace
