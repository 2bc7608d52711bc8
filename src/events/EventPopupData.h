#pragma once

#include "records/events/EventInfo.h"
#include "ui/popups/PopupController.h"

// An event's popup that waits until nothing else is open in the menu. T opens it with ShowImpl.
template <class T>
struct EventPopupData final : PopupController::PopupData {
    explicit EventPopupData(Ptr<EventInfo> event) : Event(std::move(event)) {}

    Ptr<EventInfo> Event;

    void Show() override { T::ShowImpl(*this); }
    bool IsValid() const override { return true; }

    static void Queue(const Ptr<EventInfo>& event) {
        if (const auto& controller = PopupController::Instance())
            controller->ShowPopup(MakePtr<EventPopupData>(event));
    }
};
