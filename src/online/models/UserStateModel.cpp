#include "online/models/UserStateModel.h"

#include "core/logger/NLog.h"
#include "engine/timers/Ticker.h"
#include "events/EventsModel.h"
#include "events/freekick/FreeKickEventModel.h"
#include "events/saga/SagaEventModel.h"
#include "events/tutorial/TutorialMatchModel.h"
#include "gameworld/TutorialsModel.h"
#include "gameworld/wallet/WalletModel.h"
#include "home/rating/RateThisAppController.h"
#include "home/settings/LanguageModel.h"
#include "home/support/HelpshiftModel.h"
#include "login/user/LeaderboardsModel.h"
#include "login/user/UserModelTX.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "net/session/Handlers.h"
#include "online/login/LoginModelTX.h"
#include "online/models/ArenasModel.h"
#include "online/models/ResourcesModel.h"
#include "online/models/SettingsModel.h"
#include "pvp/friends/AsyncChallengeMatchModel.h"
#include "pvp/friends/ChallengeModel.h"
#include "pvp/friends/FriendsModel.h"
#include "pvp/match/PvPMatchModel.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/SquadModel.h"
#include "store/offers/PromotionModel.h"
#include "store/rewards/CashbackModel.h"
#include "store/rewards/RewardsModel.h"
#include "store/shop/ShopModel.h"
#include "store/videos/VideoAdsService.h"

#include <typeinfo>

using namespace Kavrin::Communication;
using Kavrin::Util::EngineLib::Ticker;

UserStateModel::UserStateModel()
    : allModels{
          &UserModelTX::Instance(),
          &WalletModel::Instance(),
          &TutorialsModel::Instance(),
          &HelpshiftModel::Instance(),
          &LanguageModel::Instance(),
          &PvPMatchModel::Instance(),
          &LeaderboardsModel::Instance(),
          &SettingsModel::Instance(),
          &ResourcesModel::Instance(),
          &RewardsModel::Instance(),
          &SquadModel::Instance(),
          &ShopModel::Instance(),
          &ArenasModel::Instance(),
          &TutorialMatchModel::Instance(),
          &BallsModel::Instance(),
          &SingleplayerMatchModel::Instance(),
          &TutorialModel::Instance(),
          &PromotionModel::Instance(),
          &VideoAdsService::Instance(),
          &CashbackModel::Instance(),
          &FriendsModel::Instance(),
          &RateThisAppController::Instance(),
          &ChallengeModel::Instance(),
          &EventsModel::Instance(),
          &FreeKickEventModel::Instance(),
          &SagaEventModel::Instance(),
          &ChallengeMatchModel::Instance(),
          &AsyncChallengeMatchModel::Instance(),
      } {}

static void ReportFailure(const char* what, const IGameModel& model) {
    NLog::CurrentFatalError(std::string("Exception during ") + what + " for model: " + ReadableName(typeid(model)));
}

void UserStateModel::Initialize(const LoginResponse& response) {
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
    if (!LoginModelTX::Instance().IsLoggedIn())
        return;
    for (IGameModel* model : allModels)
        model->OnTick();
}

void UserStateModel::Clear() {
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
