#include "home/rating/RateThisAppController.h"

#include "analytics/tracking/TXAnalytics.h"
#include "engine/debug/Commands.h"
#include "home/rating/RateThisAppPopup.h"
#include "online/channel/SocketIOSession.h"
#include "platform/device/Browser.h"
#include "settings/application/LocationSettings.h"

DESCRIBE(RateThisAppController) { type MEMBER_COMMANDS(RateThisAppController, ShowTest); }

void RateThisAppModel::Initialize() {
    SocketIOSession::Instance().Subscribe(MessageEvents::RateThisAppBroadcast, Bind<&RateThisAppModel::OnBroadcastReceived>(this));
}

void RateThisAppModel::Clear() {
    SocketIOSession::Instance().Unsubscribe(MessageEvents::RateThisAppBroadcast, Bind<&RateThisAppModel::OnBroadcastReceived>(this));
}

void RateThisAppModel::OnBroadcastReceived(const std::string& json) {
    const Json body = Json::Parse(json);
    if (!body.IsObject())
        return;
    const bool shouldShow = body.As<RateThisAppBroadcast>().shouldShowConfirmationPopup;
    TXAnalytics::RateThisAppBroadcastReceived(shouldShow);
    BroadcastReceived.Dispatch(shouldShow);
}

void RateThisAppController::Initialize(const LoginResponse& response) {
    GameModel::Initialize(response);
    if (model)
        model->Clear();
    model = std::make_unique<RateThisAppModel>();
    model->Initialize();
    model->BroadcastReceived += Bind<&RateThisAppController::OpenPopup>(this);
    initialized = true;
}

void RateThisAppController::Clear() {
    GameModel::Clear();
    if (model)
        model->Clear();
    model = nullptr;
    initialized = false;
}

void RateThisAppController::OpenPopup(bool shouldShowConfirmationPopup) {
    if (initialized && shouldShowConfirmationPopup)
        RateThisAppPopup::Show(Bind<&RateThisAppController::HandleRateNowClicked>(this));
}

void RateThisAppController::HandleRateNowClicked() {
    SocketIOSession::Instance().SendMessage(MessageEvents::RateThisAppClicked, MessageEvents::EmptyRequest);
    OpenAddress(LocationSettings::Instance().RateThisAppUrl);
}
