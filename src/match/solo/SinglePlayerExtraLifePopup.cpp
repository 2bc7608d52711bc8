#include "match/solo/SinglePlayerExtraLifePopup.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "analytics/tracking/TXAnalytics.h"
#include "engine/debug/Commands.h"
#include "engine/frame/MainThreadInvoker.h"
#include "engine/timers/Ticker.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "online/feedback/ButtonClick.h"
#include "online/models/ResourcesModel.h"
#include "settings/localization/NLocalization.h"
#include "settings/localization/TimeUtilsZu.h"
#include "store/shop/NotEnoughResourcesPopup.h"
#include "store/videos/VideoAdsModel.h"
#include "ui/audio/AudioUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Util::BaseLib::NTime;
using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::EngineLib::Ticker;

DESCRIBE(SinglePlayerExtraLifePopup) {
    type.Base<MatchPopup>()
        PRIVATE_FIELDS(SinglePlayerExtraLifePopup, btnBuyForGems, btnWatchVideoAd, lblBtnGems, lblDescription, timer,
                       adWillPlayAfterLabel, contentGroup);
    type MEMBER_COMMANDS(SinglePlayerExtraLifePopup, ShowTest);
}

static SingleplayerMatchModel& Model() { return SingleplayerMatchModel::Instance(); }

void SinglePlayerExtraLifePopup::Show(std::optional<std::int64_t> gemPrice, bool canWatchVideo, int numberOfPointsMissing) {
    MainThreadInvoker::InvokeOnNextUpdate([=] {
        Open<SinglePlayerExtraLifePopup>(
            "UITemplates/Torvane/Popups/MatchPopups/SinglePlayerExtraLifePopup",
            [&](SinglePlayerExtraLifePopup& popup) { popup.Initialize(gemPrice, canWatchVideo, numberOfPointsMissing); })
            ->ShowPurse();
    });
}

void SinglePlayerExtraLifePopup::Initialize(std::optional<std::int64_t> gemPrice, bool canWatchVideo,
                                            int numberOfPointsMissing) {
    btnBuyForGems->SetVisibleEnabledAndIncludeInLayout(gemPrice.has_value());
    const std::optional<std::int64_t> price = Model().GemPriceForExtraLife();
    btnBuyForGems->NComponent::SetEnabled(price && ResourcesModel::Instance().HasEnough(CurrencyType::Gems, *price));
    lblDescription->Label()->SetText(
        NLocalization::Get("extraLifePopup_description_v2", {std::to_string(numberOfPointsMissing)}));
    lblBtnGems->SetText(std::to_string(gemPrice.value_or(0)) + " {g}");
    btnWatchVideoAd->SetVisibleEnabledAndIncludeInLayout(canWatchVideo);
    adWillPlayAfterLabel->SetVisibleEnabledAndIncludeInLayout(canWatchVideo);
    AutofitUtil::FitToVerticalLayout(contentGroup);
    const Ref<NGroup> rows = contentGroup->Parent();
    AutofitUtil::FitToVerticalLayout(rows);
    rows->Parent()->SetHeight(rows->LayoutSettings()->TopOffset.Value() + rows->Height());
    MyComponent()->ForceResize();

    SafeSubscribe(btnBuyForGems, MouseEvents::OnClick,
                  Bind<&SinglePlayerExtraLifePopup::OnBtnBuyForGemsClick>(this));
    SafeSubscribe(btnWatchVideoAd, MouseEvents::OnClick,
                  Bind<&SinglePlayerExtraLifePopup::OnBtnWatchVideoAdClick>(this));
    SafeSubscribe(&Ticker::Instance(), Ticker::TickEvent, Bind<&SinglePlayerExtraLifePopup::UpdateTime>(this));
    Model().ExtraLifeGained += Bind<&SinglePlayerExtraLifePopup::OnExtraLifeGained>(this);
    if (canWatchVideo)
        AnalyticsUtilTracker::VideoAdOffered(VideoAdsModel::SinglePlayerNoLivesPlacement);
    timeForClosing = NTime::Now() + TimeSpan::FromSeconds(SinglePlayerExtraLifePopupSeconds);
    UpdateTime();
}

void SinglePlayerExtraLifePopup::HandleDestroy() {
    Model().ExtraLifeGained -= Bind<&SinglePlayerExtraLifePopup::OnExtraLifeGained>(this);
    MatchPopup::HandleDestroy();
}

void SinglePlayerExtraLifePopup::UpdateTime() {
    // Nobody loses the life that he has just paid for.
    if (Model().IsBuyingLife()) {
        timeForClosing = std::max(timeForClosing, NTime::Now() + TimeSpan::FromSeconds(1));
        return;
    }
    const TimeSpan left = timeForClosing - NTime::Now();
    if (left < TimeSpan()) {
        LeaveMatch();
        StaticEventDispatcher().Dispatch(ExitExtraLife);
        Close(true);
        return;
    }
    timer->SetText(TimeUtilsZu::GetRemainingTimeWithSpaces(left));
}

void SinglePlayerExtraLifePopup::OnBtnBuyForGemsClick() {
    const std::optional<std::int64_t> price = Model().GemPriceForExtraLife();
    if (price && !ResourcesModel::Instance().HasEnough(CurrencyType::Gems, *price))
        NotEnoughResourcesPopup::Show(CurrencyType::Gems, nullptr, nullptr, true);
    else
        Model().BuyExtraLife();
}

void SinglePlayerExtraLifePopup::OnBtnWatchVideoAdClick() {
    Model().ExtraLivesGainedFromVideoAd(SingleplayerMatchModel::LivesOfVideo());
    TXAnalytics::TrackButtonClick("SinglePlayerExtraLifePopup", "watchVideo");
}

void SinglePlayerExtraLifePopup::OnClosePressed() {
    if (Model().IsBuyingLife())
        return;
    MatchPopup::OnClosePressed();
    LeaveMatch();
    StaticEventDispatcher().Dispatch(ExitExtraLife);
    AudioUtil::PostBackButtonPressed();
    PlayButtonClick();
    Close(true);
}
