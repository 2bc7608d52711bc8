#pragma once

#include "records/login/UserRecords.h"
#include "ui/components/NGroup.h"

class NExternalImage;
class NLabel;

// A player's face and name: the picture of a linked network, else one of twelve. A tap opens the profile.
class PlayerAvatar final : public NGroup {
public:
    using UserInfo = Kavrin::Torvane::UserInfo;

    static constexpr std::int64_t RandomOpponent = -1; // not known yet

    void Init(const UserInfo& info, bool clickable);

protected:
    void HandleDestroy() override;

private:
    using Identities = std::vector<Kavrin::Torvane::SnIdentity>;

    bool IsMe() const;
    void UpdateView();
    void ShowPicture(const Identities& asked, const std::optional<std::string>& url);
    void OnClicked();
    void OnNameChanged();
    void OnLanguageChanged();
    void OnLinkingChanged();

    Ref<NLabel> playerName; // may be missing
    Ref<NExternalImage> imgAvatar;
    std::optional<UserInfo> userInfo;
    bool isClickable = false;
    bool isSubscribed = false;

    REFLECTED(PlayerAvatar);
};
