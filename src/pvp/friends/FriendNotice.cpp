#include "pvp/friends/FriendNotice.h"

#include "content/pictures/TextureProviderTX.h"
#include "login/networks/SocialNetworkModelTX.h"
#include "platform/scene/Time.h"
#include "ui/controls/NExternalImage.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UITexture.h"

using namespace Kavrin::Torvane;

DESCRIBE(FriendNotice) {
    type.Base<Popup>().PrivateField("image", &FriendNotice::image).PrivateField("content", &FriendNotice::content);
}

void FriendNotice::ShowPictureOf(const UserInfo& user) {
    image->SetImageUrl("");
    image->GetTexture()->SetMainTexture(TextureProviderTX::GetDummyAvatarImage(int(user.userIdentity.userId % 12) + 1));
    std::vector<SnIdentity> identities = user.userIdentity.snIdentities;
    SocialNetworkModelTX::Instance().GetProfileImageUrl(
        identities, Bind(this, [this](const std::vector<SnIdentity>&, const std::optional<std::string>& url) {
            if (url)
                image->SetImageUrl(*url);
        }));
}

void FriendNotice::Place(float way) {
    content->LayoutSettings()->RightOffset.SetAbsolute(-content->Width() * (1 - way * way * (3 - 2 * way)));
    content->Parent()->ForceResize();
}

Routine FriendNotice::SlideIn() {
    Place(0);
    for (float progress = 0; progress < 1;) {
        co_yield nullptr;
        Place(progress = std::min(progress + Time::Delta() / 0.3f, 1.0f));
    }
}
