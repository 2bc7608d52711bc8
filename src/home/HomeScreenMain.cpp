#include "home/HomeScreenMain.h"

#include "core/text/NumbersUtil.h"
#include "events/EventsModel.h"
#include "home/widgets/EventWidgetController.h"
#include "home/widgets/OfferWidgetController.h"
#include "login/user/PlayerAvatar.h"
#include "login/user/SpriteNameConsts.h"
#include "squad/packs/HomePacks.h"
#include "store/rewards/CashbackModel.h"
#include "ui/controls/NLabel.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(HomeScreenMain) {
    type.Base<NGroup>()
        FIELDS(HomeScreenMain, BtnPlay, Packs, OfferHolder)
        PRIVATE_FIELDS(HomeScreenMain, EventHolder, UserAvatar, trophiesCount, divisionSprite, devisionDescription);
}

void HomeScreenMain::Initialize(const Kavrin::Torvane::UserInfoExtended& me) {
    SetVisibleAndEnabled(true);
    UserAvatar->Init(me.userInfo, true);
    trophiesCount->Label()->SetText(
        "{trw} " + Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators(me.trophiesTotal, ','));
    divisionSprite->SetSpriteName(SpriteNameConsts::OfDivision(me.currentDivision));
    devisionDescription->SetKeyTemplate("divisions_name_" + std::to_string(me.currentDivision));
    SetupEventNotification(EventsModel::Instance().ActiveEvents);
    UpdateCashBack(CashbackModel::Instance().Data);
}

void HomeScreenMain::UpdateCashBack(const Ptr<CashbackEvent>& event) { EventHolder->UpdateCashBack(event); }

void HomeScreenMain::SetupEventNotification(const std::optional<std::vector<Ptr<EventInfo>>>& activeEvents) {
    const bool isAnyOpen = activeEvents && std::any_of(activeEvents->begin(), activeEvents->end(),
                                                       [](const Ptr<EventInfo>& event) { return !event->IsFinished(); });
    EventHolder->UpdateEventInfo(isAnyOpen ? activeEvents->front() : nullptr);
}
