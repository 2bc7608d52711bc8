#pragma once

#include "engine/singletons/GenericSingletonEventDispatcher.h"
#include "ui/components/NComponent.h"
#include "ui/input/NEvent.h"

#include <utility>
#include <vector>

class AlertPopup;
enum class PopupButtonType;

// Who answers the device's back key: the registered component that lies on top. When there is none, the game asks whether to
// leave.
class BackButtonNavigation : public Kavrin::Util::Singleton::GenericSingletonEventDispatcher<BackButtonNavigation> {
public:
    using Handler = Callback<void(const Ref<NComponent>&)>;

    // The player leaves.
    inline static const EventType ApplicationQuited =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ApplicationQuited");
    // Nobody took the key.
    inline static const EventType BackButtonClicked =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("BackButtonClicked");

    BackButtonNavigation();
    virtual ~BackButtonNavigation() = default;

    // Without a handler the key is a click on the component. Throws when it is registered already.
    void Register(const Ref<NComponent>& component, Handler handler = nullptr);
    void Unregister(const Ref<NComponent>& component);
    void SetBackButtonKeyCode(int key);
    static void DefaultBackButtonHandler(const Ref<NComponent>& component);

    virtual void OnBackButtonClicked(const NEvent& currentEvent);
    virtual bool IsHandlingBackButtonClickAllowedByAnyRegisteredComponent() const { return isHandlingAllowed; }
    virtual void SetIsHandlingBackButtonClickAllowedByAnyRegisteredComponent(bool value) { isHandlingAllowed = value; }
    // Instead of ending the game.
    virtual bool ShouldGoToBackgroundOnClose() const { return false; }
    virtual bool IsOpeningQuitApplicationConfirmationPopupAllowed() const;

protected:
    // The one that the key goes to; none when neither can take it.
    virtual Ref<NComponent> GetComponentWithHigherPriority(const Ref<NComponent>& component1,
                                                           const Ref<NComponent>& component2) const;

private:
    void AskWhetherToQuit();
    void OnQuitAppConfirmed(PopupButtonType button);

    int backButtonKeyCode;
    std::vector<std::pair<Ref<NComponent>, Handler>> registeredComponents;
    Ref<AlertPopup> appCloseConfirmPopup;
    bool isHandlingAllowed = false;
};
