#pragma once

#include "menu/SlidingNotice.h"
#include "records/events/EventInfo.h"

class NLabel;

// Friends whom the player has invited are there, and brought him lives.
class ReferredFriendRegisteredNotification final : public SlidingNotice {
public:
    // When nothing else is open.
    static void Show(const std::vector<LifeFromReferral>& friends);
    static void ShowNotification(const std::vector<LifeFromReferral>& friends);
    static void TestReferredFriendRegisteredNotification();

private:
    void Fill(const std::vector<LifeFromReferral>& friends);

    Ref<NLabel> titleLabel;
    Ref<NLabel> descriptionLabel;
    Ref<NLabel> amountOfLives;

    REFLECTED(ReferredFriendRegisteredNotification);
};
