#include "squad/cards/PlayerPopup.h"

#include "analytics/tracking/TXAnalytics.h"
#include "online/feedback/ButtonClick.h"
#include "online/models/ResourcesModel.h"
#include "settings/localization/NLocalization.h"
#include "squad/cards/CardUpgradePopup.h"
#include "squad/cards/OnePlayerContent.h"
#include "squad/cards/SquadModel.h"
#include "store/shop/NotEnoughResourcesPopup.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/popups/Toaster.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(PlayerPopup) {
    type.Base<MoneyPopup>()
        PRIVATE_FIELDS(PlayerPopup, selectedPlayer, playerContent, compareStatsGroup, lblStat1, lblStat2, lblStat3,
                       bonusPointsGroup, card, onlyPlayer);
}

void PlayerPopup::Show(const Ptr<::Player>& tapped, const Ptr<::Player>& selectedOfZone) {
    Open<PlayerPopup>("UITemplates/Torvane/Popups/PlayerPopup/PlayerPopup",
                      [&](PlayerPopup& popup) { popup.Initialize(tapped, selectedOfZone ? selectedOfZone : tapped); });
}

void PlayerPopup::Initialize(const Ptr<::Player>& tapped, const Ptr<::Player>& selectedOfZone) {
    Player = selectedOfZone;
    SelectedPlayer = tapped;
    const bool isComparison = Player != SelectedPlayer;
    if (!isComparison) {
        const Ref<NGroup> place = selectedPlayer->Parent();
        DestroyImmediate(&selectedPlayer->GetSceneObject());
        selectedPlayer = place->InstantiateChild(onlyPlayer);
    }
    const float frame = card->Height() - playerContent->Height();
    for (const Ref<OnePlayerContent>& content : {playerContent, selectedPlayer}) {
        SafeSubscribe(content, OnePlayerContent::SelectPlayer, Bind<&PlayerPopup::OnSelectPlayer>(this));
        SafeSubscribe(content, OnePlayerContent::UpgradePlayer, Bind<&PlayerPopup::OnUpgradePlayer>(this));
    }
    ShowCaptions(isComparison);
    playerContent->SetVisibleEnabledAndIncludeInLayout(isComparison);
    if (isComparison)
        playerContent->Initialize(Player, true, false);
    selectedPlayer->SetVisibleEnabledAndIncludeInLayout(true);
    selectedPlayer->Initialize(SelectedPlayer, isComparison, isComparison);
    // The window is as high as what is in it.
    card->SetHeight(selectedPlayer->Height() + frame);
    selectedPlayer->Parent()->ForceResize();
}

// Between two cards stand the names of what is compared.
void PlayerPopup::ShowCaptions(bool isComparison) {
    if (Player->Zone() == ZoneType::Goalkeeper) {
        bonusPointsGroup->SetVisible(false);
        compareStatsGroup->SetHeight(compareStatsGroup->Height() - bonusPointsGroup->Height());
        compareStatsGroup->Parent()->ForceResize();
    }
    compareStatsGroup->SetVisible(isComparison);
    const std::vector<Stat>& stats = Player->Stats();
    const std::array captions = {lblStat1, lblStat2, lblStat3};
    for (std::size_t i = 0; i < std::min(captions.size(), stats.size()); ++i)
        captions[i]->SetText(NLocalization::Get("stat_" + std::to_string(int(stats[i].typeId)) + "_uppercase"));
}

void PlayerPopup::OnSelectPlayer(EventManager::EventArgs& args) {
    TXAnalytics::TrackButtonClick("playerPopup", "playerSelected");
    const Ref<OnePlayerContent> content = args.OriginalTarget().As<OnePlayerContent>();
    SquadModel::Instance().SelectPlayer(*content->Player(), Bind(this, [this, content](bool isSelected) {
                                            if (isSelected)
                                                return Close();
                                            HandleRefusal(*content);
                                        }));
}

void PlayerPopup::OnUpgradePlayer(EventManager::EventArgs& args) {
    TXAnalytics::TrackButtonClick("playerPopup", "upgradePlayer");
    const Ref<OnePlayerContent> content = args.OriginalTarget().As<OnePlayerContent>();
    const Ptr<::Player> oldState = content->Player();
    if (!ResourcesModel::Instance().HasEnough(CurrencyType::Coins, oldState->UpgradePrice())) {
        TXAnalytics::TrackButtonClick("playerPopup", "upgradePlayer_not_enough_coins");
        Close();
        NotEnoughResourcesPopup::Show(CurrencyType::Coins);
        return;
    }
    content->UpgradeStarted();
    const auto onDone = [this, oldState, content](const Ptr<::Player>& newState) {
        if (!newState)
            return HandleRefusal(*content);
        CardUpgradePopup::Show(oldState, newState);
        Close(true);
    };
    SquadModel::Instance().UpgradePlayer(*oldState, Bind(this, onDone), true);
}

void PlayerPopup::HandleRefusal(OnePlayerContent& content) {
    content.AllowChoice();
    Toaster::ToastLocalized("linking_error_server_error");
}

void PlayerPopup::OnClosePressed() {
    Popup::OnClosePressed();
    TellButtonClick("playerPopup", "close");
}
