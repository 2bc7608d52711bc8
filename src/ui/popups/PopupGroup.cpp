#include "ui/popups/PopupGroup.h"

DESCRIBE(PopupGroup) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(PopupGroup, isNotice, cancelButton, confirmButton, closeButton);
}
