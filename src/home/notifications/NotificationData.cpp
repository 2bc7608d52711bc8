#include "home/notifications/NotificationData.h"

NotificationData& NotificationData::Empty() {
    static auto& empty = *new NotificationData(0, NotificationType::None, false);
    return empty;
}

void NotificationData::MarkNotificationsAsSeen() {
    if (!ForceNotification)
        seenAmount = totalAmount;
    Dispatch(NotificationsChanged);
}

void NotificationData::SetTotalAmount(int value) {
    totalAmount = value;
    Dispatch(NotificationsChanged);
}

void NotificationData::SetType(NotificationType value) {
    type = value;
    Dispatch(NotificationsChanged);
}

void NotificationData::DecreaseTotalAmount() {
    --totalAmount;
    --seenAmount;
}
