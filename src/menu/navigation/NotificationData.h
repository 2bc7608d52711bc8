#pragma once

#include "core/events/EventDispatcher.h"

enum class NotificationType { None = 0, Normal = 1, Exclamation = 2, FreeBadge = 3 };

// What a badge on a tab of the menu counts.
class NotificationData final : public Kavrin::Util::EventManagement::EventDispatcher {
public:
    // Of screens without a badge.
    static const Ptr<NotificationData>& Empty();

    inline static const EventType NotificationsChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("NotificationsChanged");

    NotificationData(int totalAmount, NotificationType type, bool forceNotification)
        : ForceNotification(forceNotification), type(type), totalAmount(totalAmount) {}

    bool ForceNotification; // stays when the player has seen it

    NotificationType Type() const { return type; }
    int UnseenAmount() const { return totalAmount - seenAmount; }

    void MarkNotificationsAsSeen();
    void SetTotalAmount(int value);
    void SetType(NotificationType value);
    // Tells nobody.
    void DecreaseTotalAmount();

private:
    NotificationType type;
    int totalAmount;
    int seenAmount = 0;
};
