#include "home/widgets/EventInfoPopup.h"

#include "core/time/TimeUtils.h"
#include "engine/debug/Commands.h"
#include "engine/timers/Ticker.h"
#include "menu/header/MenuBackdrop.h"
#include "online/feedback/ButtonClick.h"
#include "records/events/EventInfo.h"
#include "settings/localization/TimeUtilsZu.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Util::BaseLib::TimeUtils;
using Kavrin::Util::EngineLib::Ticker;

DESCRIBE(EventInfoPopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(EventInfoPopup, titleLabel, descriptionLabel, timerLabel, playButton, timerGroup);
    type MEMBER_COMMANDS(EventInfoPopup, ShowTest);
}

void EventInfoPopup::ShowImpl(const FreeKickInfoPopupData& data) {
    const auto popup = GuiUtil::InstantiatePopup<EventInfoPopup>(
        "UITemplates/Torvane/Popups/EventPopups/EventInfoPopup", MenuBackdrop::Blurred());
    popup->Initialize(data.Event);
    popup->DisplayPopup();
}

void EventInfoPopup::ShowTest() {
    const std::int64_t now = EventInfo::Now();
    Show(MakePtr<EventInfo>(EventInfo{.startTimestamp = now, .endTimestamp = now + 1323 * TimeUtils::MilisecondsInSecond, .eventId = "1"}));
}

void EventInfoPopup::OnStart() {
    Popup::OnStart();
    using Kavrin::Util::EventManagement::IEventDispatcher;
    SafeSubscribe(playButton, MouseEvents::OnClick, Bind<&EventInfoPopup::OnPlayButtonClicked>(this));
    SafeSubscribe(&Ticker::Instance(), Ticker::TickEvent, Bind<&EventInfoPopup::UpdateTime>(this));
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
        return timerGroup->SetVisibleEnabledAndIncludeInLayout(false);
    timerLabel->Label()->SetText(TimeUtilsZu::GetRemainingTimeWithSpaces(left));
    timerGroup->ForceResize();
}

void EventInfoPopup::OnPlayButtonClicked() {
    TellButtonClick("FreeKickInfoPopup", "playButtonClicked");
    StaticEventDispatcher().Dispatch(EventOpened, EventOpenedArgs(&StaticEventDispatcher(), event));
    Close(true);
}
