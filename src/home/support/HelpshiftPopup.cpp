#include "home/support/HelpshiftPopup.h"

#include "engine/audio/AudioSystem.h"
#include "home/support/HelpshiftChat.h"
#include "home/support/HelpshiftModel.h"
#include "home/support/WebViewController.h"
#include "menu/header/MenuBackdrop.h"
#include "platform/base/Text.h"
#include "settings/modules/OptionalModulesSettingsZU.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NTextField.h"
#include "ui/input/MouseEvents.h"
#include "ui/input/TextInputEvents.h"

using Kavrin::Audio::AudioSystem;

DESCRIBE(HelpshiftPopup) {
    using Self = HelpshiftPopup;
    type.Base<Popup>()
        PRIVATE_FIELDS(Self, messageList, textInput, sendButon, faqButton, spinner, webViewController, checkButton);
}

static std::string FaqAddress() {
    const auto* const settings = OptionalModulesSettingsZU::Instance();
    return settings ? settings->FaqURL : "";
}

Ref<HelpshiftPopup> HelpshiftPopup::Show(const std::string& userId) {
    const Ref<HelpshiftPopup> popup = GuiUtil::InstantiatePopup<HelpshiftPopup>(
        "UITemplates/Helpshift/HelpshiftPopup", MenuBackdrop::Blurred());
    popup->Initialize(userId);
    popup->DisplayPopup();
    return popup;
}

void HelpshiftPopup::Initialize(const std::string& userId) {
    const auto listen = [this](const Ref<NComponent>& source, EventType type, auto handler) {
        SafeSubscribe(source, type, handler);
    };
    listen(sendButon, MouseEvents::OnPress, Bind(this, [] { AudioSystem::PostEvent("UI_SETTINGS_CHAT_SEND_PRESS"); }));
    listen(sendButon, MouseEvents::OnClick, Bind<&HelpshiftPopup::OnSendButtonClick>(this));
    listen(faqButton, MouseEvents::OnPress, Bind(this, [] { AudioSystem::PostEvent("UI_SETTINGS_CHAT_FAQ_PRESS"); }));
    listen(faqButton, MouseEvents::OnClick, Bind<&HelpshiftPopup::OnFAQButtonClick>(this));
    listen(textInput, TextInputEvents::OnTextSubmitted, Bind<&HelpshiftPopup::OnTextSubmited>(this));
    listen(textInput, TextInputEvents::OnTextInputCancelled, Bind<&HelpshiftPopup::OnTextSubmited>(this));
    listen(textInput, TextInputEvents::OnTextChanged, Bind<&HelpshiftPopup::OnTextChanged>(this));
    SafeSubscribe(HelpshiftModel::ModelUpdated(), Bind<&HelpshiftPopup::OnModelUpdate>(this));

    faqButton->SetVisibleEnabledAndIncludeInLayout(!FaqAddress().empty());
    faqButton->Parent()->ForceResize();
    checkButton->SetVisibleAndEnabled(false);
    sendButon->SetEnabled(false);
    spinner->SetVisible(true);

    HelpshiftModel& model = HelpshiftModel::Instance();
    const bool hasMessages = model.MessagesFetched();
    model.InitializeAPI(userId);
    if (hasMessages) {
        RefreshMessageList();
        model.CheckForMessages({}); // there may be an answer
    }
}

void HelpshiftPopup::RefreshMessageList() {
    HelpshiftModel& model = HelpshiftModel::Instance();
    spinner->SetVisible(false);
    messageList->SetDataProvider(model.Messages());
    if (const int count = messageList->Count())
        messageList->FocusOnIndex(count - 1, NScrollableList::FocusPosition::Beginning, true, true, 0.1f);
    if (const std::string words = model.TakeUndelivered(); !words.empty()) {
        textInput->SetText(textInput->Text().empty() ? words : words + " " + textInput->Text());
        sendButon->SetEnabled(true);
    }
}

void HelpshiftPopup::OnSendButtonClick() {
    AudioSystem::PostEvent("UI_SETTINGS_CHAT_SEND_RELEASE");
    const std::string text = textInput->Text();
    if (IsWhiteSpace(text))
        return;
    textInput->SetText("");
    sendButon->SetEnabled(false);
    HelpshiftModel::Instance().Send(text);
}

void HelpshiftPopup::OnTextChanged(EventManager::EventArgs& args) {
    sendButon->SetEnabled(!IsWhiteSpace(static_cast<const Kavrin::Events::TextChangedArgs&>(args).Text));
}

void HelpshiftPopup::OnTextSubmited() { textInput->SetInFocus(false); }

void HelpshiftPopup::OnFAQButtonClick() {
    AudioSystem::PostEvent("UI_SETTINGS_CHAT_FAQ_RELEASE");
    if (webViewController)
        webViewController->Initialize(FaqAddress());
}

void HelpshiftPopup::OnCheckButtonClick() { HelpshiftModel::Instance().CheckForMessages({}); }

void HelpshiftPopup::OnClose() {
    Popup::OnClose();
    HelpshiftModel::Instance().CheckIfShouldSendRatings();
}
