#pragma once

#include "events/EventPopupData.h"
#include "events/saga/SagaEventModel.h"
#include "menu/header/MenuBackdrop.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/popups/Popup.h"

class NSpinnerHolder;

// What the menu's popups of a saga share: they ask the server for it, turn a spinner until it has come, and count the time down.
class SagaPopup : public Popup {
protected:
    template <class T>
    static Ref<T> Open(const std::string& name, const Ptr<EventInfo>& event, PopupBackdrop backdrop = MenuBackdrop::Blurred()) {
        const auto popup =
            GuiUtil::InstantiatePopup<T>("UITemplates/Torvane/Popups/EventPopups/" + name + "/" + name, std::move(backdrop));
        popup->Initialize(event);
        popup->DisplayPopup();
        return popup;
    }
    void Initialize(const Ptr<EventInfo>& event);
    // For the samples: as the server would tell it.
    static Ptr<SagaEventWrapper> Sample(const Ptr<EventInfo>& event, int passed);
    void OnClosePressed() override;

    virtual void OnSagaEventArrived(const Ptr<SagaEventWrapper>& saga);
    // The spinner, or what the saga tells.
    void UpdateView();
    virtual void ShowSaga(const SagaEventWrapper& saga) = 0;
    void UpdateTime();
    // Milliseconds since 1970; nothing is counted without one.
    virtual std::optional<std::int64_t> CountdownEnd() const = 0;

    static std::string LivesText(int lives);
    static std::string GemsText(const char* key, std::int64_t gems);
    static std::string TitleKey(const EventInfo& event);
    static void InviteFriends(const char* screen);

    Ref<NGroup> content;
    Ref<NGroup> stuffToHideWhileWaitingForResponse;
    Ref<NLabel> timerLabel;
    Ref<NGroup> timerGroup;
    Ptr<EventInfo> Event;
    Ptr<SagaEventWrapper> sagaEventWrapper;

private:
    friend class GetMoreLivesPopup;

    Ref<NSpinnerHolder> inPlaceSpinner;

    REFLECTED(SagaPopup);
};
