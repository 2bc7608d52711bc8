#include "ui/popups/Popup.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "engine/frame/MainThreadInvoker.h"
#include "platform/base/Format.h"
#include "platform/base/Log.h"
#include "settings/gui/GuiAudioSettings.h"
#include "ui/input/InputEventManager.h"
#include "ui/input/MouseEvents.h"
#include "ui/input/PopupEvents.h"
#include "ui/popups/PopupAnimationStrategy.h"
#include "ui/popups/PopupManager.h"

using Kavrin::Events::PopupEventArgs;
using Kavrin::Events::PressArgs;
using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::InjectionMapping::InjectionMapper;

DESCRIBE(Popup) {
    type.Base<Addon>();
}

namespace {

void Play(const std::string& sound) { GuiAudioSettings::Instance().PlaySound(sound); }

bool IsShown(const Ref<NComponent>& button) { return button && button->VisibleAndEnabled(); }

Ptr<PopupAnimationStrategy> StrategyFor(const Popup& popup) {
    return InjectionMapper::Instantiate<PopupAnimationStrategy, Ref<NComponent>>(Ref<NComponent>(popup.MyComponent()));
}

} // namespace

std::string Popup::ClassName() const { return RuntimeTypeOf(*this).SimpleName(); }

std::string Popup::SoundName(const std::string& format) const {
    std::string name = Culture::Invariant().ToUpper(FormatInvariant(format, GetSceneObject().Name()));
    std::replace_if(name.begin(), name.end(), [](char letter) { return letter == '(' || letter == ')'; }, '_');
    return name;
}

void Popup::HandleStart() {
    Addon::HandleStart();
    for (const Ref<NComponent>& button : {Ref<NComponent>(ConfirmButton()), Ref<NComponent>(CancelButton()), CloseButton()})
        if (button) {
            SafeSubscribe(button, MouseEvents::OnPress, Bind<&Popup::OnPress>(this));
            SafeSubscribe(button, MouseEvents::OnClick, Bind<&Popup::OnClick>(this));
        }
    OnStart();
}

void Popup::OnPress(EventManager::EventArgs& args) {
    const auto* const press = dynamic_cast<PressArgs*>(&args);
    if (!press || !press->IsDown)
        return;
    const auto isOn = [&](const Ref<NComponent>& button) { return button && args.CurrentTarget() == Ref<IEventDispatcher>(button); };
    if (isOn(ConfirmButton()))
        OnConfirmPressed();
    if (isOn(CancelButton()))
        OnCancelPressed();
    if (isOn(CloseButton()))
        OnClosePressed();
}

void Popup::OnClick(EventManager::EventArgs& args) {
    const auto isOn = [&](const Ref<NComponent>& button) { return button && args.CurrentTarget() == Ref<IEventDispatcher>(button); };
    if (stage == Stage::Leaving)
        return;
    if (isOn(ConfirmButton())) {
        OnConfirmClicked();
    } else if (isOn(CancelButton())) {
        OnCancelClicked();
    } else if (isOn(CloseButton())) {
        OnCloseClicked();
        Close(false);
    }
}

void Popup::Tell(EventType type) {
    PopupStateChangedArgs args(this);
    StaticEventDispatcher().Dispatch(type, args);
}

void Popup::DisplayPopup(const std::string& soundName) {
    if (stage == Stage::Leaving) // whoever filled it has closed it
        return;
    if (!PopupManager::Instance().MayOpen())
        return Dispose(false);
    try {
        stage = Stage::Open;
        if (!MyComponent()->IsNotice())
            InputEventManager::Instance().IgnoreNewPresses();
        Play(soundName.empty() ? SoundName(GuiAudioSettings::Instance().ShowPopupSound) : soundName);
        Subscribe();
        PopupManager::Instance().OpenPopup(MyComponent());
        Tell(PopupOpeningStarted);
        OnPopupDepthsAssigned();
        MyComponent()->SetAlpha(0);
        StrategyFor(*this)->AnimatePopupOpening(Bind<&Popup::Opened>(this));
    } catch (...) {
        const std::exception_ptr reason = std::current_exception();
        Dispose(false);
        throw Exception("Exception during DisplayPopup()", reason);
    }
}

// Comes late when the popup left while it opened.
void Popup::Opened() {
    if (stage != Stage::Open)
        return;
    Tell(PopupOpened);
    PopupShown();
    PopupIsShown = true;
}

void Popup::PopupShown() { AnalyticsUtilTracker::PopupShown(ClassName()); }

void Popup::Close(bool forceClose) {
    if (stage == Stage::Leaving || (!forceClose && !CanBeClosed()))
        return;
    Play(SoundName(GuiAudioSettings::Instance().ClosePopupSound));
    AnalyticsUtilTracker::PopupClosed(ClassName());
    std::exception_ptr failure;
    try {
        OnClose();
    } catch (...) {
        failure = std::current_exception();
    }
    Dispose(true);
    if (failure)
        throw Exception("Exception during closing a popup", failure);
}

void Popup::Dispose(bool animated) {
    if (stage == Stage::Leaving)
        return;
    stage = Stage::Leaving;
    try {
        Unsubscribe();
        MyComponent()->Dispatch(PopupEvents::Close, PopupEventArgs(Ref<IEventDispatcher>(MyComponent()), this));
        Tell(PopupClosingStarted);
        GiveBackdropBack();
        if (!animated) {
            DisposeFinal();
            return;
        }
        StrategyFor(*this)->AnimatePopupClosing(Bind(this, [this] {
            Tell(PopupClosingEnded);
            DisposeFinal();
        }));
    } catch (...) {
        // It goes all the same: otherwise it would lie over the page for good, and no tap would close it.
        const std::exception_ptr reason = std::current_exception();
        GiveBackdropBack();
        if (MyComponentExists())
            PopupManager::Instance().CleanUp(MyComponent());
        Destroy(&GetSceneObject());
        throw Exception("Exception during Popup.Dispose()", reason);
    }
}

void Popup::HandleRelease() {
    GiveBackdropBack();
    Addon::HandleRelease();
}

void Popup::DisposeFinal() { Destroy(&GetSceneObject()); }

void Popup::Unsubscribe() { UnsubscribeAll(); }

bool Popup::CanBeClosed() const { return IsShown(CloseButton()); }

void Popup::PerformDefaultAction() {
    if (CanBeClosed()) {
        Close(false);
    } else if (IsShown(CancelButton())) {
        OnCancelClicked();
    } else if (IsShown(ConfirmButton())) {
        OnConfirmClicked();
    } else {
        Close(true);
        EngineLog::Warning("Trying to perform default action on popup " + GetSceneObject().Name() +
                           ", but it doesn't have cancel and confirm buttons enabled, disposing. Override "
                           "PerformDefaultAction() if you want another behaviour.");
    }
}

void Popup::PanelsAdded() { PopupManager::Instance().SignalThatPanelIsAddedToPopup(MyComponent()); }

void Popup::AnimatePopupOpening(const Ref<NComponent>&, Action callback) {
    if (!MyComponentExists())
        return;
    MyComponent()->SetAlpha(1);
    if (callback)
        MainThreadInvoker::InvokeOnNextUpdate(std::move(callback));
}

void Popup::AnimatePopupClosing(Action callback) {
    if (callback)
        callback();
}

void Popup::OnCancelPressed() { Play(GuiAudioSettings::Instance().CancelOrClosePressSound); }
void Popup::OnCancelClicked() {
    Play(GuiAudioSettings::Instance().CancelOrCloseReleaseSound);
    Play(SoundName(GuiAudioSettings::Instance().ClosePopupSound));
}
void Popup::OnCloseClicked() { Play(GuiAudioSettings::Instance().ClosePopupReleaseSound); }
void Popup::OnClosePressed() { Play(GuiAudioSettings::Instance().ClosePopupPressSound); }
void Popup::OnConfirmPressed() { Play(GuiAudioSettings::Instance().ConfirmPressSound); }
void Popup::OnConfirmClicked() {
    Play(GuiAudioSettings::Instance().ConfirmReleaseSound);
    Play(SoundName(GuiAudioSettings::Instance().ClosePopupSound));
}
