#pragma once

#include "pvp/friends/FriendsModel.h"
#include "ui/components/NRendererOf.h"

class NExternalImage;
class NLabel;
class UISprite;

// A friend to play with: how matches between the two have ended, whether he is there, and how their challenge stands.
class OnlineFriendRenderer final : public NRendererOf<FriendsModel::FriendWithScore> {
public:
    using FriendWithScore = FriendsModel::FriendWithScore;
    using State = FriendsModel::FriendChallengeState;

    inline static const EventType ChallengeInitiated =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ChallengeInitiated");

protected:
    void OnStart() override;
    void DataChanged(const FriendWithScore* item) override;

private:
    using Identities = std::vector<Kavrin::Torvane::SnIdentity>;

    void ShowPicture(const Identities& asked, const std::optional<std::string>& url);
    void ShowState(const FriendWithScore& one);
    void ShowDescription(const std::string& text, float rightOffset);
    void OnPlayButton();

    Ref<NExternalImage> image;
    Ref<NLabel> nameLabel;
    Ref<NLabel> scoreLabel;
    Ref<NGroup> playButton;
    Ref<NComponent> onlineNotification;
    Ref<NLabel> descriptionLabel;
    Ref<UISprite> ground;
    Ref<UISprite> buttonFace;
    Ref<NLabel> buttonLabel;
    State state = State::ChallengeNotSent;

    REFLECTED(OnlineFriendRenderer);
};
