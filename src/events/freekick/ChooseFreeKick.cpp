#include "events/freekick/ChooseFreeKick.h"

#include "content/pictures/TextureProviderTX.h"
#include "events/freekick/FreeKickChooseShotsPopup.h"
#include "events/freekick/FreeKickEventModel.h"
#include "menu/ApplicationTX.h"
#include "menu/navigation/Navigation.h"
#include "online/feedback/ButtonClick.h"
#include "platform/base/Format.h"
#include "settings/game/VisualSettings.h"
#include "ui/controls/NLabel.h"
#include "ui/controls/SpinnerTX.h"
#include "ui/input/MouseEvents.h"
#include "ui/lists/ListDots.h"
#include "ui/lists/NScrollableList.h"
#include "ui/navigation/BackButtonNavigation.h"
#include "ui/popups/Toaster.h"
#include "ui/render/images/UITexture.h"

DESCRIBE(FreeKickStageRenderer) {
    type.Base<NRendererOf<FreeKickStageItem>>() PRIVATE_FIELDS(FreeKickStageRenderer, lblOpponents, lblDifficulty,
                                                               lblLocation, lstRewards, imgArena, btnEnter, freeTag);
}
DESCRIBE(FreeKickStageRewardRenderer) {
    type.Base<NRendererOf<EventRewardInfo>>().PrivateField("texture", &FreeKickStageRewardRenderer::texture);
}
DESCRIBE(ChooseFreeKick) { type.Base<HomeSubScreen>() PRIVATE_FIELDS(ChooseFreeKick, freeKicksList, dots); }

void ChooseFreeKick::OnStart() {
    HomeSubScreen::OnStart();
    // The tab bar knows no step back from here.
    BackButtonNavigation::Instance().Register(
        this, [](const Ref<NComponent>&) { ApplicationTX::Navigation()->Open(BaseScreen::Type::Home); });
}

void ChooseFreeKick::Initialize(const Ptr<EventInfo>& event) {
    SafeSubscribe(freeKicksList, FreeKickStageRenderer::StartFreeKick, Bind<&ChooseFreeKick::OnStartFreeKick>(this));
    SetVisibleAndEnabled(true);
    if (event)
        eventInfo = event;
    UpdateUI();
    if (eventInfo)
        FreeKickEventModel::Instance().GetFreeKickEvent(eventInfo->eventId, Bind<&ChooseFreeKick::OnFreeKickEventFetched>(this));
}

void ChooseFreeKick::OnFreeKickEventFetched(const FreeKickStages& stages) {
    if (stages.empty()) {
        Toaster::ToastLocalized("helpshift_toast_actionFailed");
        ApplicationTX::Navigation()->Open(BaseScreen::Type::Home);
        return;
    }
    freeKickStages = stages;
    UpdateUI();
}

void ChooseFreeKick::UpdateUI() {
    if (!inPlaceSpinner)
        inPlaceSpinner = SpinnerTXExtensions::AddInPlaceSpinner(Ref<NGroup>(this), SpinnerType::Light);
    if (freeKickStages.empty()) {
        inPlaceSpinner->ShowSpinner();
        return;
    }
    inPlaceSpinner->HideSpinner();
    // The first and the last one, too, can stand in the middle.
    const float aside = (freeKicksList->Width() - freeKicksList->DesiredRendererSize().x) * 0.5f;
    freeKicksList->SetLeadingContentOffset(aside);
    freeKicksList->SetTailingContentOffset(aside);
    freeKicksList->SetSnapToRenderers(true);
    std::vector<FreeKickStageItem> items;
    for (const Ptr<FreeKickStage>& stage : freeKickStages)
        items.push_back({eventInfo->typeId, eventInfo->eventId, stage});
    freeKicksList->SetDataProvider(items);
    dots->Show(int(items.size()));
}

void ChooseFreeKick::OnStartFreeKick(EventArgs& args) {
    if (const auto* const item = dynamic_cast<const FreeKickStageRenderer&>(*args.OriginalTarget()).Item())
        FreeKickChooseShotsPopup::Show(eventInfo, item->Stage, false);
}

void FreeKickStageRenderer::OnStart() {
    NRendererOf::OnStart();
    SafeSubscribe(btnEnter, MouseEvents::OnClick, Bind<&FreeKickStageRenderer::OnMouseClickBtnEnter>(this));
}

void FreeKickStageRenderer::OnMouseClickBtnEnter() {
    Dispatch(StartFreeKick);
    TellButtonClick("freeKickSelection", "stage_" + std::to_string(Index()));
}

void FreeKickStageRenderer::DataChanged(const FreeKickStageItem* item) {
    if (!item)
        return;
    const std::string type = ToInvariantText(item->EventType);
    const auto key = [&](const char* what) {
        return "event" + type + "_" + item->EventId + "_stage_" + std::to_string(item->Stage->id) + "_" + what;
    };
    imgArena->SetMainTexture(TextureProviderTX::GetFreeKickStageRendererImage(type, item->EventId, item->Stage->id));
    lblDifficulty->SetKeyTemplate(key("difficulty"));
    lblLocation->SetKeyTemplate(key("location"));
    lblOpponents->SetKeyTemplate(key("opponents"));
    lstRewards->SetDataProvider(item->Stage->rewards);
    btnEnter->MainLabel()->SetKeyTemplate(key("button_title"));
    freeTag->SetVisible(std::ranges::any_of(item->Stage->prices, &FreeKickPrice::freeShot));
}

void FreeKickStageRewardRenderer::DataChanged(const EventRewardInfo* item) {
    if (!item)
        return;
    texture->GetTexture()->SetMainTexture(VisualSettings::LoadBigPackTexture(int(item->pack.typeId)));
    texture->Widget()->SetDepth(texture->Widget()->Depth() + Index()); // each lies on the one before it
}
