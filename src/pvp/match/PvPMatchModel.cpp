#include "pvp/match/PvPMatchModel.h"

#include "login/user/UserModelTX.h"
#include "online/models/ArenasModel.h"
#include "online/models/ResourcesModel.h"
#include "records/MessageEvents.h"
#include "squad/balls/BallsModel.h"
#include "store/rewards/RewardsModel.h"

void PvPMatchModel::Clear() {
    GameModel::Clear();
    ClearMatch();
}

const char* PvPMatchModel::MatchFinishedEventCode() const { return MessageEvents::MatchFinished; }

void PvPMatchModel::TakeResult(const Ptr<PvPMatchInfo>& match, const MatchFinishedResponse* result) {
    if (!result)
        return MatchModelEvents::FinishMatch.Dispatch(match, 0, nullptr, -1);
    UserModelTX::Instance().RefreshTotalTrophies(result->userTrophiesTotal);
    const Ptr<MatchRewardPack>& reward = result->matchRewardPack;
    if (reward && match->MyMatchStats && match->OpponentMatchStats && match->MyMatchStats->score > match->OpponentMatchStats->score)
        RewardsModel::Instance().RefreshMatchPacks(reward->rewardPacks);
    if (result->goalGiftRewardInfo)
        RewardsModel::Instance().RefreshGoalPack(result->goalGiftRewardInfo);
    ResourcesModel::Instance().UpdateCurrencies(result->currencies);
    if (result->ballsInventory)
        BallsModel::Instance().PopulateAllBalls(result->ballsInventory->balls);
    ArenasModel& arenas = ArenasModel::Instance();
    if (const Ptr<ArenaInfo> next = arenas.NextArena(); next && result->newArenaUnlocked)
        match->OpenedArena = next->level;
    arenas.ProcessMatchFinished(*result);
    MatchModelEvents::FinishMatch.Dispatch(match, result->prize, reward ? reward->newestPack : nullptr,
                                           reward ? reward->newestPackSlot : -1);
}

void ChallengeMatchModel::Clear() {
    GameModel::Clear();
    ClearMatch();
}

const char* ChallengeMatchModel::MatchFinishedEventCode() const { return MessageEvents::ChallengeMatchFinished; }

void ChallengeMatchModel::TakeResult(const Ptr<PvPMatchInfo>& match, const MatchFinishedResponse* result) {
    if (result && result->goalGiftRewardInfo)
        RewardsModel::Instance().RefreshGoalPack(result->goalGiftRewardInfo);
    if (result && result->ballsInventory)
        BallsModel::Instance().PopulateAllBalls(result->ballsInventory->balls);
    MatchModelEvents::FinishMatch.Dispatch(match, 0, nullptr, -1);
}
