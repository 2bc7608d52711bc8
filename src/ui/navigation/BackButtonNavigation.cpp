/*
 * Turns a press of the back key into one of four outcomes, tried in order: the topmost registered
 * component handles it, an open quit question is closed, the quit question is asked, or
 * BackButtonClicked goes out. Components enter and leave a shared list through Register and
 * Unregister, and a key press walks that list for the one on the highest panel. The quit question
 * is remembered until it is answered; a yes announces ApplicationQuited and then leaves.
 */
#include "ui/navigation/BackButtonNavigation.h"

#include "engine/device/NAndroidJavaClass.h"
#include "engine/device/PlatformInfo.h"
#include "engine/resources/NResources.h"
#include "platform/input/KeyCode.h"
#include "platform/scene/FrameLoop.h"
#include "settings/localization/NLocalization.h"
#include "ui/addons/PanelAddon.h"
#include "ui/controls/ButtonZu.h"
#include "ui/input/InputEventManager.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/AlertPopupUtil.h"
#include "ui/popups/PopupManager.h"
#include "ui/render/atlas/UIAtlas.h"

using Kavrin::Events::ClickArgs;
using Kavrin::Util::EngineLib::NAndroidJavaObject;
using Kavrin::Util::EngineLib::PlatformInfo;

BackButtonNavigation::BackButtonNavigation() : backButtonKeyCode(KeyCode::Escape) {
    InputEventManager::Instance().SubscribeToKey(backButtonKeyCode, Bind<&BackButtonNavigation::OnBackButtonClicked>(this));
}

void BackButtonNavigation::SetBackButtonKeyCode(int key) {
    if (key == backButtonKeyCode)
        return;
    const auto handler = Bind<&BackButtonNavigation::OnBackButtonClicked>(this);
    // Needs the old key, so it has to come before the new one is stored.
    InputEventManager::Instance().UnsubscribeFromKey(backButtonKeyCode, handler);
    backButtonKeyCode = key;
    InputEventManager::Instance().SubscribeToKey(backButtonKeyCode, handler);
}

void BackButtonNavigation::Register(const Ref<NComponent>& component, Handler handler) {
    if (!component)
        return;
    // Entries whose Ref has become empty are dropped here, so components that never unregistered
    // don't pile up.
    std::erase_if(registeredComponents, [](const auto& registered) { return !registered.first; });
    for (const auto& [registered, other] : registeredComponents)
        if (registered == component)
            throw ArgumentException("A component registers for the back key twice.");
    registeredComponents.emplace_back(component, std::move(handler));
}

void BackButtonNavigation::Unregister(const Ref<NComponent>& component) {
    std::erase_if(registeredComponents, [&](const auto& registered) { return registered.first == component; });
}

void BackButtonNavigation::DefaultBackButtonHandler(const Ref<NComponent>& component) {
    if (component)
        component->Dispatch(MouseEvents::OnClick, ClickArgs(Ref<IEventDispatcher>(component), false));
}

void BackButtonNavigation::OnBackButtonClicked(const NEvent& currentEvent) {
    // Only the press counts; the release of the same key does nothing.
    if (currentEvent.type != GuiEventType::KeyDown)
        return;
    if (IsHandlingBackButtonClickAllowedByAnyRegisteredComponent()) {
        Ref<NComponent> top;
        // Keeps the best so far, starting from none. With panel depths 10, 30 and 30 the first
        // beats none, the second beats the first and the third beats the second, because a tie
        // goes to the later registration.
        for (const auto& [component, handler] : registeredComponents)
            top = GetComponentWithHigherPriority(top, component);
        if (top) {
            const auto found = std::find_if(registeredComponents.begin(), registeredComponents.end(),
                                            [&](const auto& registered) { return registered.first == top; });
            // A copy, since the handler may register or unregister components and so move or erase
            // the entry it was found in.
            const Handler handler = found->second;
            handler ? handler(top) : DefaultBackButtonHandler(top);
            return;
        }
    }
    if (appCloseConfirmPopup)
        PopupManager::Instance().ClosePopupAndAllAbove(appCloseConfirmPopup->MyComponent());
    else if (IsOpeningQuitApplicationConfirmationPopupAllowed())
        AskWhetherToQuit();
    else
        Dispatch(BackButtonClicked);
}

Ref<NComponent> BackButtonNavigation::GetComponentWithHigherPriority(const Ref<NComponent>& component1,
                                                                     const Ref<NComponent>& component2) const {
    // The panel is tested here because its depth is read below without another check. A hidden or
    // disabled component never wins, however high its panel lies.
    const auto canTakeIt = [](const Ref<NComponent>& component) {
        return component && component->PanelThatDrawsMe() && component->VisibleAndEnabled();
    };
    if (!canTakeIt(component1) || !canTakeIt(component2))
        return canTakeIt(component1) ? component1 : canTakeIt(component2) ? component2 : nullptr;
    return component1->PanelThatDrawsMe()->Depth() > component2->PanelThatDrawsMe()->Depth() ? component1 : component2;
}

bool BackButtonNavigation::IsOpeningQuitApplicationConfirmationPopupAllowed() const {
    // On other platforms, in the editor or under an open popup, a press that no component took
    // ends as BackButtonClicked.
    return PlatformInfo::IsAndroidPlatform && !PlatformInfo::IsEditor && !PopupManager::Instance().TopPopup();
}

void BackButtonNavigation::AskWhetherToQuit() {
    AlertPopupInfo info = AlertPopupInfo::YesNoPopup;
    info.Title = NLocalization::Get("Confirm_exit");
    info.Message = NLocalization::Get("Confirm_exit_text");
    info.CancelButtonString = NLocalization::Get("confirm_exit_cancel_button");
    info.ConfirmButtonString = NLocalization::Get("confirm_exit_confirm_button");
    info.ImageURL = "exclamation icon";
    info.ImageAtlas = Kavrin::Util::EngineLib::NResources::Load<UIAtlas>("Atlases/NewUIAtlas");
    appCloseConfirmPopup = AlertPopupUtil::Show(info, Bind<&BackButtonNavigation::OnQuitAppConfirmed>(this));
    if (!appCloseConfirmPopup)
        return;
    // To stay is the choice that shines, at the right.
    appCloseConfirmPopup->CancelButton()->SetAsLastSibling();
    appCloseConfirmPopup->RightGroup()->SetAsLastSibling();
    appCloseConfirmPopup->CancelButton()->Parent()->ForceResize();
    if (const Ref<ButtonZu> stay = appCloseConfirmPopup->CancelButton().As<ButtonZu>())
        stay->SetYellow(true);
    if (const Ref<ButtonZu> leave = appCloseConfirmPopup->ConfirmButton().As<ButtonZu>())
        leave->SetBlue(true);
}

void BackButtonNavigation::OnQuitAppConfirmed(PopupButtonType button) {
    // Cleared for either answer, so that the next press can ask again instead of closing this
    // popup.
    appCloseConfirmPopup = nullptr;
    if (button != PopupButtonType::Confirm)
        return;
    EventArgs args(Ref<IEventDispatcher>(this));
    // Goes out before the app leaves, so listeners still run. It is also sent when the app only
    // moves to the background, so it can come more than once in a process.
    Dispatch(ApplicationQuited, args);
    if (ShouldGoToBackgroundOnClose())
        NAndroidJavaObject::GetEngineActivitySafe().CallSafe<bool>("moveTaskToBack", {true});
    else
        FrameLoop::RequestQuit();
}
