#pragma once

#include "ui/popups/AlertPopupInfo.h"
#include "ui/popups/Popup.h"

class NDraggableContentHolder;
class NLabel;

// Says something, and asks for one of up to three answers:
//
//     AlertPopupInfo info = AlertPopupInfo::YesNoPopup;
//     info.Message = question;
//     AlertPopup::Show(info, Bind<&Shop::OnAnswer>(this));
class AlertPopup : public Popup {
public:
    using AnswerHandler = Callback<void(PopupButtonType)>;

    // None when its template is missing, which the log says.
    static Ref<AlertPopup> Show(const AlertPopupInfo& popupInfo, AnswerHandler onUserButtonClick = nullptr,
                                PopupBackdrop backdrop = {});
    static Ref<AlertPopup> Show(const std::string& message, AnswerHandler onUserButtonClick = nullptr);
    // So that its words fit. Never makes it narrower.
    static void ExpandButtonIfNeeded(const Ref<NGroup>& button);

    const Ref<NLabel>& MessageLabel() const { return messageLabel; }
    const Ref<NGroup>& LeftGroup() const { return leftGroup; }
    const Ref<NGroup>& RightGroup() const { return rightGroup; }

protected:
    void OnPopupDepthsAssigned() override;
    void OnCancelClicked() override;
    void OnConfirmClicked() override;
    void OnClose() override;

private:
    void Fill(const AlertPopupInfo& info);
    void AddImage(const AlertPopupInfo& info);
    void Align(AlertPopupInfo::ButtonAlignment alignment);
    void MakeRoomForMessage();
    void Answer(PopupButtonType button);

    Ref<NLabel> messageLabel;
    Ref<NGroup> leftGroup;  // the room beside the buttons
    Ref<NGroup> rightGroup;
    Ref<NGroup> contentHolder;
    Ref<NDraggableContentHolder> draggableContent; // the message scrolls in it when it is long
    AnswerHandler onUserButtonClick;
    Ref<NComponent> imageComponent;
    bool canBeClosed = true;

    REFLECTED(AlertPopup);
};

// In builds for developers fatal errors are shown.
class FatalErrorPopupOpener {
public:
    static void SubscribeOnFatalErrorIfNeeded();
};
