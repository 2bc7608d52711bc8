#include "events/saga/SagaEventModel.h"

#include "core/logger/NLog.h"
#include "online/channel/SocketIOSession.h"
#include "online/models/ResourcesModel.h"
#include "platform/base/Exception.h"
#include "store/videos/VideoAdsService.h"
#include "ui/popups/Toaster.h"

// --- One saga ---

bool SagaEventWrapper::EventHasBeenUpdated() const {
    if (eventInfo->CurrentPhase() != EventPhase::Finished)
        return true;
    return eventInfo->claimTimestamp && !eventInfo->IsFinished();
}

bool SagaEventWrapper::HasWonReward() const {
    return eventInfo->CurrentPhase() == EventPhase::Finished && UserReward() > 0;
}

const SagaStage* SagaEventWrapper::PlayableStage() const {
    const auto found = std::find_if(Stages().begin(), Stages().end(), [](const SagaStage& stage) { return !stage.completed; });
    return found == Stages().end() ? nullptr : &*found;
}

int SagaEventWrapper::PlayableStageIndex() const {
    const SagaStage* const stage = PlayableStage();
    return stage ? int(stage - Stages().data()) : 0;
}

void SagaEventWrapper::SendEventFinishedInfo(std::int64_t prize, Callback<void(bool)> onDone) const {
    SocketIOSession::Instance().Ask(
        MessageEvents::SagaEventFinished, WriteRecordJson(SagaEventFinishedRequest{Id(), prize}),
        [](const SagaEventFinishedResponse& response) {
            if (!response.currencies) // a refusal
                throw InvalidOperationException("The answer has no money.");
            ResourcesModel::Instance().UpdateCurrencies(response.currencies);
            return true;
        },
        std::move(onDone));
}

// --- All of them ---

void SagaEventModel::Initialize(const LoginResponse& response) {
    GameModel::Initialize(response);
    SocketIOSession::Instance().Subscribe(MessageEvents::SagaLivesBought, Bind<&SagaEventModel::OnLivesBought>(this));
}

void SagaEventModel::Clear() {
    GameModel::Clear();
    sagaEventByEventId.clear();
    SocketIOSession::Instance().Unsubscribe(MessageEvents::SagaLivesBought, Bind<&SagaEventModel::OnLivesBought>(this));
    prices.Cancel();
}

Ptr<SagaEventWrapper> SagaEventModel::GetSagaEventById(const std::string& eventId) const {
    const auto found = sagaEventByEventId.find(eventId);
    return found == sagaEventByEventId.end() ? nullptr : found->second;
}

void SagaEventModel::GetSagaEvent(const Ptr<EventInfo>& event, SagaCallback onDone) {
    if (const Ptr<SagaEventWrapper> known = GetSagaEventById(event->eventId); known && !known->EventHasBeenUpdated()) {
        onDone(known);
        return;
    }
    SocketIOSession::Instance().Ask(
        MessageEvents::GetSagaEvent, WriteRecordJson(GetSagaEventInfoRequest{event->eventId}),
        [this, event](const GetSagaEventInfoResponse& response) {
            const auto saga = MakePtr<SagaEventWrapper>(event, response.sagaEvent);
            if (saga->Stages().empty())
                throw InvalidOperationException("The saga has no stages");
            return sagaEventByEventId[event->eventId] = saga;
        },
        std::move(onDone));
}

void SagaEventModel::UpdateSaga(const std::string& eventId, const SagaEventMessage& message) {
    if (const Ptr<SagaEventWrapper> saga = GetSagaEventById(eventId))
        saga->Update(message);
}

// --- Lives ---

void SagaEventModel::OnLivesBought(const std::string& json) {
    const auto message = ReadJson<SagaLivesBoughtBroadcast>(json);
    UpdateSagaLives(message.eventId, message.extraLives);
}

void SagaEventModel::UpdateSagaLives(const std::string& eventId, int extraLives) {
    const Ptr<SagaEventWrapper> saga = GetSagaEventById(eventId);
    if (!saga)
        return;
    saga->UpdateLives(saga->Lives() + extraLives);
    OnSagaLivesUpdated.Dispatch(saga);
}

void SagaEventModel::ClaimFreeLivesFromVideoAd(const std::string& eventId) {
    VideoAdsService& videos = VideoAdsService::Instance();
    const auto rewards = videos.GetClaimableRewards(VideoAdsModel::FreeLivesInSagaEventPlacement);
    const int lives = rewards.empty() ? 0 : rewards.front().numberOfFreeKickEventLives.value_or(0);
    videos.PlayVideoForFreeLivesInSagaEvent(
        eventId, Bind(this, [this, eventId, lives](const std::optional<SinglePlayerNoLivesResponse>& answer, bool wasWatched) {
            const bool isPaid = wasWatched && answer && answer->success;
            if (!isPaid)
                Toaster::ToastLocalized("video_ad_failed_toast");
            UpdateSagaLives(eventId, isPaid ? lives : 0);
        }));
}

// --- Prices ---

std::vector<std::string> SagaEventModel::ProductsOf(const std::string& eventId) const {
    std::vector<std::string> products;
    if (const Ptr<SagaEventWrapper> saga = GetSagaEventById(eventId))
        for (const SagaLifePrice& price : saga->SagaEvent.prices)
            products.push_back(price.productId);
    return products;
}

bool SagaEventModel::HasPricesForAllProducts(const std::string& eventId) const {
    return EventPrices::HasAll(ProductsOf(eventId));
}

void SagaEventModel::FetchPrices(SagaCallback onDone, const std::string& eventId) {
    prices.Fetch(ProductsOf(eventId), Bind(this, [this, onDone, eventId] {
                     if (const Ptr<SagaEventWrapper> saga = GetSagaEventById(eventId); saga && onDone)
                         onDone(saga);
                 }));
}
