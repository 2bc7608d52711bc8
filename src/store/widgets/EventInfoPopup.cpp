#include "store/widgets/EventInfoPopup.h"

#include "core/time/TimeUtils.h"
#include "engine/timers/Ticker.h"
#include "events/EventInfo.h"
#include "home/header/Header.h"
#include "online/feedback/ButtonClick.h"
#include "settings/localization/NLocalization.h"
#include "settings/localization/TimeUtilsZu.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/PopupController.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Util::BaseLib::TimeUtils;
using Kavrin::Util::EngineLib::Ticker;

DESCRIBE(EventInfoPopup) {
    type.Base<Popup>()
        .PrivateField("titleLabel", &EventInfoPopup::titleLabel)
        .PrivateField("descriptionLabel", &EventInfoPopup::descriptionLabel)
        .PrivateField("timerLabel", &EventInfoPopup::timerLabel)
        .PrivateField("playButton", &EventInfoPopup::playButton)
        .PrivateField("timerGroup", &EventInfoPopup::timerGroup);
}

class EventInfoPopup::FreeKickInfoPopupData final : public PopupController::PopupData {
public:
    explicit FreeKickInfoPopupData(Ptr<EventInfo> event) : Event(std::move(event)) {}

    void Show() override { ShowImpl(Event); }
    bool IsValid() const override { return true; }

    const Ptr<EventInfo> Event;
};

void EventInfoPopup::Show(const Ptr<EventInfo>& event) {
    if (const auto& queue = PopupController::Instance())
        queue->ShowPopup(MakePtr<FreeKickInfoPopupData>(event));
}

Ref<EventInfoPopup> EventInfoPopup::ShowImpl(const Ptr<EventInfo>& event) {
    PopupBackdrop::Push();
    const auto popup = GuiUtil::InstantiatePopup<EventInfoPopup>("UITemplates/Torvane/Popups/EventPopups/EventInfoPopup");
    popup->Initialize(event);
    popup->DisplayPopup();
    return popup;
}

void EventInfoPopup::ShowTest() {
    const std::int64_t now = EventInfo::Now();
    Show(MakePtr<EventInfo>(EventInfo{.startTimestamp = now, .endTimestamp = now + 1323 * TimeUtils::MilisecondsInSecond, .eventId = "1"}));
}

void EventInfoPopup::OnStart() {
    Popup::OnStart();
    using Kavrin::Util::EventManagement::IEventDispatcher;
    SafeSubscribe(Ref<IEventDispatcher>(playButton), MouseEvents::OnClick, Bind<&EventInfoPopup::OnPlayButtonClicked>(this));
    SafeSubscribe(Ref<IEventDispatcher>(&Ticker::Instance()), Ticker::TickEvent, Bind<&EventInfoPopup::UpdateTime>(this));
}

void EventInfoPopup::Initialize(const Ptr<EventInfo>& shown) {
    event = shown;
    UpdateView();
}

void EventInfoPopup::UpdateView() {
    const std::string key = "event" + event->TypeName() + "_" + event->eventId + "_popup_";
    titleLabel->SetKeyTemplate(key + "title");
    descriptionLabel->SetKeyTemplate(key + "description");
    playButton->MainLabel()->SetKeyTemplate(key + "button_title");
    playButton->NComponent::SetEnabled(event->IsActive());
    UpdateTime();
}

void EventInfoPopup::UpdateTime() {
    const TimeSpan left = TimeUtils::TimeSpanBetweenEpochs(event->endTimestamp, EventInfo::Now());
    if (left < TimeSpan())
        timerGroup->SetVisibleAndIncludeInLayout(false);
    else
        timerLabel->Label()->SetText("{tw} " + NLocalization::Get("caption_event_ends") + " " + TimeUtilsZu::GetRemainingTimeWithSpaces(left));
}

void EventInfoPopup::OnPlayButtonClicked() {
    TellButtonClick("FreeKickInfoPopup", "playButtonClicked");
    StaticEventDispatcher().Dispatch(EventOpened, EventOpenedArgs(&StaticEventDispatcher(), event));
    Close(true);
}

void EventInfoPopup::AnimatePopupClosing(Action callback) {
    PopupBackdrop::Pop();
    if (callback)
        callback();
}
