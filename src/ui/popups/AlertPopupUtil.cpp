#include "ui/popups/AlertPopupUtil.h"

std::function<PopupBackdrop()>& AlertPopupUtil::Backdrop() {
    static auto& backdrop = *new std::function<PopupBackdrop()>([] { return PopupBackdrop::Blurred(); });
    return backdrop;
}

Ref<AlertPopup> AlertPopupUtil::Show(const AlertPopupInfo& info, AlertPopup::AnswerHandler onUserClick) {
    return AlertPopup::Show(info, std::move(onUserClick), Backdrop()());
}
