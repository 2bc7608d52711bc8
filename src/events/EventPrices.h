#pragma once

#include "engine/timers/NTimer.h"
#include "platform/base/Lifetime.h"
#include "records/store/TokenOffer.h"

#include <string>
#include <vector>

// What the store asks for the products of an event. One request at a time: a later one takes the place of an earlier one.
class EventPrices {
public:
    static constexpr double SecondsToWait = 5;

    // Calls back once all of them have a price, or the store has answered, or keeps silent for too long. What has no price then
    // isn't for sale.
    void Fetch(std::vector<std::string> productIds, Callback<void()> done);
    void Cancel();

    static bool HasAll(const std::vector<std::string>& productIds);
    // Nullptr for what has no price.
    static Ptr<Kavrin::Payments::TokenOffer> Find(const std::string& productId);

    const Lifetime& GetLifetime() const { return lifetime; }

private:
    void OnPricesUpdated();
    void Finish();

    std::vector<std::string> products;
    Callback<void()> onDone;
    Ptr<Kavrin::Util::EngineLib::NTimer::ITimerInfo> timeOut;
    Lifetime lifetime;
};
