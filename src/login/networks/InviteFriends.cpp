#include "login/networks/InviteFriends.h"

#include "engine/notifications/NativeShare.h"
#include "login/user/UserModelTX.h"
#include "platform/base/Format.h"
#include "settings/application/LocationSettings.h"
#include "settings/localization/NLocalization.h"
#include "ui/popups/Toaster.h"

void InviteFriends() {
    const bool isSent =
        NativeShare::ShareText(NLocalization::Get("invite_friends_invite_text_body") + "\n\n",
                               Format(LocationSettings::Instance().InviteUrl, UserModelTX::Instance().TrackingId()),
                               NLocalization::Get("invite_friends_invite_text_title"));
    if (!isSent)
        Toaster::ToastLocalized("invite_friends_copied_toast");
}
