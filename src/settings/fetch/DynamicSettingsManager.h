#pragma once

#include "engine/preferences/PreferenceVariables.h"
#include "engine/singletons/GenericSingleton.h"
#include "engine/timers/NTimer.h"
#include "platform/net/WebRequest.h"
#include "ui/bridge/NJSBridge.h"

#include <span>

// Asks the settings service for this installation's settings and makes the answer the live ones: the general settings
// before the login, those of the payments after it. The last answers are kept for times when the service is down.
class DynamicSettingsManager : public Kavrin::Util::Singleton::GenericSingleton<DynamicSettingsManager> {
public:
    enum class LocalizationEnvironmentType { Production = 0, Test = 1 };

    struct PromotionRule {
        int Id = 0;
        int TestGroup = 0;

        std::string ToString() const;
    };

    DynamicSettingsManager();
    virtual ~DynamicSettingsManager() = default;

    // Tells whether there are new settings, fresh or kept ones. The callback may be none.
    void FetchGeneralSettings(Callback<void(bool)> callback);
    void FetchPaymentSettings(std::int64_t loginId, std::int64_t registrationTimestamp,
                              std::span<const PromotionRule> activePromoRules, Callback<void()> callback);
    void FetchPaymentSettings(const WebHeaders& form, Callback<void()> callback);
    // Without what was kept. Tells whether there was an answer, whatever was in it.
    void GetAndLoadGeneralSettings(Callback<void(bool)> callback, bool writeToCache);

    // Make the settings in a text the live ones. False when they can't be read.
    bool LoadGeneralSettings(const std::string& text, bool writeToCache);
    bool LoadPaymentSettings(const std::string& text, bool writeToCache);

    // Gives up what is being fetched; nobody is called back.
    void Clear();

    virtual LocalizationEnvironmentType LocalizationEnvironment() const;
    std::string LocalizationEnvironmentParameterString() const;

protected:
    // Throw for a text that can't be read.
    virtual bool LoadGeneralSettingsImpl(const std::string& text);
    virtual bool LoadPaymentSettingsImpl(const std::string& text);
    virtual WebHeaders CreateMobileSettingsRequestParameters(int action) const;
    virtual WebHeaders CreatePaymentSettingsRequestParameters(std::int64_t loginId, std::int64_t registrationTimestamp,
                                                              std::span<const PromotionRule> activePromoRules) const;
    // The web page around the game may know better where the servers are.
    virtual void TransferToLocationSettings(const NJSBridge::ClientVarsSchema& clientVars) const;

private:
    using CachedText = Kavrin::Util::EngineLib::IPreferenceVariable<std::string>;
    using Loader = bool (DynamicSettingsManager::*)(const std::string& text);
    // The text is the answer's; there is none after a failure.
    using FetchFinished = Callback<void(const std::optional<std::string>& text)>;

    struct Attempt {
        Ptr<WebRequest> request;
        Ptr<Kavrin::Util::EngineLib::NTimer::ITimerInfo> timeout;
    };

    void StartFetching(const WebHeaders& form, int retriesLeft, const FetchFinished& callback);
    Routine Fetch(WebHeaders form, int retriesLeft, FetchFinished callback);
    void HandleFailedAttempt(const WebHeaders& form, int retriesLeft, const FetchFinished& callback);

    bool ApplyGeneralAnswer(const std::optional<std::string>& text);
    void ApplyPaymentAnswer(const std::optional<std::string>& text);
    bool LoadSettings(const std::string& text, Loader load, CachedText* cache);

    CachedText& cachedGeneralSettings;
    CachedText& cachedPaymentSettings;
    std::vector<Attempt> activeAttempts;
};

// Reads the game's own settings.
class DynamicSettingsManagerZU final : public DynamicSettingsManager {
protected:
    bool LoadGeneralSettingsImpl(const std::string& text) override;
    bool LoadPaymentSettingsImpl(const std::string& text) override;
};
