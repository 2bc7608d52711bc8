#pragma once

#include "engine/components/BehaviourProxy.h"
#include "records/store/PromotionInfo.h"

class HomeScreen;

// Opens new offers by itself in the menu, each once in a day, as soon as their pictures are there.
class PromotionOfferNotifier final : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher {
public:
    // Days since the offer began.
    static int GetWholeDaySincePromotionStarted(const PromotionInfo& promotion);
    static bool IsMaxTimesPopupShouldBeOpenedReached(const PromotionInfo& promotion);

protected:
    void HandleStart() override;

private:
    using EventArgs = Kavrin::Util::EventManagement::EventManager::EventArgs;

    void OnPromotionsUpdated();
    void ShowRandomAvailablePromotion();
    void OnResourcesFetched(EventArgs& args);
    void NotifyUserAboutPromotion(const Ptr<PromotionInfo>& promotion);

    Ref<HomeScreen> homeScreen; // whose new players are shown an offer after their first pack
    Ptr<Kavrin::Util::EngineLib::NTimer::ITimerInfo> timer;
    Ptr<PromotionInfo> nextPromotionToShow; // its pictures are on their way

    REFLECTED(PromotionOfferNotifier);
};
