#pragma once

#include "menu/navigation/NotificationData.h"
#include "online/models/GameModel.h"
#include "records/squad/BallRecords.h"

// The player's balls. One of them is selected: matches are played with it.
class BallsModel final : public GameModel<BallsModel> {
public:
    using Balls = std::vector<Ptr<BallInfo>>;

    inline static const EventType BallsUpdated = Kavrin::Util::EventManagement::EventManager::CreateEventType();

    const Balls& AllBalls() const { return allBalls; }
    // May be none.
    Ptr<BallInfo> SelectedBall() const;
    Ptr<BallInfo> DefaultBall() const { return GetBallByType(BallType::Default); }
    Ptr<BallInfo> GetBallByType(BallType type) const;
    // How many special balls there are. None before the login.
    const Ptr<NotificationData>& GetNotificationData() const { return notificationData; }

    void Initialize(const LoginResponse& response) override;
    void Clear() override;
    // For every answer that carries the balls.
    void PopulateAllBalls(const Balls& balls);

    // The callback gets whether it worked.
    void SelectBall(BallType type, Callback<void(bool)> onDone = nullptr);
    // For the match that is being played.
    void SelectMatchBall(const std::string& matchId, BallType type, Callback<void(bool)> onDone = nullptr);
    // A rewarded video may offer a free ball.
    void OnVideoAvailabilityChanged(std::string placementName, bool isAvailable);

    // What a ball adds to the score. The first entry for the goal's type counts, else the multiplier of the last seconds.
    static int CalculateBonusPointsAfterGoal(const BallInfo& ball, GoalType goalType, int basePoints,
                                             int playerBonusPoints, int remainingSeconds);
    static int CalculateBonusPointsAtEndOfScenario(const BallInfo& ball, bool isGoal);
    // For the first post hit of a shot.
    static int CalculateBonusPointsAfterPostHit(const BallInfo& ball);

private:
    void Select(const char* eventName, const std::string& request, Callback<void(bool)> onDone);

    Balls allBalls;
    Ptr<NotificationData> notificationData;
};
