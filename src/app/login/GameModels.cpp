#include "app/login/GameModels.h"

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

std::vector<IGameModel*> AllGameModels() {
    return {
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
    };
}
