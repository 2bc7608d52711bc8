#include "events/tutorial/FirstSteps.h"

#include "engine/scenes/NSceneManager.h"
#include "events/tutorial/TutorialOverlay.h"
#include "login/profile/ChangeNamePopup.h"
#include "login/user/UserModelTX.h"
#include "menu/header/Header.h"
#include "online/models/TutorialModel.h"
#include "settings/gui/GuiSettingsZU.h"
#include "squad/packs/HomePacks.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NComponentPositioningHelper.h"
#include "ui/controls/NLabel.h"

DESCRIBE(FirstSteps) { type.Base<BehaviourProxy>().PrivateField("packs", &FirstSteps::packs); }

void FirstSteps::HandleStart() {
    BehaviourProxy::HandleStart();
    SafeSubscribe(packs, HomePacks::ClaimingFreePack, Bind<&FirstSteps::OnClaimingFreePack>(this));
    SafeSubscribe(packs, HomePacks::FreePackDone, Bind<&FirstSteps::OnFreePackDone>(this));
    SafeSubscribe(&Popup::StaticEventDispatcher(), Popup::PopupOpeningStarted, Bind<&FirstSteps::OnPopupOpening>(this));
    SafeSubscribe(&Popup::StaticEventDispatcher(), Popup::PopupClosingEnded, Bind<&FirstSteps::OnPopupClosed>(this));
}

void FirstSteps::Begin() { StartRoutine(AskForName()); }

Routine FirstSteps::AskForName() {
    do
        co_yield nullptr;
    while (Kavrin::Util::EngineLib::NSceneManager::Instance().SceneLoadingInProgress());
    co_yield nullptr;
    if (UserModelTX::Instance().Me() && !TutorialModel::Instance().MetaTutorialExplanationFinished() && !changeName)
        changeName = ChangeNamePopup::Show(NComponentPositioningHelper::GetNRoot(*packs), Bind<&FirstSteps::PointAtFreePack>(this));
}

void FirstSteps::PointAtFreePack() {
    const Ref<NGroup>& pack = packs->FreePack();
    if (TutorialModel::Instance().MetaTutorialExplanationFinished() || !pack->Clickable())
        return;
    const Ref<ClickBlocker> blocker =
        TutorialOverlay::Instance().ShowClickBlocker(NComponentPositioningHelper::GetNRoot(*pack), true);
    blocker->SetAsFirstSibling();
    blocker->TapToContinueLabel()->SetKeyTemplate("tutorial_free_pack");
    blocker->Parent()->ForceResize();
    // Above the dark.
    GuiUtil::SetPanel(pack, blocker->GetPanelAddon()->Depth() + 1, false);
    GuiSettingsZU::Add(pack);
    pointer = GuiUtil::InstantiateNComponent(pack, std::string_view("UITemplates/Tutorial/Pointer"));
    pack->ForceResize();
    StartRoutine(KeepHeaderOff());
}

// The header is a root of its own, which touches reach before the blocker; and popups switch it on again as they close.
Routine FirstSteps::KeepHeaderOff() {
    while (TutorialOverlay::Instance().ClickBlockerActive()) {
        if (const Ref<Header> header = Header::Instance())
            header->SetEnabled(false);
        co_yield nullptr;
    }
}

// The pack is touched before everything else, so it mustn't be while a popup lies over it.
void FirstSteps::OnPopupOpening() { GuiSettingsZU::Remove(packs->FreePack()); }

void FirstSteps::OnPopupClosed() {
    if (!TutorialOverlay::Instance().ClickBlockerActive())
        return;
    GuiSettingsZU::Remove(packs->FreePack());
    GuiSettingsZU::Add(packs->FreePack());
}

void FirstSteps::OnClaimingFreePack() {
    TutorialModel& tutorial = TutorialModel::Instance();
    isFirstPack = !tutorial.MetaTutorialExplanationFinished();
    if (!isFirstPack)
        return;
    tutorial.MarkMetaTutorialAsFinished();
    TutorialOverlay::Instance().HideClickBlocker();
    if (pointer)
        Destroy(&pointer->GetSceneObject());
    GuiSettingsZU::Remove(packs->FreePack());
    GuiUtil::RemovePanel(packs->FreePack());
    if (const Ref<Header> header = Header::Instance())
        header->SetEnabled(true);
}

void FirstSteps::OnFreePackDone() {
    if (std::exchange(isFirstPack, false))
        Finished.Dispatch();
}
