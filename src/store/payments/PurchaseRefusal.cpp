#include "store/payments/PurchaseRefusal.h"

#include "settings/localization/NLocalization.h"
#include "ui/popups/AlertPopup.h"

void TellRefusedPurchase() {
    AlertPopupInfo info = AlertPopupInfo::OkPopup;
    info.Title = NLocalization::Get("recover_account_error_title");
    info.Message = NLocalization::Get("validation_failed");
    AlertPopup::Show(info);
}
