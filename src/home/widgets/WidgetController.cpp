#include "home/widgets/WidgetController.h"

DESCRIBE(WidgetController) {
    type.Base<BehaviourProxyEventDispatcher>().PrivateField("notification", &WidgetController::notification);
}

// The home screen may have filled the list before; then it goes round already.
void WidgetController::HandleStart() {
    BehaviourProxyEventDispatcher::HandleStart();
    OnStart();
}

void WidgetController::OnStart() {
    SafeSubscribe(notification, HomeScreenNotification::WidgetClicked, Bind(this, [this](EventArgs& args) {
                      OnWidgetClicked(dynamic_cast<const HomeScreenNotification::WidgetClickedEventArgs&>(args).Data);
                  }));
}

static auto FindItem(const std::vector<WidgetData>& items, const std::string& id) {
    return std::find_if(items.begin(), items.end(), [&](const WidgetData& item) { return item.Id == id; });
}

bool WidgetController::Holds(const std::string& id) const { return FindItem(Data, id) != Data.end(); }

void WidgetController::UpdateNotification() {
    Kavrin::Util::EngineLib::NTimer::TerminateAndClear(hidingTimer, false);
    if (Data.empty()) {
        notification->Hide();
        currentlyDisplayedData = nullptr;
    } else if (currentlyDisplayedData && Holds(currentlyDisplayedData->Id)) {
        ScheduleNext();
    } else {
        ShowNextNotification();
    }
}

void WidgetController::ScheduleNext() {
    if (Data.size() > 1)
        hidingTimer = InvokeAfterSeconds(double(currentlyDisplayedData->SecondsToHide), Bind<&WidgetController::ShowNextNotification>(this));
}

void WidgetController::ShowNextNotification() {
    Kavrin::Util::EngineLib::NTimer::TerminateAndClear(hidingTimer, false);
    // A card that is hidden would never call back.
    if (currentlyDisplayedData && !notification->IsHidden())
        notification->Hide(Bind<&WidgetController::OnDisplayNextNotification>(this));
    else
        OnDisplayNextNotification();
}

const WidgetData* WidgetController::GetNextOffer() const {
    if (Data.empty())
        return nullptr;
    if (currentlyDisplayedData) {
        const auto shown = FindItem(Data, currentlyDisplayedData->Id);
        if (shown != Data.end() && shown + 1 != Data.end())
            return &*(shown + 1);
    }
    return &Data.front();
}

void WidgetController::OnDisplayNextNotification() {
    const WidgetData* const next = GetNextOffer();
    currentlyDisplayedData = next ? MakePtr<WidgetData>(*next) : nullptr;
    if (!next)
        return;
    notification->Show(*next);
    ScheduleNext();
    OnNotificationShown();
}
