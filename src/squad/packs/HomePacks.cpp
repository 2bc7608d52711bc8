#include "squad/packs/HomePacks.h"

#include "engine/timers/Ticker.h"
#include "online/feedback/ButtonClick.h"
#include "settings/localization/NLocalization.h"
#include "settings/localization/TimeUtilsZu.h"
#include "squad/balls/BallMeshComponent.h"
#include "squad/balls/BallsModel.h"
#include "squad/packs/PackOpeningPopup.h"
#include "store/rewards/RewardsModel.h"
#include "store/videos/VideoAdsService.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NComponent6D.h"
#include "ui/controls/ButtonZu.h"
#include "ui/controls/bars/NProgressBar.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/popups/Toaster.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Util::EngineLib::Ticker;

DESCRIBE(HomePacks) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(HomePacks, BallSpot, BallContainer, FreePackGroup, FreePackBackground, FreePackTimer, FreePackTimerGroup,
                       OpenFreePack, FreePackGlow, FreePack1, FreePack2, GoalsPackGroup, GoalPackBackground,
                       GoalsPackProgressLabel, GoalsPackProgress, GoalsPackHint, CollectButton, GoalPackTimer,
                       GoalPackTimerGroup, GoalPackGlow, GoalPackParticleHolder, GoalPackIcon, MatchPackRenderers);
}

void HomePacks::OnStart() {
    NGroup::OnStart();
    const auto listen = [this](IEventDispatcher* source, EventType event, Action handler) {
        SafeSubscribe(source, event, std::move(handler));
    };
    listen(FreePackGroup.Get(), MouseEvents::OnClick, Bind<&HomePacks::OnClaimFreePackClicked>(this));
    listen(GoalsPackGroup.Get(), MouseEvents::OnClick, Bind<&HomePacks::OnClaimGoalPackClicked>(this));
    SafeSubscribe(GoalsPackHint, MouseEvents::OnClick, Bind(this, [](EventArgs& args) {
        args.Consume(); // the pack itself stays as it is
        Toaster::ToastLocalized("home_goal_pack_toast");
    }));
    listen(&BallsModel::Instance(), BallsModel::BallsUpdated, Bind<&HomePacks::SetupBall>(this));
    listen(&NLocalization::Instance(), NLocalization::LanguageChanged, Bind<&HomePacks::Refresh>(this));
    listen(&Ticker::Instance(), Ticker::TickEvent, Bind<&HomePacks::UpdateFreePackTime>(this));
    listen(&Ticker::Instance(), Ticker::TickEvent, Bind<&HomePacks::UpdateGoalPackTime>(this));
    for (const Ref<HomeScreenMatchPackRenderer>& slot : MatchPackRenderers) {
        listen(slot.Get(), HomeScreenMatchPackRenderer::StartPackOpening, Bind<&HomePacks::HideBall>(this));
        listen(slot.Get(), HomeScreenMatchPackRenderer::FinishedPackOpening, Bind<&HomePacks::ShowBall>(this));
    }
    listen(&Popup::StaticEventDispatcher(), PackOpeningPopup::PackOpeningPopupClosing, Bind<&HomePacks::ShowBall>(this));
    SafeSubscribe(RewardsModel::Instance().OnMatchPacksRefreshed, Bind<&HomePacks::RefreshMatchPacks>(this));
    Refresh();
}

void HomePacks::Refresh() {
    SetupBall();
    UpdateFreePackTime();
    UpdateGoalPackTime();
    RefreshMatchPacks();
}

// On a wide screen the goal is larger: a smaller ball leaves the keeper to be seen.
void HomePacks::FitBall() {
    const float scale = std::min(1.0f, Height() / Width() * 800 / 1422);
    BallSpot->Layout()->SetLayoutScale(scale);
    BallSpot->NComponent::Resize(Dimension(420 * scale, 0), Dimension(272 * scale, 0));
    ForceResize();
}

void HomePacks::SetupBall() {
    if (!ballComponent) {
        FitBall();
        ballComponent = BallMeshComponent::AddToGroup(BallContainer, true);
    }
    const Ptr<BallInfo> ball = BallsModel::Instance().SelectedBall();
    ballComponent->SetBallType(ball ? ball->typeId : BallType::Default, true);
}

static void ShowAsReady(const Ref<NComponent>& pack, bool isReady) {
    pack->Widget()->SetGrayOut(isReady ? 0 : 1);
    pack->SetAlpha(isReady ? 1 : 0.7f);
}

void HomePacks::UpdateFreePackTime() {
    const Ptr<FreeGiftRewardInfo>& packs = RewardsModel::Instance().FreeGiftReward;
    if (!packs || packs->rewardPack.empty())
        return;
    const FreePackInfo& first = *packs->rewardPack.front();
    const FreePackInfo& second = *packs->rewardPack.back();
    const bool isReady = first.IsReady() || second.IsReady();
    FreePackGroup->SetClickable(isReady);
    FreePackTimerGroup->SetVisible(!isReady);
    OpenFreePack->SetVisible(isReady);
    FreePackGlow->SetVisible(isReady);
    FreePackBackground->SetSpriteName(isReady ? "pack_slot_ready" : "pack_sot_in_progress");
    FreePackTimer->SetText("{tw} " + TimeUtilsZu::GetRemainingTimeWithSpaces(std::min(first.TimeLeft(), second.TimeLeft())));
    ShowAsReady(FreePack1, first.IsReady());
    ShowAsReady(FreePack2, second.IsReady());
}

void HomePacks::UpdateGoalPackTime() {
    const Ptr<GoalGiftRewardInfo>& pack = RewardsModel::Instance().GoalGiftReward;
    if (!pack)
        return;
    const bool isAvailable = pack->TimeLeft() <= TimeSpan();
    const bool isReady = isAvailable && pack->goalsCollected >= pack->goalsRequired;
    GoalPackTimerGroup->SetVisible(!isAvailable);
    GoalPackTimer->SetText("{tw} " + TimeUtilsZu::GetRemainingTimeWithSpaces(pack->TimeLeft()));
    CollectButton->SetVisible(isReady);
    GoalsPackGroup->SetClickable(isReady);
    GoalPackGlow->SetVisible(isReady);
    if (isReady && !GoalPackParticleHolder->HasContent())
        GoalPackParticleHolder->InstantiateTemplate("GoalPackParticle");
    else if (!isReady && GoalPackParticleHolder->HasContent())
        GoalPackParticleHolder->DeleteContent();
    GoalPackBackground->SetSpriteName(isReady ? "pack_slot_ready" : "pack_sot_in_progress");
    ShowAsReady(GoalPackIcon, isReady);
    GoalsPackProgress->SetVisible(isAvailable && !isReady);
    GoalsPackHint->SetVisibleAndEnabled(isAvailable && !isReady);
    GoalsPackProgressLabel->SetText(
        NLocalization::Get("packs_goal_progress_label", {std::to_string(pack->goalsCollected), std::to_string(pack->goalsRequired)}));
    const float share = pack->goalsRequired > 0 ? float(pack->goalsCollected) / float(pack->goalsRequired) : 1;
    GoalsPackProgress->SetPosition(std::min(share, 1.0f));
    const bool hasVideo = VideoAdsService::Instance().HasVideoAdReady(VideoAdsModel::GoalPackPlacement);
    const char* const face = hasVideo ? "purple_button_small" : "yellow_button_small";
    CollectButton->Background()->Sprite()->SetSpriteName(face);
    CollectButton->MainLabel()->Label()->SetStyle(ButtonZu::StyleOfWordsOn(face));
    CollectButton->MainLabel()->Label()->SetText(NLocalization::Get("loginRewardPopup_btnCollect") +
                                                 (hasVideo ? " {videoAdOrange}" : ""));
}

void HomePacks::RefreshMatchPacks() {
    const RewardsModel& rewards = RewardsModel::Instance();
    for (const RoutineHandle& animation : std::exchange(matchPackAnimations, {}))
        StopRoutine(animation);
    for (std::size_t i = 0; i < MatchPackRenderers.size(); ++i) {
        const Ptr<MatchPackInfo> pack = i < rewards.MatchPacks.size() ? rewards.MatchPacks[i] : nullptr;
        MatchPackRenderers[i]->Initialize(pack);
        MatchPackRenderers[i]->LayoutSettings()->BottomOffset.SetAbsolute(0);
        const Ref<NGroup> slot = MatchPackRenderers[i];
        if (!pack || rewards.IsAnyPackUnlocking()) {
            GuiUtil::RemovePanel(slot);
            continue;
        }
        if (!slot->HasPanelAddon()) // as it moves, nothing else is drawn anew
            GuiUtil::SetPanel(slot, GuiUtil::GetSensibleDepthFor(*slot), false);
        matchPackAnimations.push_back(StartRoutine(MatchPackRenderers[i]->AnimatePulsing()));
    }
    if (!MatchPackRenderers.empty())
        MatchPackRenderers.front()->Parent()->ForceResize();
}

// The ball hides at once, and comes back also when nothing was given.
void HomePacks::Opened(const Ref<NGroup>& slot, PackType type, const std::optional<OpenedPack>& opened) {
    slot->NComponent::SetEnabled(true);
    UpdateFreePackTime();
    UpdateGoalPackTime();
    if (opened) {
        PackOpeningPopup::Show(type, *opened, Bind(this, [this, type] { Done(type); }));
        return;
    }
    Toaster::ToastLocalized("linking_error_server_error");
    Done(type);
}

void HomePacks::Done(PackType type) {
    ShowBall();
    if (type == PackType::Free)
        Dispatch(FreePackDone);
}

void HomePacks::OnClaimFreePackClicked() {
    PlayButtonClick();
    Dispatch(ClaimingFreePack);
    HideBall();
    FreePackGroup->NComponent::SetEnabled(false);
    RewardsModel::Instance().ClaimFreeGiftReward(
        Bind(this, [this](const std::optional<OpenedPack>& opened) { Opened(FreePackGroup, PackType::Free, opened); }));
}

void HomePacks::OnClaimGoalPackClicked() {
    PlayButtonClick();
    HideBall();
    GoalsPackGroup->NComponent::SetEnabled(false);
    if (!VideoAdsService::Instance().HasVideoAdReady(VideoAdsModel::GoalPackPlacement))
        return ClaimGoalPack(std::nullopt);
    VideoAdsService::Instance().PlayVideoForGoalPack(Bind(this, [this](const std::optional<VideoWatchedInfo>& video) {
        if (video)
            return ClaimGoalPack(video);
        Toaster::ToastLocalized("goalPack_videoAd_failed");
        GoalsPackGroup->NComponent::SetEnabled(true);
        Done(PackType::Goal);
    }));
}

void HomePacks::ClaimGoalPack(const std::optional<VideoWatchedInfo>& video) {
    RewardsModel::Instance().ClaimGoalPackReward(
        Bind(this, [this](const std::optional<OpenedPack>& opened) { Opened(GoalsPackGroup, PackType::Goal, opened); }), video);
}
