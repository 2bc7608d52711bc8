#include "pvp/friends/FriendNotice.h"

#include "content/pictures/TextureProviderTX.h"
#include "login/networks/SocialNetworkModelTX.h"
#include "ui/controls/NExternalImage.h"
#include "ui/render/images/UITexture.h"

using namespace Kavrin::Torvane;

DESCRIBE(FriendNotice) { type.Base<SlidingNotice>().PrivateField("image", &FriendNotice::image); }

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
