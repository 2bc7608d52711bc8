/*
 * Keeps an amount next to the part of it that is reserved, and tells listeners when either
 * changes. Reserving leaves the amount itself alone: what can still be spent is worked out on
 * demand as their difference, and CanAfford judges by that. Spending therefore takes two calls,
 * one that lowers the amount and one that takes the reservation back. Sums and differences go
 * through two helpers that work in the unsigned type.
 */
#pragma once

#include "core/events/EventDispatcher.h"
#include "platform/base/Exception.h"

#include <algorithm>
#include <cstdint>
#include <type_traits>

namespace Kavrin::UserResourceManagement {

struct UserResourceEvent {
    using EventManager = Util::EventManagement::EventManager;

    inline static const EventManager::EventType AmountUpdated =
        EventManager::CreateEventType("User Resource Updated Event");
    inline static const EventManager::EventType ReservationUpdated = EventManager::CreateEventType();
};

namespace BaseImplementation {

// An amount that the player owns, a part of which may be reserved for what is under way.
template <class T>
class UserResource : public Util::EventManagement::EventDispatcher {
public:
    T Amount() const { return amount; }
    void SetAmount(T value) {
        if (value == amount)
            return;
        amount = value;
        // Sent after the new amount is stored, so listeners that read it back get the new value.
        // Setting the same amount again sends nothing.
        Dispatch(UserResourceEvent::AmountUpdated, EventArgs(this, false, true));
    }

    // Never below 0, even where the field is, so a negative reservation can't add to what may be
    // spent.
    T ReservedAmount() const { return std::max(reservedAmount, T(0)); }
    // Below 0 when more is reserved than there is.
    T AmountWithReservations() const { return SubtractAmounts(amount, ReservedAmount()); }

    void Reserve(T value) {
        reservedAmount = SumAmounts(reservedAmount, value);
        Dispatch(UserResourceEvent::ReservationUpdated);
    }
    // Throws when more is removed than was reserved.
    void RemoveFromReservation(T value) {
        // Stored before the check: after a throw the field stays negative and no event goes out.
        reservedAmount = SubtractAmounts(reservedAmount, value);
        if (reservedAmount < 0)
            throw InvalidOperationException("Reserved resource is negative");
        Dispatch(UserResourceEvent::ReservationUpdated);
    }

    bool CanAfford(T required, bool showPopup) {
        // A price of 0 passes even when more is reserved than owned.
        if (required == 0 || AmountWithReservations() >= required)
            return true;
        // With 100 owned, 30 reserved and 80 required, 70 are free: the answer is no, but the
        // popup gets true because 100 would do without the reservation.
        if (showPopup)
            ShowNotEnoughResourcesPopup(amount >= required);
        return false;
    }

    // Without events.
    void Clear() { amount = reservedAmount = 0; }

    static T MaxFromAmounts(T a, T b) { return std::max(a, b); }
    static T MinFromAmounts(T a, T b) { return std::min(a, b); }

protected:
    virtual void ShowNotEnoughResourcesPopup([[maybe_unused]] bool isEnoughWithoutReservations) {}

    // They wrap around.
    static T SumAmounts(T a, T b) { return T(std::make_unsigned_t<T>(a) + std::make_unsigned_t<T>(b)); }
    // Unsigned, since overflow in a signed type is undefined.
    static T SubtractAmounts(T a, T b) { return T(std::make_unsigned_t<T>(a) - std::make_unsigned_t<T>(b)); }

private:
    T amount = 0;
    T reservedAmount = 0;
};

} // namespace BaseImplementation

using UserResourceInt = BaseImplementation::UserResource<std::int32_t>;
using UserResourceLong = BaseImplementation::UserResource<std::int64_t>;

} // namespace Kavrin::UserResourceManagement
