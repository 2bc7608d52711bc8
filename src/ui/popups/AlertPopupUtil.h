#pragma once

#include "ui/popups/AlertPopup.h"
#include "ui/popups/PopupBackdrop.h"

#include <functional>

// Alerts before a blurred picture of what was on the screen.
class AlertPopupUtil {
public:
    // Start-up adds what else is on the screen.
    static std::function<PopupBackdrop()>& Backdrop();
    static Ref<AlertPopup> Show(const AlertPopupInfo& info, AlertPopup::AnswerHandler onUserClick = nullptr);
};
