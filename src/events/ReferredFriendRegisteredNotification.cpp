#include "events/ReferredFriendRegisteredNotification.h"

#include "engine/debug/Commands.h"
#include "settings/localization/NLocalization.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/popups/PopupController.h"
#include "ui/render/text/UILabel.h"

#include <numeric>

DESCRIBE(ReferredFriendRegisteredNotification) {
    type.Base<SlidingNotice>()
        PRIVATE_FIELDS(ReferredFriendRegisteredNotification, titleLabel, descriptionLabel, amountOfLives);
    type COMMANDS(ReferredFriendRegisteredNotification, TestReferredFriendRegisteredNotification);
}

namespace {

struct ReferredFriendRegisteredNotificationData final : PopupController::PopupData {
    explicit ReferredFriendRegisteredNotificationData(std::vector<LifeFromReferral> friends) : Friends(std::move(friends)) {}

    void Show() override { ReferredFriendRegisteredNotification::ShowNotification(Friends); }
    bool IsValid() const override { return true; }

    const std::vector<LifeFromReferral> Friends;
};

} // namespace

void ReferredFriendRegisteredNotification::Show(const std::vector<LifeFromReferral>& friends) {
    if (const auto& queue = PopupController::Instance())
        queue->ShowPopup(MakePtr<ReferredFriendRegisteredNotificationData>(friends));
}

void ReferredFriendRegisteredNotification::ShowNotification(const std::vector<LifeFromReferral>& friends) {
    const auto notice = GuiUtil::InstantiatePopup<ReferredFriendRegisteredNotification>(
        "UITemplates/Torvane/Events/ReferredFriendRegisteredNotification");
    notice->Fill(friends);
    notice->DisplayPopup();
    notice->StartRoutine(notice->ComeAndGo(3.5f));
}

void ReferredFriendRegisteredNotification::TestReferredFriendRegisteredNotification() {
    ShowNotification({{.referral = {.userIdentity = {.userId = 17}, .name = "Vikram"}, .amount = 1}});
}

void ReferredFriendRegisteredNotification::Fill(const std::vector<LifeFromReferral>& friends) {
    const int lives = std::accumulate(friends.begin(), friends.end(), 0,
                                      [](int sum, const LifeFromReferral& life) { return sum + life.amount; });
    const auto say = [](const Ref<NLabel>& label, const char* key, const std::string& value) {
        label->SetLocalizationMethod([key, value] { return NLocalization::Get(key, {value}); });
    };
    if (friends.size() > 1) {
        say(titleLabel, "referredFriendRegistered_title_more_lives", std::to_string(lives));
        say(descriptionLabel, "referredFriendRegistered_description_more_lives", std::to_string(friends.size()));
    } else {
        say(titleLabel, "referredFriendRegistered_title_one_life", {});
        say(descriptionLabel, "referredFriendRegistered_description_one_life", friends.front().referral.name);
    }
    amountOfLives->Label()->SetText("[87fadc]+[-][b]" + std::to_string(lives) + "[/b]");
}
