#include "home/menu/HomeScreen.h"

#include "core/text/NumbersUtil.h"
#include "home/menu/OpenPitch.h"
#include "home/notifications/NotificationData.h"
#include "login/user/PlayerAvatar.h"
#include "login/user/UserModelTX.h"
#include "online/feedback/ButtonClick.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/SquadModel.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/render/images/UISprite.h"

DESCRIBE(HomeScreen) {
    type.Base<BaseScreen>()
        .PrivateField("UserAvatar", &HomeScreen::userAvatar)
        .PrivateField("trophiesCount", &HomeScreen::trophiesCount)
        .PrivateField("divisionSprite", &HomeScreen::divisionSprite)
        .PrivateField("devisionDescription", &HomeScreen::divisionName)
        .PrivateField("BtnPlay", &HomeScreen::btnPlay);
}
DESCRIBE(EmptyScreen) { type.Base<BaseScreen>().PrivateField("screenType", &EmptyScreen::screenType); }

Ptr<NotificationData> HomeScreen::NotificationData() const { return ::NotificationData::Empty(); }

void HomeScreen::OnStart() {
    BaseScreen::OnStart();
    SafeSubscribe(Ref<IEventDispatcher>(btnPlay), MouseEvents::OnClick, Bind<&HomeScreen::Play>(this));
}

void HomeScreen::Initialize(const NavigationInstructions&) {
    ShowPlayer();
    ExecuteActionsForScreenStart(int(Type::Home));
}

void HomeScreen::ShowPlayer() {
    const auto& me = UserModelTX::Instance().Me();
    if (!me)
        return;
    userAvatar->Init(me->userInfo, true);
    trophiesCount->Label()->SetText(
        "{trw} " + Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators(me->trophiesTotal, ','));
    divisionSprite->SetSpriteName("divisions_icon_" + std::to_string(me->currentDivision));
    divisionName->SetKeyTemplate("divisions_name_" + std::to_string(me->currentDivision));
}

void HomeScreen::Play() {
    OpenPitch();
    TellButtonClick("mainMenu", "play");
}

Ptr<NotificationData> EmptyScreen::NotificationData() const {
    Ptr<::NotificationData> news;
    if (screenType == Type::Squad)
        news = SquadModel::Instance().GetNotificationData();
    if (screenType == Type::Balls)
        news = BallsModel::Instance().GetNotificationData();
    return news ? news : ::NotificationData::Empty();
}
