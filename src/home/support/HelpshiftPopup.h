#pragma once

#include "ui/popups/Popup.h"

class HelpshiftChatMessagesList;
class NTextField;
class WebViewController;

// The chat with the support desk.
class HelpshiftPopup final : public Popup {
public:
    static Ref<HelpshiftPopup> Show(const std::string& userId);

protected:
    void OnClosePressed() override {}
    void OnCloseClicked() override {}
    void OnClose() override;

private:
    void Initialize(const std::string& userId);
    void RefreshMessageList();
    void OnSendButtonClick();
    void OnFAQButtonClick();
    void OnTextSubmited();
    void OnTextChanged(EventManager::EventArgs& args);
    void OnCheckButtonClick();
    void OnModelUpdate() { RefreshMessageList(); }

    Ref<HelpshiftChatMessagesList> messageList;
    Ref<NTextField> textInput; // its hint asks to write
    Ref<NGroup> sendButon;
    Ref<NGroup> faqButton;
    Ref<NComponent> spinner;
    Ref<WebViewController> webViewController; // may be none
    Ref<NComponent> checkButton;              // for developers

    REFLECTED(HelpshiftPopup);
};
