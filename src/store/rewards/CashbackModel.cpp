#include "store/rewards/CashbackModel.h"

#include "core/logger/NLog.h"
#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "engine/debug/Commands.h"
#include "online/channel/SocketIOSession.h"
#include "online/models/ResourcesModel.h"
#include "records/LoginRecords.h"
#include "store/rewards/CashbackClaimRewardPopup.h"

using Kavrin::Util::BaseLib::NTime;
using Kavrin::Util::BaseLib::TimeUtils;
using Kavrin::Util::EngineLib::NTimer;

DESCRIBE(CashbackModel) {
    type COMMANDS(CashbackModel, FakeUpdateBroadcastHandler);
}

void CashbackEvent::CalculateEndTimestamp() {
    EndTimestamp = TimeUtils::ToEpochTimestamp(NTime::UtcNow()) + remainingTimeInSeconds * TimeUtils::MilisecondsInSecond;
}

// One that comes by a push counts down on its card only, and is claimed after the next login.
void CashbackModel::Initialize(const LoginResponse& response) {
    GameModel::Initialize(response);
    SocketIOSession::Instance().Subscribe(MessageEvents::CashbackUpdate, Bind<&CashbackModel::UpdateBroadcastHandler>(this));
    if (!response.cashbackEvent)
        return;
    UpdateEvent(response.cashbackEvent);
    NTimer::TerminateAndClear(countdownTimer, false);
    if (!Data->IsFinished())
        countdownTimer = NTimer::Repeat(1, Bind<&CashbackModel::OnCountdownTimerTick>(this));
}

void CashbackModel::Clear() {
    GameModel::Clear();
    NTimer::TerminateAndClear(countdownTimer, false);
    Data = nullptr;
}

void CashbackModel::UpdateEvent(const Ptr<CashbackEvent>& event) {
    Data = event;
    Data->CalculateEndTimestamp();
    CashbackEventUpdated.Dispatch(event);
}

void CashbackModel::UpdateBroadcastHandler(const std::string& json) { UpdateEvent(MakePtr<CashbackEvent>(ReadJson<CashbackEvent>(json))); }

void CashbackModel::OnCountdownTimerTick() {
    if (Data && --Data->remainingTimeInSeconds > 0)
        return;
    NTimer::TerminateAndClear(countdownTimer, false);
    if (Data)
        CashbackClaimRewardPopup::Show(Data->currentRewardInGems);
}

void CashbackModel::ClaimReward(Callback<void(const Ptr<CashbackEvent>&)> onDone) {
    if (!Data) {
        onDone(MakePtr<CashbackEvent>());
        return;
    }
    SocketIOSession::Instance().Ask(
        MessageEvents::ClaimCashbackReward, WriteRecordJson(ClaimCashbackRewardRequest{Data->currentRewardInGems}),
        [this](const ClaimCashbackRewardResponse& response) {
            if (!response.currencies) // a refusal
                throw InvalidOperationException("The answer has no money.");
            ResourcesModel::Instance().UpdateCurrencies(response.currencies);
            const Ptr<CashbackEvent> claimed = std::exchange(Data, nullptr);
            NTimer::TerminateAndClear(countdownTimer, false);
            CashbackhEventClaimed.Dispatch();
            return claimed;
        },
        std::move(onDone));
}

void CashbackModel::FakeUpdateBroadcastHandler() {
    const Ptr<CashbackEvent>& running = Instance().Data;
    if (!running)
        return;
    CashbackEvent event = *running;
    event.currentAmountOfGems += 100;
    event.currentRewardInGems += 10;
    Instance().UpdateBroadcastHandler(WriteRecordJson(event));
}
