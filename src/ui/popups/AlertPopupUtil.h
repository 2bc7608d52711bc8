#pragma once

#include "ui/popups/AlertPopup.h"

// Alerts before a blurred picture of what was on the screen.
class AlertPopupUtil {
public:
    static Ref<AlertPopup> Show(const AlertPopupInfo& info, AlertPopup::AnswerHandler onUserClick = nullptr);
};
