#include "squad/balls/BallsModel.h"

#include "core/logger/NLog.h"
#include "online/channel/SocketIOSession.h"
#include "records/LoginRecords.h"
#include "store/videos/VideoAdsService.h"

void BallsModel::Initialize(const LoginResponse& response) {
    notificationData = MakePtr<NotificationData>(0, NotificationType::Normal, false);
    if (response.ballsInventory)
        PopulateAllBalls(response.ballsInventory->balls);
    VideoAdsService::Instance().VideoAvailabilityChanged += Bind<&BallsModel::OnVideoAvailabilityChanged>(this);
}

void BallsModel::Clear() {
    GameModel::Clear();
    VideoAdsService::Instance().VideoAvailabilityChanged -= Bind<&BallsModel::OnVideoAvailabilityChanged>(this);
    allBalls.clear();
    notificationData = nullptr;
}

void BallsModel::PopulateAllBalls(const Balls& balls) {
    std::uint32_t specialBalls = 0; // wraps around
    for (const Ptr<BallInfo>& ball : balls)
        if (ball && ball->typeId != BallType::Default)
            specialBalls += std::uint32_t(ball->amount);
    notificationData->SetTotalAmount(int(specialBalls));
    allBalls = balls;
    std::erase(allBalls, nullptr);
    Dispatch(BallsUpdated);
}

Ptr<BallInfo> BallsModel::SelectedBall() const {
    const auto found = std::find_if(allBalls.begin(), allBalls.end(), [](const auto& ball) { return ball->selected; });
    return found == allBalls.end() ? nullptr : *found;
}

Ptr<BallInfo> BallsModel::GetBallByType(BallType type) const {
    const auto found =
        std::find_if(allBalls.begin(), allBalls.end(), [type](const auto& ball) { return ball->typeId == type; });
    return found == allBalls.end() ? nullptr : *found;
}

void BallsModel::SelectBall(BallType type, Callback<void(bool)> onDone) {
    Select(MessageEvents::SelectBall, WriteRecordJson(SelectBallRequest{type}), std::move(onDone));
}

void BallsModel::SelectMatchBall(const std::string& matchId, BallType type, Callback<void(bool)> onDone) {
    Select(MessageEvents::SelectZerkosBall, WriteRecordJson(SelectZerkosBallRequest{matchId, type}), std::move(onDone));
}

void BallsModel::Select(const char* eventName, const std::string& request, Callback<void(bool)> onDone) {
    SocketIOSession::Instance().Ask(
        eventName, request,
        [this](const SelectBallResponse& response) {
            PopulateAllBalls(response.inventory->balls);
            return true;
        },
        std::move(onDone));
}

void BallsModel::OnVideoAvailabilityChanged(std::string placementName, bool isAvailable) {
    if (placementName != "FreeBall" || !notificationData)
        return;
    notificationData->ForceNotification = isAvailable;
    notificationData->SetType(isAvailable ? NotificationType::FreeBadge : NotificationType::Normal);
}

int BallsModel::CalculateBonusPointsAfterGoal(const BallInfo& ball, GoalType goalType, int basePoints,
                                              int playerBonusPoints, int remainingSeconds) {
    const BallScoreInfluenceInfo& influence = ball.scoreInfluenceInfo;
    for (const GoalBonus& bonus : influence.goalBonuses)
        if (bonus.goalType == goalType)
            return bonus.amount;
    if (remainingSeconds >= influence.secondAfterWhichMultiplierApplies)
        return 0;
    return (influence.timeBasedMultiplier - 1) * (basePoints + playerBonusPoints);
}

int BallsModel::CalculateBonusPointsAtEndOfScenario(const BallInfo& ball, bool isGoal) {
    return isGoal ? 0 : ball.scoreInfluenceInfo.penaltyForMissedShot;
}

int BallsModel::CalculateBonusPointsAfterPostHit(const BallInfo& ball) {
    return ball.scoreInfluenceInfo.bonusForHittingPosts;
}
