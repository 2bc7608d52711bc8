#pragma once

#include "core/events/EventDispatcher.h"
#include "ui/components/Addon.h"
#include "ui/popups/PopupBackdrop.h"
#include "ui/popups/PopupGroup.h"

#include <optional>

class PopupAnimationStrategy;

// A window that waits for an answer, above all screens. Its template has a PopupGroup at the root, and a component derived
// from this one, whose hooks tell what its buttons do. Made and shown in one go:
//
//     const Ref<ShopPopup> popup = GuiUtil::InstantiatePopup<ShopPopup>("UITemplates/.../ShopPopup");
//     popup->Fill(offer);
//     popup->DisplayPopup();
class Popup : public Addon<PopupGroup> {
public:
    using EventDispatcher = Kavrin::Util::EventManagement::EventDispatcher;
    using EventManager = Kavrin::Util::EventManagement::EventManager;

    struct PopupStateChangedArgs;

    // What popups tell everybody of their coming and going, on StaticEventDispatcher.
    inline static const EventType PopupOpeningStarted = EventManager::CreateEventType("Popup Opening Started");
    inline static const EventType PopupOpened = EventManager::CreateEventType("Popup Opened");
    inline static const EventType PopupClosingStarted = EventManager::CreateEventType("Popup Closing Started");
    inline static const EventType PopupClosingEnded = EventManager::CreateEventType("Popup Closing Ended");
    static EventDispatcher& StaticEventDispatcher() {
        static EventDispatcher& dispatcher = *new EventDispatcher;
        return dispatcher;
    }

    // Opened, with its animation at its end.
    bool PopupIsShown = false;
    bool WasDisplayed() const { return stage != Stage::Hidden; }

    Ref<NComponent> CloseButton() const { return MyComponentExists() ? MyComponent()->CloseButton() : nullptr; }
    Ref<NGroup> ConfirmButton() const { return MyComponentExists() ? MyComponent()->ConfirmButton() : nullptr; }
    Ref<NGroup> CancelButton() const { return MyComponentExists() ? MyComponent()->CancelButton() : nullptr; }
    Ref<NLabel> TitleLabel() const { return MyComponentExists() ? MyComponent()->MainLabel() : nullptr; }

    // Throws after it has disposed of a popup that can't open. Without a name it has the popup's own sound.
    virtual void DisplayPopup(const std::string& soundName = {});
    // By the player. Only when there is a close button to see, or by force. A popup leaves once: later calls do nothing.
    virtual void Close(bool forceClose = false);
    // By code, without an answer.
    void Dispose(bool animated);
    // What the back key and a tap beside the popup do.
    virtual void PerformDefaultAction();
    virtual bool CanBeClosed() const;
    // After panels were added to an open popup.
    void PanelsAdded();

    // More that gives way to it. It comes back as the popup begins to leave, before it moves.
    void TakeBackdrop(PopupBackdrop more) { backdrop.Add(std::move(more)); }

    // The game's way of opening and closing.
    virtual void AnimatePopupOpening(const Ref<NComponent>& originComponent, Action callback);
    virtual void AnimatePopupClosing(Action callback);

protected:
    virtual void OnStart() {}
    virtual void DisposeFinal();
    virtual void OnCancelPressed();
    virtual void OnCancelClicked();
    virtual void OnCloseClicked();
    virtual void OnConfirmPressed();
    virtual void OnConfirmClicked();
    virtual void OnClosePressed();
    virtual void OnClose() {}
    virtual void OnPopupDepthsAssigned() {}
    virtual void PopupShown();
    virtual void Subscribe() {}
    virtual void Unsubscribe();

    void GiveBackdropBack() { backdrop.Release(); }
    void HandleStart() override;
    void HandleRelease() override;

private:
    enum class Stage { Hidden, Open, Leaving };

    void OnPress(EventManager::EventArgs& args);
    void OnClick(EventManager::EventArgs& args);
    void Opened();
    void Tell(EventType type);
    std::string SoundName(const std::string& format) const;
    std::string ClassName() const;

    Stage stage = Stage::Hidden;
    PopupBackdrop backdrop;

    REFLECTED(Popup);
};

struct Popup::PopupStateChangedArgs : EventManager::EventArgs {
    explicit PopupStateChangedArgs(Ref<::Popup> popup) : EventArgs(&StaticEventDispatcher()), Popup(std::move(popup)) {}

    const Ref<::Popup> Popup;
};
