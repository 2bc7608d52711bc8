#include "login/profile/UserPopup.h"

#include "core/text/NumbersUtil.h"
#include "login/profile/ChangeNamePopup.h"
#include "login/user/PlayerAvatar.h"
#include "login/user/SpriteNameConsts.h"
#include "login/user/UserModelTX.h"
#include "menu/header/MenuBackdrop.h"
#include "online/feedback/ButtonClick.h"
#include "platform/base/Format.h"
#include "ui/components/GuiUtil.h"
#include "ui/input/MouseEvents.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

using namespace Kavrin::Torvane;

DESCRIBE(UserInfoRenderer) {
    type.Base<BehaviourProxy>()
        PRIVATE_FIELDS(UserInfoRenderer, leftLabel, rightLabel, rightSprite);
}
DESCRIBE(UserPopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(UserPopup, dataRows, nameLabel, editNameButton, editNameButtonIcon, totalCoinsEarnedLabel,
                       avatar, playerInfoGroup, dataList, loadingGroup, noAnswer);
}

static std::string Grouped(std::int64_t number) {
    return Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators(number, ',');
}

void UserPopup::Show(std::int64_t userId) {
    const Ref<UserPopup> popup = GuiUtil::InstantiatePopup<UserPopup>(
        "UITemplates/Torvane/Popups/UserPopup/UserPopup", MenuBackdrop::Blurred());
    popup->ShowLoading(true);
    const auto fill = [popup](const UserInfoExtended& user, const UserStats& stats) {
        popup->ShowLoading(false);
        popup->Initialize(user, stats);
    };
    UserModelTX::Instance().GetUser(userId, Bind(popup.Get(), fill), Bind<&UserPopup::ShowNoAnswer>(popup.Get()));
    popup->DisplayPopup();
}

void UserPopup::ShowLoading(bool isLoading) {
    dataList->SetVisibleAndEnabled(!isLoading);
    playerInfoGroup->SetVisibleAndEnabled(!isLoading);
    loadingGroup->SetVisibleAndEnabled(isLoading);
}

void UserPopup::ShowNoAnswer() {
    loadingGroup->SetVisibleAndEnabled(false);
    noAnswer->SetVisibleAndEnabled(true);
}

void UserPopup::Initialize(const UserInfoExtended& user, const UserStats& stats) {
    userId = user.userInfo.userIdentity.userId;
    const bool isMe = userId == UserModelTX::Instance().UserId();
    editNameButton->SetClickable(isMe);
    editNameButtonIcon->SetVisibleAndEnabled(isMe);
    if (!std::exchange(isFilled, true))
        SafeSubscribe(editNameButton, MouseEvents::OnClick, Bind<&UserPopup::OnEditUsernameClicked>(this));
    avatar->Init(user.userInfo, false);
    nameLabel->SetText(user.userInfo.name);
    totalCoinsEarnedLabel->SetText(Grouped(user.trophiesTotal) + " {trd}");

    const std::int64_t played = stats.duelWon + stats.duelLost;
    const float rate = played ? std::ceil(float(stats.duelWon) / float(played) * 100) : 0;
    dataRows.at(0)->RightSprite()->SetSpriteName(SpriteNameConsts::OfDivision(user.currentDivision));
    dataRows[0]->RightSprite()->GetComponent<NComponent>()->SetVisible(true);
    dataRows.at(1)->RightLabel()->SetText(Grouped(played));
    dataRows.at(2)->RightLabel()->SetText(Grouped(stats.duelWon));
    dataRows.at(3)->RightLabel()->SetText(FormatInvariant("{0}%", int(rate)));
    dataRows.at(4)->RightLabel()->SetText(FormatInvariant("{0}/{1}", stats.currentWinningStreak, stats.maximalWinningStreak));
    dataRows.at(5)->RightLabel()->SetText(Grouped(stats.singlePlayerPersonalBest));
}

void UserPopup::OnCloseClicked() { TellButtonClick("userPopup", "close"); }

void UserPopup::Subscribe() {
    Popup::Subscribe();
    UserModelTX::Instance().UsernameUpdated += Bind<&UserPopup::OnUsernameUpdated>(this);
}

void UserPopup::Unsubscribe() {
    Popup::Unsubscribe();
    UserModelTX::Instance().UsernameUpdated -= Bind<&UserPopup::OnUsernameUpdated>(this);
}

void UserPopup::OnUsernameUpdated() {
    UserModelTX::Instance().GetUser(userId, Bind(this, [this](const UserInfoExtended& user, const UserStats&) {
                                        nameLabel->SetText(user.userInfo.name);
                                    }));
}

void UserPopup::OnEditUsernameClicked() {
    ChangeNamePopup::Show();
    TellButtonClick("userPopup", "editUsername");
}
