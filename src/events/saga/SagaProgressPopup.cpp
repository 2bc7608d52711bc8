#include "events/saga/SagaProgressPopup.h"

#include "analytics/tracking/TXAnalytics.h"
#include "core/text/NumbersUtil.h"
#include "engine/debug/Commands.h"
#include "events/saga/GetMoreLivesPopup.h"
#include "events/saga/SagaMatchModel.h"
#include "menu/header/Header.h"
#include "menu/scenes/SceneManagerTX.h"
#include "online/feedback/ButtonClick.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/NLocalization.h"
#include "store/videos/VideoAdsService.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/AlertPopupUtil.h"
#include "ui/popups/Toaster.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Torvane::SceneManagerTX;
namespace NumbersUtil = Kavrin::Util::BaseLib::NumbersUtil;

DESCRIBE(SagaProgressPopup) {
    type.Base<SagaPopup>()
        PRIVATE_FIELDS(SagaProgressPopup, titleLabel, prizeLabel, inviteButton, infoButton, amountOfLives, description,
                       finishedMessage, matchesList, freeBadge);
    type MEMBER_COMMANDS(SagaProgressPopup, ShowTest);
}
DESCRIBE(SagaProgressMatchRenderer) {
    type.Base<NRendererOf<Ptr<SagaProgressStage>>>()
        PRIVATE_FIELDS(SagaProgressMatchRenderer, nameLabel, numbersOfFinishedLabel, indexLabel, topGroup,
                       bottomSpriteGroup, playButton, now, lock, completedStateGroup, notCompletedStateGroup,
                       completedOverlay);
}

Ref<SagaProgressPopup> SagaProgressPopup::ShowImpl(const SagaProgressPopupData& data) {
    return Open<SagaProgressPopup>("SagaProgressPopup", data.Event);
}

void SagaProgressPopup::ShowTest() {
    const auto event =
        MakePtr<EventInfo>(EventInfo{.typeId = ::EventType::Saga, .endTimestamp = EventInfo::Now() + 1'323'000, .eventId = "2"});
    ShowImpl(SagaProgressPopupData(event))->OnSagaEventArrived(Sample(event, 3));
}

void SagaProgressPopup::OnStart() {
    SagaPopup::OnStart();
    SafeSubscribe(inviteButton, MouseEvents::OnClick, Bind<&SagaProgressPopup::OnInviteButtonClicked>(this));
    SafeSubscribe(infoButton, MouseEvents::OnClick, Bind<&SagaProgressPopup::OnInfoButtonClicked>(this));
    SagaEventModel::Instance().OnSagaLivesUpdated += Bind<&SagaProgressPopup::OnLivesUpdated>(this);
}

void SagaProgressPopup::HandleDestroy() {
    SagaPopup::HandleDestroy();
    SagaEventModel::Instance().OnSagaLivesUpdated -= Bind<&SagaProgressPopup::OnLivesUpdated>(this);
}

void SagaProgressPopup::OnSagaEventArrived(const Ptr<SagaEventWrapper>& saga) {
    const SagaStage* const playable = saga->PlayableStage();
    std::vector<Ptr<SagaProgressStage>> rows;
    for (const SagaStage& stage : saga->Stages())
        rows.push_back(MakePtr<SagaProgressStage>(SagaProgressStage{.Stage = stage,
                                                                   .EventId = Event->eventId,
                                                                   .CanBePlayed = playable == &stage,
                                                                   .OnPlayClickedCallback = Bind<&SagaProgressPopup::OnMatchPlayClicked>(this)}));
    SagaPopup::OnSagaEventArrived(saga);
    matchesList->SetDataProvider(rows);
    matchesList->FocusOnIndex(saga->PlayableStageIndex(), NScrollableList::FocusPosition::Center, false, false, 0.1f);
}

void SagaProgressPopup::OnLivesUpdated(Ptr<SagaEventWrapper> saga) {
    if (saga->Id() != Event->eventId)
        return;
    sagaEventWrapper = saga;
    UpdateView();
}

void SagaProgressPopup::ShowSaga(const SagaEventWrapper& saga) {
    const std::string type = Event->TypeName();
    titleLabel->SetKeyTemplate(TitleKey(*Event));
    description->SetKeyTemplate("event" + type + "_progress_reward_title");
    finishedMessage->SetKeyTemplate("event" + type + "_progress_finished_message");
    amountOfLives->Label()->SetText(LivesText(saga.Lives()));
    prizeLabel->Label()->SetText(GemsText("eventSaga_prize_pool_amount_v2", saga.PrizePool()));
    prizeLabel->Label()->ProcessTextImmediately();
    prizeLabel->Parent()->ForceResize();
    const bool isDone = saga.AreAllStagesPassed();
    amountOfLives->Parent()->SetVisibleEnabledAndIncludeInLayout(!isDone);
    inviteButton->SetVisibleEnabledAndIncludeInLayout(!isDone);
    finishedMessage->SetVisibleEnabledAndIncludeInLayout(isDone);
    finishedMessage->Parent()->ForceResize();
    constexpr const char* Placement = VideoAdsModel::FreeLivesInSagaEventPlacement;
    const VideoAdsService& videos = VideoAdsService::Instance();
    freeBadge->GetComponent<NComponent>()->SetVisibleAndEnabled(videos.HasVideoAdReady(Placement) && !videos.IsLimitReached(Placement));
}

void SagaProgressPopup::OnInviteButtonClicked() {
    TXAnalytics::TrackButtonClick("SagaProgressPopup", "inviteButton");
    const SagaEventMessage& saga = sagaEventWrapper->SagaEvent;
    GetMoreLivesPopup::Show(Event, saga.prices, saga.lives, saga.numberOfLivesReferralGives);
}

void SagaProgressPopup::OnInfoButtonClicked() {
    TellButtonClick("SagaProgressPopup", "infoButton");
    AlertPopupInfo info = AlertPopupInfo::OkPopup;
    info.Title = NLocalization::Get("eventSaga_prize_pool_info_title");
    info.Message = NLocalization::Get("eventSaga_prize_pool_info_message");
    AlertPopupUtil::Show(info);
}

void SagaProgressPopup::OnMatchPlayClicked(const SagaStage& stage) {
    if (sagaEventWrapper->Lives() < 1) {
        Toaster::ToastLocalized("eventSaga_outOfLives_popup_message");
        return;
    }
    SagaMatchModel::Instance().Play(Event->eventId, stage.id, Bind(&SagaMatchModel::Instance(), [](bool isStarted) {
                                        if (isStarted)
                                            SceneManagerTX::OpenBattleScene();
                                        else
                                            Toaster::ToastLocalized("Single_Match_Start_Failed_Toast");
                                    }));
}

// --- A stage ---

void SagaProgressMatchRenderer::OnStart() {
    NRendererOf::OnStart();
    SafeSubscribe(playButton, MouseEvents::OnClick, Bind<&SagaProgressMatchRenderer::OnPlayButton>(this));
}

void SagaProgressMatchRenderer::DataChanged(const Ptr<MyData>* item) {
    if (!item)
        return;
    const MyData& data = **item;
    indexLabel->Label()->SetText(std::to_string(Index() + 1));
    nameLabel->SetKeyTemplate("eventSaga_" + data.EventId + "_stage_" + std::to_string(data.Stage.id) + "_title");
    numbersOfFinishedLabel->Label()->SetText(NLocalization::Get(
        "eventSaga_players_finished", {NumbersUtil::NumberToStringWithSeparators(data.Stage.usersCompleted, ',')}));
    completedStateGroup->SetVisibleAndEnabled(data.Stage.completed);
    notCompletedStateGroup->SetVisibleAndEnabled(!data.Stage.completed);
    playButton->SetVisibleAndEnabled(data.CanBePlayed);
    now->SetVisible(data.CanBePlayed);
    const Color ink = VisualSettings::I()->DarkBlueText;
    for (const Ref<NLabel>& label : {indexLabel, nameLabel})
        label->Label()->SetColor(data.CanBePlayed ? ink : Color::White);
    numbersOfFinishedLabel->Label()->SetColor(data.CanBePlayed ? ink : Color(0.86f, 0.91f, 1));
    lock->SetVisible(!data.CanBePlayed);
    completedOverlay->SetVisibleEnabledAndIncludeInLayout(data.Stage.completed);
}

void SagaProgressMatchRenderer::OnPlayButton() {
    const Ptr<MyData>& data = *Item();
    TellButtonClick("sagaProgressPopup", "play" + std::to_string(data->Stage.id));
    if (data->OnPlayClickedCallback)
        data->OnPlayClickedCallback(data->Stage);
}
