#include "events/saga/SagaInMatchPopup.h"

#include "engine/debug/Commands.h"
#include "online/feedback/ButtonClick.h"
#include "settings/game/VisualSettings.h"
#include "ui/input/MouseEvents.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(SagaInMatchPopup) {
    type.Base<MatchPopup>()
        PRIVATE_FIELDS(SagaInMatchPopup, btnLabel, titleLabel, descriptionLabel, btnContinue, amountOfLives,
                       contentGroup, matchesList, ribbon);
    type MEMBER_COMMANDS(SagaInMatchPopup, TestShow);
}
DESCRIBE(SagaInMatchProgressRenderer) {
    type.Base<NRendererOf<SagaStageResult>>()
        PRIVATE_FIELDS(SagaInMatchProgressRenderer, lblTitle, checkmark, lblPosition, selectedState, overlayFinished);
}

void SagaInMatchPopup::Show(bool objectiveFullfiled, const Ptr<SagaEventWrapper>& saga) {
    Open<SagaInMatchPopup>("UITemplates/Torvane/Popups/EventPopups/SagaInMatchPopup/SagaInMatchPopup",
                           [&](SagaInMatchPopup& popup) { popup.Initialize(objectiveFullfiled, saga); });
    LeaveMatch();
}

void SagaInMatchPopup::TestShow(bool objectiveFullfiled, bool allCompleted, int seconds) {
    SagaEventMessage saga{.lives = 3};
    for (int id = 0; id < 12; ++id)
        saga.progressState.stages.push_back({.id = id, .completed = allCompleted});
    const auto event = MakePtr<EventInfo>(
        EventInfo{.typeId = ::EventType::Saga, .endTimestamp = EventInfo::Now() + std::int64_t(seconds) * 1000, .eventId = "2"});
    Show(objectiveFullfiled, MakePtr<SagaEventWrapper>(event, saga));
}

void SagaInMatchPopup::OnStart() {
    MatchPopup::OnStart();
    SafeSubscribe(btnContinue, MouseEvents::OnClick, Bind<&SagaInMatchPopup::OnContinueButtonClicked>(this));
}

void SagaInMatchPopup::Initialize(bool objectiveFullfiled, const Ptr<SagaEventWrapper>& saga) {
    sagaEventWrapper = saga;
    successfulOutcome = objectiveFullfiled;
    ribbon->SetSpriteName(successfulOutcome ? "title_ribbon" : "title ribbon"); // one is gold, the other blue
    titleLabel->Label()->SetColor(successfulOutcome ? VisualSettings::I()->DarkBlueText : Color::White);
    ShowStages();
    ShowWords();
    amountOfLives->Label()->SetText("[46FFDA]x[-][b]" + std::to_string(saga->Lives()) + "[/b]");
}

void SagaInMatchPopup::ShowStages() {
    const SagaStage* const playable = sagaEventWrapper->PlayableStage();
    std::vector<SagaStageResult> rows;
    for (const SagaStage& stage : sagaEventWrapper->Stages())
        rows.push_back({.Stage = stage, .EventId = sagaEventWrapper->Id(), .CanBePlayed = &stage == playable});
    matchesList->SetDataProvider(rows);
    matchesList->FocusOnIndex(sagaEventWrapper->PlayableStageIndex(), NScrollableList::FocusPosition::Center, true, false, 0.1f);
}

void SagaInMatchPopup::ShowWords() {
    const auto key = [](const char* part, const char* result) {
        return std::string("eventSaga_in_match_popup_") + part + "_finished_" + result;
    };
    const bool isWon = successfulOutcome && sagaEventWrapper->AreAllStagesPassed();
    const char* const result = isWon ? "last_stage" : successfulOutcome ? "objective_completed" : "missed_objective";
    titleLabel->SetKeyTemplate(key("title", result));
    if (!isWon && !sagaEventWrapper->IsActive())
        descriptionLabel->SetKeyTemplate("eventSaga_in_match_popup_description_event_finished");
    else if (!successfulOutcome && sagaEventWrapper->Lives() < 1)
        descriptionLabel->SetKeyTemplate(key("description", "missed_objective_no_lives"));
    else
        descriptionLabel->SetKeyTemplate(key("description", result));
    const bool goesOn = !isWon && sagaEventWrapper->IsActive() && sagaEventWrapper->Lives() > 0;
    if (goesOn)
        btnLabel->SetKeyTemplate(key("button", result));
    btnContinue->SetVisibleEnabledAndIncludeInLayout(goesOn);
    constexpr float HeightWithoutButton = 0.78f;
    if (!goesOn)
        contentGroup->SetHeight(contentGroup->Height() * HeightWithoutButton);
}

void SagaInMatchPopup::OnContinueButtonClicked() {
    TellButtonClick("SagaInMatchPopup", "continueButton");
    StaticEventDispatcher().Dispatch(sagaEventWrapper->IsActive() ? GoToNextStage : GoToMainStage);
    Close(true);
}

void SagaInMatchPopup::OnClosePressed() { PlayButtonClick(); }

void SagaInMatchPopup::OnCloseClicked() {
    MatchPopup::OnCloseClicked();
    StaticEventDispatcher().Dispatch(GoToMainStage);
}

void SagaInMatchProgressRenderer::DataChanged(const SagaStageResult* item) {
    if (!item)
        return;
    selectedState->SetVisibleAndIncludeInLayout(item->CanBePlayed);
    lblPosition->SetText(std::to_string(Index() + 1));
    lblPosition->GetComponent<NComponent>()->SetVisible(!item->Stage.completed); // the mark stands there
    checkmark->SetVisibleEnabledAndIncludeInLayout(item->Stage.completed);
    overlayFinished->SetVisibleEnabledAndIncludeInLayout(item->Stage.completed);
    lblTitle->SetKeyTemplate("eventSaga_" + item->EventId + "_stage_" + std::to_string(item->Stage.id) + "_title");
}
