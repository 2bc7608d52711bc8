#include "login/user/PlayerAvatar.h"

#include "content/pictures/TextureProviderTX.h"
#include "engine/resources/NResources.h"
#include "login/networks/SocialNetworkModelTX.h"
#include "login/profile/UserPopup.h"
#include "login/user/UserModelTX.h"
#include "online/feedback/ButtonClick.h"
#include "settings/localization/NLocalization.h"
#include "ui/controls/NExternalImage.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/render/images/UITexture.h"

using namespace Kavrin::Torvane;
using Kavrin::Util::EngineLib::NResources;

DESCRIBE(PlayerAvatar) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(PlayerAvatar, playerName, imgAvatar);
}

bool PlayerAvatar::IsMe() const {
    return userInfo && UserModelTX::Instance().Me() && userInfo->userIdentity.userId == UserModelTX::Instance().UserId();
}

void PlayerAvatar::Init(const UserInfo& info, bool clickable) {
    userInfo = info;
    isClickable = clickable;
    UserModelTX::Instance().UsernameUpdated -= Bind<&PlayerAvatar::OnNameChanged>(this);
    if (IsMe())
        UserModelTX::Instance().UsernameUpdated += Bind<&PlayerAvatar::OnNameChanged>(this);
    if (!std::exchange(isSubscribed, true)) {
        const Ref<IEventDispatcher> networks(&SocialNetworkModelTX::Instance());
        SafeSubscribe(this, MouseEvents::OnClick, Bind<&PlayerAvatar::OnClicked>(this));
        SafeSubscribe(&NLocalization::Instance(), NLocalization::LanguageChanged,
                      Bind<&PlayerAvatar::OnLanguageChanged>(this));
        SafeSubscribe(networks, SocialNetworkModelTX::OnLinkingDone, Bind<&PlayerAvatar::OnLinkingChanged>(this));
        SafeSubscribe(networks, SocialNetworkModelTX::OnUnlinkingDone, Bind<&PlayerAvatar::OnLinkingChanged>(this));
    }
    UpdateView();
}

void PlayerAvatar::HandleDestroy() {
    NGroup::HandleDestroy();
    UserModelTX::Instance().UsernameUpdated -= Bind<&PlayerAvatar::OnNameChanged>(this);
}

void PlayerAvatar::UpdateView() {
    const std::int64_t id = userInfo->userIdentity.userId;
    imgAvatar->SetImageUrl(""); // the same address again would count as no change
    if (id == RandomOpponent) {
        SetClickable(false);
        imgAvatar->GetTexture()->SetMainTexture(NResources::Load<Texture>("Torvane/Avatars/ghostAvatarQuestionMark"));
        OnLanguageChanged();
        return;
    }
    imgAvatar->GetTexture()->SetMainTexture(TextureProviderTX::GetDummyAvatarImage(int(id % 12) + 1));
    SetClickable(isClickable);
    if (playerName)
        playerName->Label()->SetText(userInfo->name);
    if (!userInfo->userIdentity.snIdentities.empty()) {
        Identities identities = userInfo->userIdentity.snIdentities;
        SocialNetworkModelTX::Instance().GetProfileImageUrl(identities, Bind<&PlayerAvatar::ShowPicture>(this));
    }
}

// The avatar may show somebody else by now.
void PlayerAvatar::ShowPicture(const Identities& asked, const std::optional<std::string>& url) {
    const Identities& shown = userInfo->userIdentity.snIdentities;
    const bool isStillMeant = std::all_of(asked.begin(), asked.end(), [&shown](const SnIdentity& one) {
        return std::any_of(shown.begin(), shown.end(),
                           [&one](const SnIdentity& other) { return other.type == one.type && other.id == one.id; });
    });
    if (url && isStillMeant)
        imgAvatar->SetImageUrl(*url);
}

void PlayerAvatar::OnClicked() {
    if (!userInfo || !Clickable())
        return;
    UserPopup::Show(userInfo->userIdentity.userId);
    TellButtonClick("mainMenu", "avatar");
}

void PlayerAvatar::OnNameChanged() {
    if (userInfo && userInfo->userIdentity.userId != RandomOpponent)
        UserModelTX::Instance().GetUser(userInfo->userIdentity.userId,
                                        Bind(this, [this](const UserInfoExtended& user, const UserStats&) {
                                            userInfo->name = user.userInfo.name;
                                            if (playerName)
                                                playerName->Label()->SetText(user.userInfo.name);
                                        }));
}

void PlayerAvatar::OnLanguageChanged() {
    if (playerName && userInfo && userInfo->userIdentity.userId == RandomOpponent)
        playerName->Label()->SetText(NLocalization::Get("mainMenu_duelTiers_labelRandomOpponent"));
}

void PlayerAvatar::OnLinkingChanged() {
    if (!userInfo)
        return;
    if (IsMe())
        userInfo = UserModelTX::Instance().Me()->userInfo;
    UpdateView();
}
