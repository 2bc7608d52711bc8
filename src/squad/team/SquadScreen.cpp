#include "squad/team/SquadScreen.h"

#include "analytics/tracking/TXAnalytics.h"
#include "platform/base/Format.h"
#include "squad/cards/PlayerPopup.h"
#include "squad/cards/SquadModel.h"
#include "squad/team/SquadScreenUI.h"

DESCRIBE(SquadScreen) { type.Base<BaseScreen>().Field("SquadUI", &SquadScreen::SquadUI); }

Ptr<NotificationData> SquadScreen::NotificationData() const { return SquadModel::Instance().GetNotificationData(); }

void SquadScreen::Initialize(const NavigationInstructions&) {
    const SquadModel& squad = SquadModel::Instance();
    SquadUI->Initialize(squad.SelectedPlayers(), squad.AllPlayers());
    if (std::exchange(isSubscribed, true))
        return;
    SafeSubscribe(this, PlayerRenderer::OpenPlayerPopup, Bind<&SquadScreen::OnOpenPlayerPopup>(this));
    for (const EventType change : {SquadModel::SelectedPlayersChanged, SquadModel::PlayerUpgraded})
        SafeSubscribe(&SquadModel::Instance(), change, Bind<&SquadScreen::UpdateView>(this));
}

void SquadScreen::UpdateView() {
    const SquadModel& squad = SquadModel::Instance();
    SquadUI->UpdateView(squad.SelectedPlayers(), squad.AllPlayers());
}

void SquadScreen::OnOpenPlayerPopup(EventArgs& args) {
    const Ref<PlayerRenderer> renderer = args.OriginalTarget().As<PlayerRenderer>();
    if (!renderer || !renderer->Player())
        return;
    const Ptr<Player> tapped = renderer->Player();
    const Ptr<Player> selected = SquadModel::Instance().GetSelectedPlayer(tapped->Zone());
    TXAnalytics::TrackButtonClick("squad",
                                  FormatInvariant("{0}{1}", tapped->Zone(), tapped == selected ? "" : "_comparison"));
    PlayerPopup::Show(tapped, selected);
}
