#include "events/freekick/FreeKickMatchFinishedPopup.h"

#include "core/logger/NLog.h"
#include "engine/debug/Commands.h"
#include "online/feedback/ButtonClick.h"
#include "settings/game/VisualSettings.h"
#include "squad/packs/PackUtil.h"
#include "store/shop/PaymentCompletedHelper.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/render/images/UITexture.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(FreeKickPackRewardItemRenderer) {
    type.Base<NRendererOf<WonPacks>>()
        PRIVATE_FIELDS(FreeKickPackRewardItemRenderer, title, description, image);
}
DESCRIBE(FreeKickMatchFinishedPopup) {
    type.Base<MatchPopup>()
        .PrivateField("backgroundTextureWhenPackAnimationsIsOpened",
                      &FreeKickMatchFinishedPopup::backgroundTextureWhenPackAnimationsIsOpened)
        PRIVATE_FIELDS(FreeKickMatchFinishedPopup, claimButton, lstRewards, onlyPack, popupGroup, lblBtnClaim,
                       lblDescription, coach);
    type COMMANDS(FreeKickMatchFinishedPopup, FreeKickMatchFinishedPopupShowTest,
                                              FreeKickMatchFinishedPopupShowTestWithNoRewards);
}

void FreeKickMatchFinishedPopup::Show(const std::vector<PackInfo>& rewards) {
    instance = Open<FreeKickMatchFinishedPopup>(
        "UITemplates/Torvane/Popups/EventPopups/FreeKickMatchFinishedPopup/FreeKickMatchFinishedPopup",
        [&](FreeKickMatchFinishedPopup& popup) { popup.Initialize(rewards); });
    LeaveMatch();
}

void FreeKickMatchFinishedPopup::FreeKickMatchFinishedPopupShowTest() {
    const auto pack = [](PackType type) {
        return PackInfo{.typeId = type, .level = 1, .subType = 1, .eliteCards = 2, .legendCards = 3};
    };
    std::vector<PackInfo> rewards(5, pack(PackType::Emerald));
    rewards.push_back(pack(PackType::Quartz));
    Show(rewards);
}

void FreeKickMatchFinishedPopup::FreeKickMatchFinishedPopupShowTestWithNoRewards() { Show({}); }

void FreeKickMatchFinishedPopup::OnStart() {
    MatchPopup::OnStart();
    SafeSubscribe(claimButton, MouseEvents::OnClick, Bind<&FreeKickMatchFinishedPopup::OnClaimClicked>());
}

void FreeKickMatchFinishedPopup::Initialize(const std::vector<PackInfo>& rewards) {
    const bool hasWon = !rewards.empty();
    lblBtnClaim->SetKeyTemplate(hasWon ? "free_kick_match_finished_button_open_packs" : "free_kick_match_finished_button_continue");
    lblDescription->SetKeyTemplate(hasWon ? "free_kick_match_finished_description" : "free_kick_match_finished_no_reward_description");
    lblDescription->Label()->SetPivot(hasWon ? Pivot::Top : Pivot::Center);
    TitleLabel()->SetKeyTemplate(hasWon ? "singleMatchReward_title" : "free_kick_match_finished_no_reward_title");
    lstRewards->SetVisibleEnabledAndIncludeInLayout(hasWon);
    backgroundTextureWhenPackAnimationsIsOpened->SetVisible(hasWon); // it belongs to winning already
    coach->SetVisible(!hasWon);
    if (!hasWon)
        return;
    std::vector<WonPacks> rows;
    for (const PackInfo& pack : rewards) {
        auto row = std::find_if(rows.begin(), rows.end(), [&](const WonPacks& one) { return one.Info.typeId == pack.typeId; });
        if (row == rows.end())
            row = rows.insert(rows.end(), {pack, 0});
        ++row->Count;
    }
    constexpr std::size_t RowsOfLowBody = 2;
    constexpr float LowBody = 750, HighBody = 1179;
    popupGroup->SetHeight(Dimension::ScaledPixelsToReal(rows.size() <= RowsOfLowBody ? LowBody : HighBody));
    popupGroup->Parent()->ForceResize();
    if (rows.size() == 1)
        lstRewards->SetRendererTemplate(onlyPack);
    lstRewards->SetDataProvider(rows);
}

void FreeKickMatchFinishedPopup::OnClaimClicked() {
    TellButtonClick("FreeKickMatchFinishedPopup", "btnClaim");
    StaticEventDispatcher().Dispatch(FinishMatch);
}

void FreeKickMatchFinishedPopup::ClaimRewards(const StateBeforePayment& before, const StateAfterPayment& after,
                                              Callback<void()> onDone) {
    if (!instance) {
        NLog::Logger().Error("Trying to display claim rewards for FreeKickMatch but FreeKickMatchFinishedPopup is not opened");
        if (onDone)
            onDone();
        return;
    }
    const bool hasPacks = !after.temporaryStates.empty();
    instance->backgroundTextureWhenPackAnimationsIsOpened->SetVisible(hasPacks);
    instance->popupGroup->Parent()->SetVisible(!hasPacks); // or it comes back after each pack
    PaymentCompletedHelper::ProcessOneStateAfterPayment(after, before, {}, Bind(&*instance, [onDone] {
                                                            instance->Close(true);
                                                            if (onDone) // at once, so that the menu is what follows the packs
                                                                onDone();
                                                        }));
}

void FreeKickPackRewardItemRenderer::DataChanged(const WonPacks* item) {
    if (!item)
        return;
    title->SetLocalizationMethod([type = item->Info.typeId] { return PackUtil::GetUppercaseLocalizedName(type); });
    image->SetMainTexture(VisualSettings::LoadBigPackTexture(int(item->Info.typeId)));
    description->Label()->SetText("[46FFDA]x[-]" + std::to_string(item->Count));
}
