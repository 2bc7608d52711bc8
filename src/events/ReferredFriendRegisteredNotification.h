#pragma once

#include "records/events/EventInfo.h"
#include "ui/popups/Popup.h"

class NLabel;

// Friends whom the player has invited are there, and brought him lives. Slides in from the right and out again.
class ReferredFriendRegisteredNotification final : public Popup {
public:
    // When nothing else is open.
    static void Show(const std::vector<LifeFromReferral>& friends);
    static void ShowNotification(const std::vector<LifeFromReferral>& friends);
    static void TestReferredFriendRegisteredNotification();

private:
    void Fill(const std::vector<LifeFromReferral>& friends);
    Routine Slide();

    Ref<NLabel> titleLabel;
    Ref<NLabel> descriptionLabel;
    Ref<NLabel> amountOfLives;
    Ref<NGroup> content;

    REFLECTED(ReferredFriendRegisteredNotification);
};
