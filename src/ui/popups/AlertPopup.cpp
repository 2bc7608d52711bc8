/*
 * Builds a popup from a description, sizes it to its message and reports the answer through a
 * callback. Show picks the template, adds the image if there is one, fills texts and buttons, and
 * displays the result. Once its depths are assigned, the window grows to fit the message. The two
 * answer buttons share one path that returns the backdrop, calls the handler and closes, while
 * closing the popup has its own. At the end, fatal errors are turned into such a popup in
 * development builds.
 */
#include "ui/popups/AlertPopup.h"

#include "engine/resources/NResources.h"
#include "core/logger/NLog.h"
#include "engine/device/PlatformInfo.h"
#include "engine/frame/MainThreadInvoker.h"
#include "platform/base/Text.h"
#include "settings/gui/GuiSettings.h"
#include "settings/gui/PopupSettings.h"
#include "settings/gui/SkinSettings.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NExternalImage.h"
#include "ui/controls/NLabel.h"
#include "ui/layout/NLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/popups/PopupManager.h"
#include "ui/render/atlas/UIAtlas.h"
#include "ui/render/images/UISprite.h"
#include "ui/scrolling/NDraggableContentHolder.h"

using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::EngineLib::PlatformInfo;

DESCRIBE(AlertPopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(AlertPopup, messageLabel, leftGroup, rightGroup, contentHolder, draggableContent);
}

namespace {

// These are functions because the constants below are built during static initialization: they
// keep the address, and the settings are asked only when the text is needed.
std::string YesText() { return PopupSettings::Instance().YesText(); }
std::string NoText() { return PopupSettings::Instance().NoText(); }
std::string ConfirmText() { return PopupSettings::Instance().ConfirmText(); }
std::string CancelText() { return PopupSettings::Instance().CancelText(); }

// A height given to the message only while it is measured.
constexpr float Endless = 10000;
// The most that the message's view may reach, as a multiple of its height in the template.
constexpr float MostMessageGrowth = 3.2f;

void SetText(const Ref<NLabel>& label, const std::string& text) {
    if (label)
        label->Label()->SetText(text);
}

} // namespace

const AlertPopupInfo AlertPopupInfo::CancelConfirmPopup{.CancelButtonString = &CancelText, .ConfirmButtonString = &ConfirmText};
const AlertPopupInfo AlertPopupInfo::YesNoPopup{.CancelButtonString = &NoText, .ConfirmButtonString = &YesText};
const AlertPopupInfo AlertPopupInfo::OkPopup{.ConfirmButtonString = &ConfirmText};
const AlertPopupInfo AlertPopupInfo::SavePopup{
    .CloseVisible = true, .CancelButtonString = &NoText, .ConfirmButtonString = &YesText};

Ref<AlertPopup> AlertPopup::Show(const std::string& message, AnswerHandler onUserButtonClick) {
    // A copy, so the message doesn't end up in the shared settings.
    AlertPopupInfo info = SkinSettings::Instance().DefaultOkAlertPopupInfo;
    info.Message = message;
    return Show(info, std::move(onUserButtonClick));
}

Ref<AlertPopup> AlertPopup::Show(const AlertPopupInfo& info, AnswerHandler onUserButtonClick, PopupBackdrop backdrop) {
    const SkinSettings& skins = SkinSettings::Instance();
    // A URL of blanks counts as no image. The check also covers atlas images, whose sprite name is
    // in the same field.
    const bool hasImage = !Trim(info.ImageURL).empty();
    const std::string& path = hasImage ? skins.AlertPopupWithImagePath : skins.AlertPopupPath;
    // Without a template there is no popup and no answer: the handler isn't called, and the caller
    // gets null.
    if (Trim(path).empty()) {
        NLog::Logger().Error("The alert's template path is not set.\n" + info.Title + " : " + info.Message);
        return nullptr;
    }
    const Ref<AlertPopup> popup = GuiUtil::InstantiatePopup<AlertPopup>(path, std::move(backdrop));
    if (!popup)
        return nullptr;
    // Set before DisplayPopup, so no answer can come without its handler.
    popup->onUserButtonClick = std::move(onUserButtonClick);
    if (hasImage)
        popup->AddImage(info);
    popup->Fill(info);
    popup->DisplayPopup();
    return popup;
}

void AlertPopup::AddImage(const AlertPopupInfo& info) {
    const auto fit = [&](UIImageWidget& image) {
        image.SetAspectRatioConstraint(UIImageWidget::AspectRatioConstraints::AspectFit);
        image.SetPivot(info.ImageAlignment);
    };
    const std::string name = "000_Image"; // before all else
    // ImageURL has two meanings: the name of a sprite when an atlas is given, otherwise the
    // address for the external image.
    if (info.ImageAtlas) {
        imageComponent = GuiUtil::InstantiateNComponent<NComponent>(contentHolder, name);
        const Ref<UISprite> sprite = imageComponent->SetWidget<UISprite>();
        sprite->SetAtlas(info.ImageAtlas);
        sprite->SetSpriteName(info.ImageURL);
        fit(*sprite);
    } else {
        const Ref<NExternalImage> image = GuiUtil::InstantiateNComponent<NExternalImage>(contentHolder, name);
        image->SetImageUrl(info.ImageURL);
        if (const Ref<UIImageWidget> widget = image->GetImage())
            fit(*widget);
        imageComponent = image;
    }
    // The image takes the full size of its holder. AspectFit keeps its proportions inside that,
    // and the pivot decides where the spare room goes.
    const Ref<NRelativeSettings> size = imageComponent->AddSettings<NRelativeSettings>();
    size->Width.SetRelative(1);
    size->Height.SetRelative(1);
    contentHolder->Resize();
}

void AlertPopup::Fill(const AlertPopupInfo& info) {
    SetText(TitleLabel(), info.Title);
    SetText(messageLabel, info.Message);
    canBeClosed = info.CanBeClosed;
    if (CloseButton())
        MyComponent()->SetCloseButtonVisible(info.CloseVisible);

    // A button without text is hidden even when it is meant to be visible, and leaves the layout
    // so that it takes no room.
    const auto fillButton = [](const Ref<NGroup>& button, bool isVisible, const std::string& text) {
        if (!button)
            return;
        if (!isVisible || Trim(text).empty()) {
            button->SetVisibleEnabledAndIncludeInLayout(false);
            return;
        }
        SetText(button->MainLabel(), text);
        // Measured after the text is set, as the width depends on the printed words.
        ExpandButtonIfNeeded(button);
    };
    fillButton(ConfirmButton(), info.ConfirmButtonVisible, info.ConfirmButtonString);
    fillButton(CancelButton(), info.CancelButtonVisible, info.CancelButtonString);
    Align(info.ButtonGroupAlignment);
    if (messageLabel)
        messageLabel->Label()->SetPivot(info.MessageAlignment);
}

// Takes the group on the chosen side out of the layout, so that it no longer holds room there. Any
// other alignment keeps both.
void AlertPopup::Align(AlertPopupInfo::ButtonAlignment alignment) {
    if (!leftGroup || !rightGroup)
        return;
    if (alignment == AlertPopupInfo::ButtonAlignment::Right)
        rightGroup->SetIncludeInLayout(false);
    if (alignment == AlertPopupInfo::ButtonAlignment::Left)
        leftGroup->SetIncludeInLayout(false);
    // The row has to be laid out again, or the change would not show yet.
    if (const Ref<NGroup> row = leftGroup->Parent())
        row->Resize();
}

void AlertPopup::OnPopupDepthsAssigned() {
    Popup::OnPopupDepthsAssigned();
    MakeRoomForMessage();
}

// The window grows with a long message, up to a limit; beyond it the message scrolls.
void AlertPopup::MakeRoomForMessage() {
    // The view is the window onto the scrolling content: its height is what the user sees of the
    // message.
    const Ref<NGroup> view = draggableContent ? draggableContent->Parent() : nullptr;
    if (!view || !messageLabel)
        return;
    // Read before anything is resized, since both the minimum and the limit depend on the height
    // in the template.
    const float room = view->Height();
    // Room enough that the text isn't cut while it is measured. Processing it at once makes
    // PrintedTextSize reflect this height.
    messageLabel->SetHeight(Endless);
    messageLabel->Label()->ProcessTextImmediately();
    const float needed = std::max(std::ceil(messageLabel->Label()->PrintedTextSize().y), room);
    messageLabel->SetHeight(needed);
    // With a room of 100, a text of 250 gives a growth of 150. A text of 500 is held at 320, so
    // the growth is 220 and the rest scrolls. A text of 60 was raised to 100 above, which gives 0
    // and skips the loop.
    const float growth = std::min(needed, MostMessageGrowth * room) - room;
    // Climbs from the view to the popup, but enlarges only the view and the group directly below
    // the popup. If these are the same group, it grows once.
    for (Ref<NGroup> group = view; growth > 0 && group && group != Ref<NGroup>(MyComponent()); group = group->Parent())
        if (group == view || group->Parent() == Ref<NGroup>(MyComponent()))
            group->SetHeight(group->Height() + growth);
    MyComponent()->ForceResize();
    draggableContent->ContentGroup()->ForceResize();
}

void AlertPopup::ExpandButtonIfNeeded(const Ref<NGroup>& button) {
    if (!button->MainLabel())
        return;
    // Only widens: a text of 180 with paddings of 20 on each side needs 220, so a button of 200
    // grows to 220 and one of 260 stays.
    const float needed =
        button->MainLabel()->Label()->PrintedTextSize().x + button->ContentPaddingLeft() + button->ContentPaddingRight();
    if (button->Width() < needed)
        button->SetWidth(needed);
}

void AlertPopup::OnConfirmClicked() {
    Popup::OnConfirmClicked();
    Answer(PopupButtonType::Confirm);
}

void AlertPopup::OnCancelClicked() {
    Popup::OnCancelClicked();
    Answer(PopupButtonType::Cancel);
}

// Reports Close without asking canBeClosed, and doesn't dispose of the popup itself.
void AlertPopup::OnClose() {
    GiveBackdropBack();
    if (onUserButtonClick)
        onUserButtonClick(PopupButtonType::Close);
}

// What lies below is back before the answer, which may open the next one. An answer that fails closes it, too: otherwise each
// further tap would fail again.
void AlertPopup::Answer(PopupButtonType button) {
    // With canBeClosed false the popup stays open and keeps its backdrop, so it can be answered
    // again.
    const auto close = [this] {
        if (canBeClosed)
            Dispose(true);
    };
    if (canBeClosed)
        GiveBackdropBack();
    try {
        if (onUserButtonClick)
            onUserButtonClick(button);
    } catch (...) {
        close();
        // The failure still reaches the caller after the popup has been closed.
        throw;
    }
    close();
}

void FatalErrorPopupOpener::SubscribeOnFatalErrorIfNeeded() {
    if (PlatformInfo::IsEditor || PlatformInfo::IsProduction)
        return;
    NLog::AddFatalErrorHandler([](const std::string& message, const std::string& stackTrace, const std::string&, const Object*) {
        // Asked at each error, so the setting can be changed while the program runs.
        if (GuiSettings::Instance().DisableFatalErrorPopupOpener)
            return;
        // The text is put together now and owned by the call, because message and stackTrace are
        // only references of the handler. The popup itself is built on the main thread.
        MainThreadInvoker::Invoke([text = message + "\n" + stackTrace] {
            AlertPopupInfo info = AlertPopupInfo::OkPopup;
            info.Title = "Assertion failed!";
            info.Message = text;
            info.MessageAlignment = Pivot::Left;
            AlertPopup::Show(info); // says itself when it can't
        });
    });
}
