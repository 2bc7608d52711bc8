#pragma once

#include "platform/base/Reflect.h"
#include "core/delegates/NDelegate.h"
#include "engine/timers/NTimer.h"
#include "online/models/GameModel.h"
#include "platform/base/Callback.h"
#include "records/store/CashbackRecords.h"

#include <string>

// The cashback event, from the login that brings it until its reward is claimed.
class CashbackModel final : public GameModel<CashbackModel> {
public:
    Kavrin::Util::BaseLib::NDelegate<Ptr<CashbackEvent>> CashbackEventUpdated;
    Kavrin::Util::BaseLib::NDelegate<> CashbackhEventClaimed;
    Ptr<CashbackEvent> Data; // none without an event

    bool HasEvent() const { return bool(Data); }

    void Initialize(const LoginResponse& response) override;
    void Clear() override;

    void UpdateEvent(const Ptr<CashbackEvent>& event);
    // Gets the event that was claimed, an empty one when there is none. None after a refusal: then nothing has changed.
    void ClaimReward(Callback<void(const Ptr<CashbackEvent>&)> onDone);
    // As if the server had counted a hundred gems more.
    static void FakeUpdateBroadcastHandler();

private:
    void UpdateBroadcastHandler(const std::string& json);
    void OnCountdownTimerTick();

    Ptr<Kavrin::Util::EngineLib::NTimer::ITimerInfo> countdownTimer;

    REFLECTED(CashbackModel);
};
