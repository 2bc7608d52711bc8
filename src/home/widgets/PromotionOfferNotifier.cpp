#include "home/widgets/PromotionOfferNotifier.h"

#include "analytics/tracking/TXAnalytics.h"
#include "content/downloads/ResourceFetcher.h"
#include "core/extensions/ListExtensions.h"
#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "engine/preferences/PreferenceVariables.h"
#include "home/HomeScreen.h"
#include "login/user/UserModelTX.h"
#include "online/models/TutorialModel.h"
#include "platform/base/Format.h"
#include "records/store/ReportedOffer.h"
#include "store/offers/PromotionModel.h"
#include "store/offers/PromotionsPopup.h"

using Kavrin::Util::BaseLib::NTime;
using Kavrin::Util::BaseLib::TimeUtils;
using Kavrin::Util::EngineLib::PreferenceVariables;

DESCRIBE(PromotionOfferNotifier) {
    type.Base<BehaviourProxyEventDispatcher>().PrivateField("homeScreen", &PromotionOfferNotifier::homeScreen);
}

int PromotionOfferNotifier::GetWholeDaySincePromotionStarted(const PromotionInfo& promotion) {
    const auto passed = float(TimeUtils::ToEpochTimestamp(NTime::UtcNow()) - promotion.StartTime);
    return std::max(0, int(std::floor(passed / float(TimeUtils::MilisecondsInDay))));
}

// How often it has opened today.
static auto& NumberOfTimesOpened(const PromotionInfo& promotion) {
    return PreferenceVariables::GetInt(FormatInvariant("Promotion_{0}_{1}_popup_{2}", promotion.DealId, UserModelTX::Instance().UserId(),
                                                       PromotionOfferNotifier::GetWholeDaySincePromotionStarted(promotion)),
                                       true);
}

bool PromotionOfferNotifier::IsMaxTimesPopupShouldBeOpenedReached(const PromotionInfo& promotion) {
    return NumberOfTimesOpened(promotion).Value() > 0;
}

void PromotionOfferNotifier::HandleStart() {
    BehaviourProxyEventDispatcher::HandleStart();
    const PromotionModel::Promotions latest = PromotionModel::Instance().LatestActivePromotions();
    if (std::none_of(latest.begin(), latest.end(),
                     [](const Ptr<PromotionInfo>& one) { return IsMaxTimesPopupShouldBeOpenedReached(*one); }))
        OnPromotionsUpdated();
    SafeSubscribe(&PromotionModel::Instance(), PromotionModel::PromotionsUpdated,
                  Bind<&PromotionOfferNotifier::OnPromotionsUpdated>(this));
    SafeSubscribe(homeScreen, HomeScreen::TutorialPackOpeningFinished,
                  Bind<&PromotionOfferNotifier::ShowRandomAvailablePromotion>(this));
}

void PromotionOfferNotifier::OnPromotionsUpdated() {
    Kavrin::Util::EngineLib::NTimer::TerminateAndClear(timer, false); // one offer at a time
    timer = InvokeAfterSeconds(1, Bind<&PromotionOfferNotifier::ShowRandomAvailablePromotion>(this));
}

void PromotionOfferNotifier::ShowRandomAvailablePromotion() {
    if (!TutorialModel::Instance().AllTutorialsFinished())
        return;
    PromotionModel::Promotions latest = PromotionModel::Instance().LatestActivePromotions();
    std::erase_if(latest, [](const Ptr<PromotionInfo>& one) { return IsMaxTimesPopupShouldBeOpenedReached(*one); });
    nextPromotionToShow = Kavrin::Util::BaseLib::ListExtensions::GetRandom(latest);
    if (!nextPromotionToShow)
        return;
    SafeSubscribe(&ResourceFetcher::Instance(), ResourceFetcher::ResourcesFetched,
                  Bind<&PromotionOfferNotifier::OnResourcesFetched>(this));
    ResourceFetcher::Instance().RequestResources(nextPromotionToShow->AllImageUrls(), nextPromotionToShow.Get());
}

void PromotionOfferNotifier::OnResourcesFetched(EventArgs& args) {
    if (nextPromotionToShow && dynamic_cast<const ResourceFetcher::ResourcesFetchedEventArgs&>(args).IsSameContext(nextPromotionToShow.Get()))
        NotifyUserAboutPromotion(std::exchange(nextPromotionToShow, nullptr));
}

void PromotionOfferNotifier::NotifyUserAboutPromotion(const Ptr<PromotionInfo>& promotion) {
    ResourceFetcher::Instance().Unsubscribe(ResourceFetcher::ResourcesFetched, Bind<&PromotionOfferNotifier::OnResourcesFetched>(this));
    if (IsMaxTimesPopupShouldBeOpenedReached(*promotion))
        return;
    PromotionsPopup::Show(promotion, PromotionsPopup::ByItself);
    auto& opened = NumberOfTimesOpened(*promotion);
    opened.SetValue(opened.Value() + 1);
    TXAnalytics::PromotionOfferShow(PromotionsPopup::ByItself, *promotion);
    TXAnalytics::PromotionOfferOpen(PromotionsPopup::ByItself, *promotion);
}
