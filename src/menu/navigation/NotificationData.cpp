#include "menu/navigation/NotificationData.h"

const Ptr<NotificationData>& NotificationData::Empty() {
    static auto& empty = *new auto(MakePtr<NotificationData>(0, NotificationType::None, false));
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
