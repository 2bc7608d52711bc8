#include "settings/fetch/DynamicSettingsManager.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "core/logger/NLog.h"
#include "engine/device/AndroidHelperLibrary.h"
#include "engine/device/GraphicsInfo.h"
#include "engine/device/NAndroidJavaClass.h"
#include "engine/device/StoreData.h"
#include "engine/frame/MainThreadInvoker.h"
#include "platform/base/Format.h"
#include "platform/base/Json.h"
#include "platform/base/Text.h"
#include "platform/device/DeviceFacts.h"
#include "settings/application/AppSettings.h"
#include "settings/application/LocationSettings.h"
#include "settings/application/VersionSettings.h"
#include "settings/fetch/SettingsSchema.h"
#include "settings/localization/LanguageUtil.h"

using namespace Kavrin::Util::EngineLib;
using Kavrin::Util::Localization::LanguageUtil;

namespace {

constexpr const char* ActionKey = "action";
constexpr int ActionGetSettings = 1;
constexpr int ActionGetPaymentSettings = 2;

constexpr double WwwRequestTimeout = 10;
constexpr int NumberOfGeneralSettingsRetries = 1;
constexpr int NumberOfPaymentSettingsRetries = 1;

const NLogger& Logger() {
    static const NLogger& logger = *new NLogger("DynamicSettingsManager");
    return logger;
}

// A form whose empty facts can be left out.
class Form {
public:
    template <class T>
    void Add(const char* name, const T& value) {
        fields.emplace_back(name, ToInvariantText(value));
    }
    void AddUnlessEmpty(const char* name, const std::string& value) {
        if (!value.empty())
            Add(name, value);
    }

    WebHeaders fields;
};

// False for the document "null".
template <class Schema>
bool Read(const std::string& text) {
    const Json document = Json::Parse(text);
    if (document.IsNull())
        return false;
    document.As<Schema>();
    return true;
}

} // namespace

std::string DynamicSettingsManager::PromotionRule::ToString() const {
    return "{\"id\":" + std::to_string(Id) + ",\"testGroup\":" + std::to_string(TestGroup) + "}";
}

DynamicSettingsManager::DynamicSettingsManager()
    : cachedGeneralSettings(PreferenceVariables::GetString("Cached General Dynamic Settings")),
      cachedPaymentSettings(PreferenceVariables::GetString("Cached Payment Dynamic Settings")) {}

void DynamicSettingsManager::FetchGeneralSettings(Callback<void(bool)> callback) {
    const auto finish = [this, callback](const std::optional<std::string>& text) {
        const bool success = ApplyGeneralAnswer(text);
        if (callback)
            callback(success);
    };
    StartFetching(CreateMobileSettingsRequestParameters(ActionGetSettings), NumberOfGeneralSettingsRetries,
                  Bind(this, finish));
}

// A fresh answer that can't be read doesn't fall back to the kept one.
bool DynamicSettingsManager::ApplyGeneralAnswer(const std::optional<std::string>& text) {
    bool success = false;
    if (text) {
        AnalyticsUtilTracker::LoginFlowDynamicSettingsDownloaded();
        success = LoadGeneralSettings(*text, true);
    } else if (AppSettings::Instance().ShouldCacheDynamicSettings && cachedGeneralSettings.HasValue()) {
        AnalyticsUtilTracker::LoginFlowDynamicSettingsFailedButReadFromCache();
        success = LoadGeneralSettings(cachedGeneralSettings.Value(), false);
    }
    if (!success) {
        AnalyticsUtilTracker::LoginFlowDynamicSettingsFailed();
        EngineLog::Error("Dynamic settings not fetched or parse failed.");
    }
    return success;
}

void DynamicSettingsManager::FetchPaymentSettings(std::int64_t loginId, std::int64_t registrationTimestamp,
                                                  std::span<const PromotionRule> activePromoRules,
                                                  Callback<void()> callback) {
    FetchPaymentSettings(CreatePaymentSettingsRequestParameters(loginId, registrationTimestamp, activePromoRules),
                         std::move(callback));
}

void DynamicSettingsManager::FetchPaymentSettings(const WebHeaders& form, Callback<void()> callback) {
    const auto finish = [this, callback](const std::optional<std::string>& text) {
        ApplyPaymentAnswer(text);
        if (callback)
            callback();
    };
    StartFetching(form, NumberOfPaymentSettingsRetries, Bind(this, finish));
}

void DynamicSettingsManager::ApplyPaymentAnswer(const std::optional<std::string>& text) {
    if (text) {
        AnalyticsUtilTracker::LoginFlowDynamicPaymentSettingsDownloaded();
        if (LoadPaymentSettings(*text, true))
            return;
    }
    if (cachedPaymentSettings.HasValue()) {
        AnalyticsUtilTracker::LoginFlowDynamicPaymentSettingsFailedButReadFromCache();
        LoadPaymentSettings(cachedPaymentSettings.Value(), false);
    } else {
        AnalyticsUtilTracker::LoginFlowDynamicPaymentSettingsFailed();
    }
}

void DynamicSettingsManager::GetAndLoadGeneralSettings(Callback<void(bool)> callback, bool writeToCache) {
    if (!callback)
        return;
    const auto finish = [this, callback, writeToCache](const std::optional<std::string>& text) {
        if (text) {
            AnalyticsUtilTracker::LoginFlowDynamicSettingsDownloaded();
        } else {
            AnalyticsUtilTracker::LoginFlowDynamicPaymentSettingsFailed();
            AnalyticsUtilTracker::LoginFlowDynamicSettingsFailed();
        }
        try {
            if (text && LoadGeneralSettingsImpl(*text) && writeToCache)
                cachedGeneralSettings.SetValue(*text);
        } catch (const std::exception&) {
            // Whoever asked only wants to know whether there was an answer.
        }
        callback(text.has_value());
    };
    StartFetching(CreateMobileSettingsRequestParameters(ActionGetSettings), NumberOfGeneralSettingsRetries,
                  Bind(this, finish));
}

void DynamicSettingsManager::StartFetching(const WebHeaders& form, int retriesLeft, const FetchFinished& callback) {
    MainThreadInvoker::StartRoutine(Fetch(form, retriesLeft, callback));
}

Routine DynamicSettingsManager::Fetch(WebHeaders form, int retriesLeft, FetchFinished callback) {
    const Ptr<WebRequest> request = WebRequest::PostForm(LocationSettings::Instance().SettingsUrl, form);
    const auto removeAttempt = [this, request] {
        std::erase_if(activeAttempts, [&request](const Attempt& attempt) { return attempt.request == request; });
    };
    const auto giveUp = [this, request, removeAttempt, form, retriesLeft, callback] {
        if (request->IsDone())
            return; // in this very frame: the routine goes on after the timers
        removeAttempt();
        request->Cancel();
        HandleFailedAttempt(form, retriesLeft, callback);
    };
    const Ptr<NTimer::ITimerInfo> timeout = NTimer::Start(WwwRequestTimeout, Bind(this, giveUp));
    activeAttempts.push_back({request, timeout});
    co_yield request;

    timeout->Terminate(false);
    removeAttempt();
    if (request->Error().empty())
        callback(request->Text());
    else
        HandleFailedAttempt(form, retriesLeft, callback);
}

void DynamicSettingsManager::HandleFailedAttempt(const WebHeaders& form, int retriesLeft, const FetchFinished& callback) {
    if (retriesLeft < 1)
        callback(std::nullopt);
    else
        StartFetching(form, retriesLeft - 1, callback);
}

bool DynamicSettingsManager::LoadGeneralSettings(const std::string& text, bool writeToCache) {
    return LoadSettings(text, &DynamicSettingsManager::LoadGeneralSettingsImpl,
                        writeToCache ? &cachedGeneralSettings : nullptr);
}

bool DynamicSettingsManager::LoadPaymentSettings(const std::string& text, bool writeToCache) {
    return LoadSettings(text, &DynamicSettingsManager::LoadPaymentSettingsImpl,
                        writeToCache ? &cachedPaymentSettings : nullptr);
}

bool DynamicSettingsManager::LoadSettings(const std::string& text, Loader load, CachedText* cache) {
    if (text.empty()) {
        Logger().FatalError("Dynamic settings JSON file is empty!");
        return false;
    }
    try {
        if (!(this->*load)(text))
            return false;
    } catch (const std::exception& exception) {
        Logger().FatalError("Error occurred while initializing dynamic settings!", exception);
        return false;
    }
    TransferToLocationSettings(NJSBridge::Instance().ClientVars());
    if (cache)
        cache->SetValue(text);
    return true;
}

void DynamicSettingsManager::Clear() {
    for (const Attempt& attempt : std::exchange(activeAttempts, {})) {
        attempt.timeout->Terminate(false);
        attempt.request->Cancel();
    }
}

DynamicSettingsManager::LocalizationEnvironmentType DynamicSettingsManager::LocalizationEnvironment() const {
    return LocalizationEnvironmentType::Production;
}

std::string DynamicSettingsManager::LocalizationEnvironmentParameterString() const {
    switch (LocalizationEnvironment()) {
    case LocalizationEnvironmentType::Production: return "prod";
    case LocalizationEnvironmentType::Test: return "test";
    }
    return {};
}

bool DynamicSettingsManager::LoadGeneralSettingsImpl(const std::string&) {
    throw NotImplementedException("The game brings the settings that it can read");
}

bool DynamicSettingsManager::LoadPaymentSettingsImpl(const std::string&) {
    throw NotImplementedException("The game brings the settings that it can read");
}

WebHeaders DynamicSettingsManager::CreateMobileSettingsRequestParameters(int action) const {
    const DeviceFacts& device = DeviceFacts::Get();
    const NAndroidJavaClass information(Kavrin::Android::DeviceInformationName);
    Form form;
    form.Add(ActionKey, action);
    form.Add("platformId", StoreData::Instance().PlatformId);
    form.Add("version", VersionSettings::Instance().ApplicationVersion());
    form.AddUnlessEmpty("os", device.system);
    form.AddUnlessEmpty("model", device.model);
    form.Add("phoneLocale", SystemLanguageOf(device.locale));
    form.AddUnlessEmpty("store", StoreData::Instance().Name);
    form.Add("width", Screen::Width());
    form.Add("height", Screen::Height());
    form.Add("dpi", ToText(device.screenDpi)); // as the player's language writes numbers
    form.AddUnlessEmpty("uniqueId", device.deviceId);
    form.Add("selectedLocale", LanguageUtil::GetCachedLanguageCode());
    form.Add("localizationEnvironment", LocalizationEnvironmentParameterString());
    form.Add("sim", information.CallStaticSafe<bool>("hasSimCard"));
    form.AddUnlessEmpty("manufacturer", information.CallStaticSafe<std::string>("manufacturer"));
    form.Add("sdCard", information.CallStaticSafe<bool>("hasSDCard"));
    form.Add("eglVersion", information.CallStaticSafe<int>("eglVersion"));
    form.Add("osSdk", information.CallStaticSafe<int>("androidVersionCode"));
    form.Add("wifi", device.CurrentNetwork() == NetworkKind::LocalArea);
    form.Add("deviceModel", device.model);
    form.Add("ram", device.memory);
    form.Add("gpu", GraphicsInfo::Name());
    form.Add("graphicsApi", GraphicsInfo::ApiName);
    form.Add("graphicsMemory", GraphicsInfo::Memory);
    form.Add("shaderLevel", GraphicsInfo::ShaderLevel);
    form.Add("cpuCount", device.processorCount);
    form.Add("cpuFrequency", device.processorFrequency);
    if (const std::optional<std::string>& build = VersionSettings::BuildUniqueId())
        form.Add("BuildUniqueID", *build);
    return form.fields;
}

WebHeaders DynamicSettingsManager::CreatePaymentSettingsRequestParameters(
    std::int64_t loginId, std::int64_t registrationTimestamp, std::span<const PromotionRule> activePromoRules) const {
    std::string promotions;
    for (const PromotionRule& rule : activePromoRules)
        promotions += (promotions.empty() ? "" : ",") + rule.ToString();
    WebHeaders form = CreateMobileSettingsRequestParameters(ActionGetPaymentSettings);
    form.emplace_back("userId", std::to_string(loginId));
    form.emplace_back("registrationDate", std::to_string(registrationTimestamp));
    form.emplace_back("promotions", "[" + promotions + "]");
    return form;
}

void DynamicSettingsManager::TransferToLocationSettings(const NJSBridge::ClientVarsSchema& clientVars) const {
    LocationSettings& location = LocationSettings::Instance();
    if (!IsWhiteSpace(clientVars.weaverUrl))
        location.WeaverAddress = clientVars.weaverUrl;
    if (clientVars.weaverPort != 0)
        location.WeaverPort = clientVars.weaverPort;
    if (!IsWhiteSpace(clientVars.dererozaUrl))
        location.ServerAddress = clientVars.dererozaUrl;
    if (clientVars.dererozaPort != 0)
        location.ServerPort = clientVars.dererozaPort;
}

bool DynamicSettingsManagerZU::LoadGeneralSettingsImpl(const std::string& text) {
    return Read<SettingsSchemaZU>(text);
}

bool DynamicSettingsManagerZU::LoadPaymentSettingsImpl(const std::string& text) {
    return Read<PaymentsSettingsSchema>(text);
}
