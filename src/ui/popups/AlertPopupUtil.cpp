#include "ui/popups/AlertPopupUtil.h"

Ref<AlertPopup> AlertPopupUtil::Show(const AlertPopupInfo& info, AlertPopup::AnswerHandler onUserClick) {
    return AlertPopup::Show(info, std::move(onUserClick), PopupBackdrop::Blurred());
}
