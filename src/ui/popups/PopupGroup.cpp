#include "ui/popups/PopupGroup.h"

DESCRIBE(PopupGroup) {
    type.Base<NGroup>()
        .PrivateField("isNotice", &PopupGroup::isNotice)
        .PrivateField("cancelButton", &PopupGroup::cancelButton)
        .PrivateField("confirmButton", &PopupGroup::confirmButton)
        .PrivateField("closeButton", &PopupGroup::closeButton);
}
