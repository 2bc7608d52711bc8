#pragma once

#include "events/EventPrices.h"
#include "online/models/GameModel.h"
#include "records/events/EventInfo.h"
#include "records/events/SagaRecords.h"

#include <map>

// A saga as the player stands in it.
class SagaEventWrapper {
public:
    SagaEventWrapper(Ptr<EventInfo> event, SagaEventMessage message)
        : SagaEvent(std::move(message)), eventInfo(std::move(event)) {}

    SagaEventMessage SagaEvent;

    const Ptr<EventInfo>& Event() const { return eventInfo; }
    const std::string& Id() const { return eventInfo->eventId; }
    bool IsActive() const { return eventInfo && eventInfo->IsActive(); }
    // What is known may be out of date: the server has to be asked again.
    bool EventHasBeenUpdated() const;

    bool HasWonReward() const;
    // Of the result; 0 without one.
    int UsersCompletedCount() const { return SagaEvent.finishedState ? SagaEvent.finishedState->usersCompleted : 0; }
    std::int64_t UserReward() const { return SagaEvent.finishedState ? SagaEvent.finishedState->userReward : 0; }

    int Lives() const { return SagaEvent.lives; }
    std::int64_t PrizePool() const { return SagaEvent.prizePool; }
    int NumberOfLivesReferralGives() const { return SagaEvent.numberOfLivesReferralGives; }
    const std::vector<SagaStage>& Stages() const { return SagaEvent.progressState.stages; }
    // The first one that isn't passed; nullptr without one.
    const SagaStage* PlayableStage() const;
    int PlayableStageIndex() const; // 0 without one
    bool AreAllStagesPassed() const { return !PlayableStage(); }

    void Update(SagaEventMessage message) { SagaEvent = std::move(message); }
    void UpdateLives(int lives) { SagaEvent.lives = lives; }

    // Claims the player's share. The callback gets whether it was paid.
    void SendEventFinishedInfo(std::int64_t prize, Callback<void(bool)> onDone) const;

private:
    Ptr<EventInfo> eventInfo;
};

// What the server has told of the player's sagas.
class SagaEventModel final : public GameModel<SagaEventModel> {
public:
    using SagaCallback = Callback<void(const Ptr<SagaEventWrapper>&)>;

    // Lives have come, or a video that should have brought some has ended without.
    Kavrin::Util::BaseLib::NDelegate<Ptr<SagaEventWrapper>> OnSagaLivesUpdated;

    void Initialize(const LoginResponse& response) override;
    void Clear() override;

    // Nullptr when the server wasn't asked for it yet.
    Ptr<SagaEventWrapper> GetSagaEventById(const std::string& eventId) const;
    // Asks the server unless nothing can have changed. The callback gets none when the answer can't be read.
    void GetSagaEvent(const Ptr<EventInfo>& event, SagaCallback onDone);
    void UpdateSaga(const std::string& eventId, const SagaEventMessage& message);

    void UpdateSagaLives(const std::string& eventId, int extraLives);
    void ClaimFreeLivesFromVideoAd(const std::string& eventId);

    // Waits for the store's prices of the lives on sale. For a saga that is known.
    void FetchPrices(SagaCallback onDone, const std::string& eventId);
    bool HasPricesForAllProducts(const std::string& eventId) const;

private:
    void OnLivesBought(const std::string& json);
    std::vector<std::string> ProductsOf(const std::string& eventId) const;

    std::map<std::string, Ptr<SagaEventWrapper>> sagaEventByEventId;
    EventPrices prices;
};
