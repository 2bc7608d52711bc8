#include "online/models/UserStateModel.h"

#include "core/logger/NLog.h"
#include "engine/timers/Ticker.h"
#include "net/session/Handlers.h"

#include <typeinfo>

using namespace Kavrin::Communication;
using Kavrin::Util::EngineLib::Ticker;

static void ReportFailure(const char* what, const IGameModel& model) {
    NLog::CurrentFatalError(std::string("Exception during ") + what + " for model: " + ReadableName(typeid(model)));
}

void UserStateModel::Initialize(const LoginResponse& response) {
    isLoggedIn = true;
    Ticker::Instance().Subscribe(Ticker::TickEvent, Bind<&UserStateModel::OnTick>(this));
    for (IGameModel* model : allModels) {
        try {
            model->Subscribe();
            model->Initialize(response);
        } catch (...) {
            ReportFailure("Model initialization", *model);
        }
    }
}

void UserStateModel::OnTick() {
    if (!isLoggedIn)
        return;
    for (IGameModel* model : allModels)
        model->OnTick();
}

void UserStateModel::Clear() {
    isLoggedIn = false;
    Ticker::Instance().Unsubscribe(Ticker::TickEvent, Bind<&UserStateModel::OnTick>(this));
    for (IGameModel* model : allModels) {
        try {
            model->Unsubscribe();
            model->Clear();
        } catch (...) { // the way back to the next login leads through here
            ReportFailure("Clearing", *model);
        }
    }
    BaseModel::Clear();
}

void UserStateModel::SavePrototypeState() {
    SavePrototypeStateRequest request{.prototypeState = PrototypeState()};
    for (IGameModel* model : allModels) {
        try {
            model->OnSavePrototypeState(*request.prototypeState);
        } catch (...) {
            ReportFailure("Saving prototype state", *model);
        }
    }
    Handlers::Instance().SavePrototypeState.Send(request);
}
