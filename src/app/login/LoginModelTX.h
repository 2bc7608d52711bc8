#pragma once

#include "engine/singletons/BaseModel.h"
#include "records/LoginRecords.h"

#include <memory>
#include <string>

class UtmParams;

// Logs the player in to the game server, fills the game models from the answer, and asks whether a match still runs.
class LoginModelTX final : public Kavrin::BaseMVC::BaseModel<LoginModelTX> {
public:
    // Gets whether a match is active, and whether the player knows how to shoot.
    using Completion = Callback<void(bool isMatchActive, bool isTutorialFinished)>;

    LoginModelTX();
    ~LoginModelTX() override;

    // Starts to connect.
    void Initialize();
    void Login(Completion completion);
    bool IsLoggedIn() const;

    void Clear() override;
    // Starts over from the root scene.
    void Relogin();

    static TimeZoneInfo GetTimeZone();
    static void StartFetchingPaymentSettings(std::int64_t userId);
    void GetActiveMatch(Completion completion, bool isTutorialFinished);

private:
    void StartOver();
    void LoginWhenConnected(const std::string&);
    void ProceedWithLogin();
    void OnLoginToSocialNetworkDone(EventArgs& args);
    void SendLoginRequest(std::optional<std::int64_t> userId, std::optional<Kavrin::Torvane::SnIdentity> identity);
    void OnLoginResponse(const LoginResponse& response);
    void LeadOutUnless(bool isFine);
    void OnLoginSucceeded(const LoginResponse& response);

    Completion onLoginDone;
    std::unique_ptr<UtmParams> utmParams;
};
