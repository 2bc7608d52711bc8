#include "home/notifications/HomeScreenNotification.h"

#include "core/easing/EasingFunctions.h"
#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "engine/resources/NResources.h"
#include "engine/routines/AnimationRoutine.h"
#include "engine/timers/Ticker.h"
#include "online/feedback/ButtonClick.h"
#include "platform/scene/Time.h"
#include "settings/localization/TimeUtilsZu.h"
#include "ui/controls/NExternalImage.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UITexture.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Util::Easing::EasingFunctions;
using Kavrin::Util::EngineLib::Ticker;
using Kavrin::Util::Routines::AnimationRoutine;

DESCRIBE(HomeScreenNotification) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(HomeScreenNotification, lblTimeLeft, lblTitle, timerContainer, promotionExternalImage,
                       promotionImage, isLeft);
}

void HomeScreenNotification::OnStart() {
    NGroup::OnStart();
    SafeSubscribe(this, MouseEvents::OnClick, Bind<&HomeScreenNotification::OnClick>(this));
    SafeSubscribe(&Ticker::Instance(), Ticker::TickEvent, Bind<&HomeScreenNotification::UpdateTime>(this));
}

NLayoutSize& HomeScreenNotification::SideOffset() const {
    return isLeft ? LayoutSettings()->LeftOffset : LayoutSettings()->RightOffset;
}

static bool IsAt(const NLayoutSize& offset, float pixels) { return std::abs(offset.Value() - pixels) < 0.01f; }

bool HomeScreenNotification::IsShown() const { return IsAt(SideOffset(), 0); }
bool HomeScreenNotification::IsHidden() const { return IsAt(SideOffset(), -Width()); }

void HomeScreenNotification::Show(const WidgetData& item) {
    StopRoutine(hideAnimation);
    StopRoutine(showAnimation);
    isLeaving = false;
    data = MakePtr<WidgetData>(item);
    isCounting = true;
    ShowTimeLeft();
    promotionExternalImage->SetVisible(item.IsImagePathUrl());
    promotionImage->SetVisible(!item.IsImagePathUrl() && !item.ImagePath.empty());
    if (item.IsImagePathUrl())
        promotionExternalImage->SetImageUrl(item.ImagePath);
    else if (!item.ImagePath.empty())
        promotionImage->GetTexture()->SetMainTexture(Kavrin::Util::EngineLib::NResources::Load<Texture>(item.ImagePath));
    lblTitle->SetText(item.Title);
    SetVisibleAndEnabled(true);
    if (!IsShown())
        showAnimation = StartRoutine(Slide(true, nullptr));
}

void HomeScreenNotification::Hide(Action onHidden) {
    isCounting = false;
    if (isLeaving)
        return;
    StopRoutine(showAnimation);
    if (IsHidden())
        return SetVisibleAndEnabled(false);
    isLeaving = true;
    hideAnimation = StartRoutine(Slide(false, std::move(onHidden)));
}

Routine HomeScreenNotification::Slide(bool isComing, Action onEnd) {
    const auto place = Bind(this, [this, isComing](float way) {
        SideOffset().SetAbsolute(-Width() * (isComing ? 1 - way : way));
        Parent()->ForceResize();
    });
    co_yield MakePtr<AnimationRoutine>(place, EasingFunctions::EaseOutCubic, 0.8f);
    if (!isComing) // on tablets there is room to see beyond the edge
        SetVisibleAndEnabled(false);
    if (onEnd)
        onEnd();
}

// Whether it is over.
bool HomeScreenNotification::ShowTimeLeft() {
    timerContainer->SetVisible(data->Deadline.has_value());
    if (!data->Deadline)
        return false;
    using Kavrin::Util::BaseLib::TimeUtils;
    const TimeSpan left = TimeUtils::TimeSpanBetweenEpochs(TimeUtils::ToEpochTimestamp(*data->Deadline),
                                                           TimeUtils::ToEpochTimestamp(Kavrin::Util::BaseLib::NTime::UtcNow()));
    lblTimeLeft->SetText("{tw} " + TimeUtilsZu::GetRemainingTimeWithSpaces(std::max(left, TimeSpan())));
    return left <= TimeSpan();
}

// Never while an item is being shown: who hears of it changes the list that the item is in.
void HomeScreenNotification::UpdateTime() {
    if (isCounting && ShowTimeLeft())
        Dispatch(TimerExpired, EventArgs(Ref<IEventDispatcher>(this)));
}

void HomeScreenNotification::OnClick() {
    PlayButtonClick();
    if (data)
        Dispatch(WidgetClicked, WidgetClickedEventArgs(Ref<IEventDispatcher>(this), *data));
}
