/*
 * Plays the Java side of the game's calls to the device: each class is described with the Java
 * names of its methods, by which callers reach them. Plain facts are returned at once from
 * DeviceFacts, while results that take time go as text messages to scene objects. Classes with
 * instance methods hand out one shared object through getInstance. Only BillingController does
 * lasting work, in routines that talk to a store over the web and use its fields between frames.
 */
#include "engine/device/AndroidHelperLibrary.h"

#include "engine/device/PermissionRequester.h"
#include "engine/frame/MainThreadInvoker.h"
#include "engine/frame/NEngineProxy.h"
#include "platform/base/Clock.h"
#include "platform/base/Format.h"
#include "platform/base/Json.h"
#include "platform/device/DeviceAnswers.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/Java.h"
#include "platform/net/WebRequest.h"

#include <random>

// Each class answers as a device would that has none of the services behind it.
namespace Kavrin::Android {

namespace {

using Activity = Ptr<JavaObject>;

// Answers go to a method of a scene object, both by name.
void Answer(std::string sceneObject, std::string method, std::string text) {
    // The lambda copies the three texts, since it runs after this function has returned.
    AnswerInNextFrame([=] { SceneObject::SendMessage(sceneObject, method, text); });
}

// One object for each class, made at the first call and never destroyed. The routines of
// BillingController depend on that, as they go on using its fields long after the call that
// started them.
template <class T>
Ptr<JavaObject> GetInstance() {
    static const auto& instance = *new Ptr<JavaObject>(MakePtr<T>());
    return instance;
}

} // namespace

class PlatformVersionController final : public JavaObject {
public:
    // What counts as a tablet is the device's matter, whatever width is asked for.
    static bool IsTablet(Activity, std::int32_t, bool) { return DeviceFacts::Get().isTablet; }
    static std::string GetManufacturerName(Activity) { return DeviceFacts::Get().manufacturer; }
    static std::string GetModel(Activity) { return DeviceFacts::Get().model; }
    static std::string GetOSVersion(Activity) { return DeviceFacts::Get().systemVersion; }
    static std::string GetPhoneLocale(Activity) { return DeviceFacts::Get().locale; }
    static std::int32_t GetPushNotificationsState(Activity) {
        // DeviceInfo casts this number back to its own PushNotificationsState, so the values on
        // both sides have to agree.
        return std::int32_t(DeviceFacts::Get().pushNotifications);
    }
    static void ObtainAdvertisingId(Activity) {
        // The text before the dollar sign is the callback id to which DeviceInfo subscribes, and
        // what follows is the advertising id. If either side changes the first part alone, the
        // answer no longer finds its subscriber.
        Answer(Util::EngineLib::NEngineProxy::SceneObjectName(), "ExecuteByNativeCode",
               "DeviceInfo:DeviceIdFound$" + DeviceFacts::Get().advertisingId);
    }

    REFLECTED(PlatformVersionController);
};

// The texts are what callers pass, as DeviceInfo does with "isTablet". A C++ method may be renamed
// freely, but a changed text breaks its callers.
DESCRIBE(PlatformVersionController) {
    type.Base<JavaObject>()
        .Method<&PlatformVersionController::IsTablet>("isTablet")
        .Method<&PlatformVersionController::GetManufacturerName>("getManufacturerName")
        .Method<&PlatformVersionController::GetModel>("getModel")
        .Method<&PlatformVersionController::GetOSVersion>("getOSVersion")
        .Method<&PlatformVersionController::GetPhoneLocale>("getPhoneLocale")
        .Method<&PlatformVersionController::GetPushNotificationsState>("getPushNotificationsState")
        .Method<&PlatformVersionController::ObtainAdvertisingId>("obtainAdvertisingId");
}

class DeviceInformation final : public JavaObject {
public:
    static bool HasSimCard() { return false; }
    static std::string Manufacturer() { return DeviceFacts::Get().manufacturer; }
    static bool HasSDCard() { return false; }
    static std::int32_t EglVersion() { return 3; }
    static std::int32_t AndroidVersionCode() { return DeviceFacts::Get().androidVersionCode; }

    REFLECTED(DeviceInformation);
};

DESCRIBE(DeviceInformation) {
    type.Base<JavaObject>()
        .Method<&DeviceInformation::HasSimCard>("hasSimCard")
        .Method<&DeviceInformation::Manufacturer>("manufacturer")
        .Method<&DeviceInformation::HasSDCard>("hasSDCard")
        .Method<&DeviceInformation::EglVersion>("eglVersion")
        .Method<&DeviceInformation::AndroidVersionCode>("androidVersionCode");
}

// Holds no permission: a check says no at once, while a request is refused by a message that comes
// later. Callers therefore have to wait for the message and can't rely on the call's return.
class PermissionRequester final : public JavaObject {
public:
    bool IsPermissionGranted(Activity, std::int32_t) { return false; }
    void GrantPermission(Activity, std::int32_t) { AnswerRequester("PermissionResponse", "PERMISSION_DENIED"); }
    void PermissionAskedBefore(Activity, std::int32_t) { AnswerRequester("ShouldShowContextResponse", "false"); }
    void GoToSettings(Activity) {}

private:
    static void AnswerRequester(const char* method, const char* text) {
        // The qualified name means the engine's class, whose scene object takes the answers; the
        // bare name would mean the class here.
        Answer(Util::EngineLib::PermissionRequester::SceneObjectName(), method, text);
    }

    REFLECTED(PermissionRequester);
};

DESCRIBE(PermissionRequester) {
    type.Base<JavaObject>()
        .Method<&GetInstance<PermissionRequester>>("getInstance")
        .Method<&PermissionRequester::IsPermissionGranted>("isPermissionGranted")
        .Method<&PermissionRequester::GrantPermission>("grantPermission")
        .Method<&PermissionRequester::PermissionAskedBefore>("permissionAskedBefore")
        .Method<&PermissionRequester::GoToSettings>("goToSettings");
}

class DeepLinkController final : public JavaObject {
public:
    std::string GetActivationPath() { return DeviceFacts::Get().activationPath; }

    REFLECTED(DeepLinkController);
};

DESCRIBE(DeepLinkController) {
    type.Base<JavaObject>()
        .Method<&GetInstance<DeepLinkController>>("getInstance")
        .Method<&DeepLinkController::GetActivationPath>("getActivationPath");
}

// Nobody was brought here by a campaign.
class UtmController final : public JavaObject {
public:
    std::string GetParametersInfo(Activity) { return {}; }
    void CleanUtmParameters(Activity) {}

    REFLECTED(UtmController);
};

DESCRIBE(UtmController) {
    type.Base<JavaObject>()
        .Method<&GetInstance<UtmController>>("getInstance")
        .Method<&UtmController::GetParametersInfo>("getParametersInfo")
        .Method<&UtmController::CleanUtmParameters>("cleanUtmParameters");
}

// Takes notifications and drops them, so there is nothing to cancel either.
class LocalNotificationsController final : public JavaObject {
public:
    void ScheduleNotification(std::string, std::string, std::string, std::string, std::string, std::string,
                              std::int32_t, std::int32_t, bool, bool) {}
    void CancelAllNotifications() {}

    REFLECTED(LocalNotificationsController);
};

DESCRIBE(LocalNotificationsController) {
    type.Base<JavaObject>()
        .Method<&GetInstance<LocalNotificationsController>>("getInstance")
        .Method<&LocalNotificationsController::ScheduleNotification>("scheduleNotification")
        .Method<&LocalNotificationsController::CancelAllNotifications>("cancelAllNotifications");
}

// Asks the store behind the verification address for prices and to bill, and sends each order until it is answered: the store
// books an order once, however often it comes. Without an address no price is found, and every purchase fails.
class BillingController final : public JavaObject {
public:
    // FindPrices counts its tries with this and pauses a second after each failure; Bill takes the
    // same number as its time limit in seconds.
    static constexpr int Attempts = 30; // one a second

    // Has to come before StartSetup and before a purchase, since both check the address at the
    // moment they are called.
    void SetVerificationAddress(Activity, std::string address) { store = std::move(address); }
    void SetLocationCode(Activity, std::string) {}
    void SetProductIds(std::vector<std::string> products) { productIds = std::move(products); }
    void StartSetup(Activity) {
        // An empty price list is still reported, so that the scene object gets an answer in this
        // case, too.
        if (store.empty())
            return Answer("GoogleAgent", "PricesFound", "{}");
        // Raising the number retires an older routine: after a second call the first one still
        // holds 1 while setups is 2, so it stops without reporting.
        Util::EngineLib::MainThreadInvoker::StartRoutine(FindPrices(++setups));
    }
    void SetApplicationVersion(std::int32_t) {}
    // The form without parameters; an empty JSON object stands in for them.
    void Purchase(std::string productId, std::string userId, std::int32_t amount, std::string price,
                  std::string currency, std::int32_t platformId) {
        PurchaseWith(productId, userId, amount, price, currency, platformId, "{}");
    }
    // Only the product, the user and the parameters go into the order. The payload is what the
    // game gets back with the outcome: the product and, if the parameters have one, the dealId, by
    // which it can match the answer to its request.
    void PurchaseWith(std::string productId, std::string userId, std::int32_t, std::string, std::string, std::int32_t,
                      std::string parameters) {
        const Json extra = Json::Parse(parameters);
        Json payload = Json::Object().Set("productId", productId);
        if (extra.Contains("dealId"))
            payload.Set("dealId", extra["dealId"]);
        if (store.empty())
            return Answer("GoogleAgent", "PurchaseFailed", payload.Write());
        // The order number is made here, once, and not in Bill's loop. Thus each repetition
        // carries the same number, and the store can tell it from a second purchase.
        const Json order = Json::Object()
                               .Set("order", NewOrderNumber())
                               .Set("productId", productId)
                               .Set("userId", userId)
                               .Set("parameters", extra);
        Util::EngineLib::MainThreadInvoker::StartRoutine(Bill(order.Write(), payload.Write()));
    }
    void SignalShutDown() {}
    void HandleActivityFinish(Activity) {}

private:
    // Beyond guessing, and never the same again.
    static std::string NewOrderNumber() {
        std::random_device random;
        std::string number;
        // Four numbers of 32 bits give 32 hexadecimal digits. Padding keeps the length fixed: 255
        // becomes 000000FF.
        for (int i = 0; i < 4; ++i)
            number += FormatInvariant("{0:X8}", std::uint32_t(random()));
        return number;
    }

    Ptr<WebRequest> Ask(const char* what, const std::string& body) const {
        // The path is appended to the address as it stands, and brings its own leading slash.
        return WebRequest::Post(store + what, body, {{"Content-Type", "application/json"}});
    }

    // When the store is silent, what is known so far has to do until it answers.
    Routine FindPrices(int setup) {
        // Written once for all tries: products that are set later are asked for only after another
        // StartSetup.
        const std::string products = Json::List({productIds.begin(), productIds.end()}).Write();
        for (int attempt = 0; attempt < Attempts && setup == setups; ++attempt) {
            const Ptr<WebRequest> request = Ask("/prices", products);
            co_yield request;
            if (setup != setups) // a newer one asks for more
                co_return;
            if (request->Error().empty()) {
                // Kept for later setups, too: if their first try fails, they report these prices
                // instead of an empty list.
                knownPrices = request->Text();
                SceneObject::SendMessage("GoogleAgent", "PricesFound", knownPrices);
                co_return;
            }
            // Only the first failure reports, so a setup sends at most two messages: what was
            // known, then the store's answer. If all tries fail, nothing follows the first.
            if (attempt == 0)
                SceneObject::SendMessage("GoogleAgent", "PricesFound", knownPrices);
            co_yield WaitForRealSeconds(1);
        }
    }

    Routine Bill(std::string order, std::string payload) {
        const char* outcome = "PurchaseFailed";
        // Time is the limit here, not the number of tries. A silent store costs 5 seconds of
        // waiting and 1 of pause, so it is asked about 5 times in 30 seconds. A try that begins
        // just before the end is still carried through.
        for (const double end = Clock::SinceStart() + Attempts; Clock::SinceStart() < end;) {
            const Ptr<WebRequest> request = Ask("/buy", order);
            const double start = Clock::SinceStart();
            // Looking at the request again and again, instead of yielding it as FindPrices does,
            // makes it possible to give up after 5 seconds.
            while (!request->IsDone() && Clock::SinceStart() < start + 5) // seconds
                co_yield nullptr;
            // Any answer with status 200 is final: "paid" is a success, "invalid" a failed
            // validation, and another text leaves the outcome at PurchaseFailed. Every other
            // status leads to a new try.
            if (request->IsDone() && request->StatusCode() == 200) {
                const std::string answer = request->Text();
                outcome = answer == "paid" ? "PurchaseSuccessful" : answer == "invalid" ? "PurchaseValidationFailed" : outcome;
                break;
            }
            // A request that is still under way is given up before the same order goes out again.
            request->Cancel();
            co_yield WaitForRealSeconds(1);
        }
        SceneObject::SendMessage("GoogleAgent", outcome, payload);
    }

    std::string store; // its address
    std::vector<std::string> productIds;
    std::string knownPrices = "{}";
    // Number of the latest setup; a routine with a lower one no longer reports prices.
    int setups = 0;

    REFLECTED(BillingController);
};

// Both forms of purchasing share one Java name, as overloads do there; they differ in their number
// of arguments, six and seven.
DESCRIBE(BillingController) {
    type.Base<JavaObject>()
        .Method<&GetInstance<BillingController>>("getInstance")
        .Method<&BillingController::SetVerificationAddress>("setVerificationAddress")
        .Method<&BillingController::SetLocationCode>("setLocationCode")
        .Method<&BillingController::SetProductIds>("setProductIds")
        .Method<&BillingController::StartSetup>("startSetup")
        .Method<&BillingController::SetApplicationVersion>("setApplicationVersion")
        .Method<&BillingController::Purchase>("purchase")
        .Method<&BillingController::PurchaseWith>("purchase")
        .Method<&BillingController::SignalShutDown>("signalShutDown")
        .Method<&BillingController::HandleActivityFinish>("handleActivityFinish");
}

} // namespace Kavrin::Android
