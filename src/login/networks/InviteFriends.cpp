#include "login/networks/InviteFriends.h"

#include "engine/notifications/NativeShare.h"
#include "login/user/UserModelTX.h"
#include "platform/base/Format.h"
#include "platform/input/Clipboard.h"
#include "settings/application/LocationSettings.h"
#include "settings/localization/NLocalization.h"
#include "ui/popups/Toaster.h"

void InviteFriends() {
    const std::string text = NLocalization::Get("invite_friends_invite_text_body") + "\n\n";
    const std::string link = Format(LocationSettings::Instance().InviteUrl, UserModelTX::Instance().TrackingId());
    NativeShare::ShareText(text, link, NLocalization::Get("invite_friends_invite_text_title"));
    if (Clipboard::Text() == text + link)
        Toaster::ToastLocalized("invite_friends_copied_toast");
}
