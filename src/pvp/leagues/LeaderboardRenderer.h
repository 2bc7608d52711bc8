#pragma once

#include "pvp/friends/FriendsModel.h"
#include "records/pvp/LeaderboardRecords.h"
#include "records/squad/PackRecords.h"
#include "ui/components/NRendererOf.h"
#include "ui/controls/NLabel.h"
#include "ui/lists/NScrollableList.h"

class PlayerAvatar;
class UISprite;

struct LeaderboardRendererData {
    enum class Kind {
        Player = 0,
        Promotion = 1,  // who stands above it moves up
        Relegation = 2, // who stands below it moves down
        Gap = 3,        // its member's position tells how many players are left out
    };

    LeaderboardMember Member;
    ::LeaderboardType LeaderboardType = ::LeaderboardType::Weekly;
    ::PackType PackType = ::PackType::None; // what the place earns
    Kind RowKind = Kind::Player;
    // Of a friend: whether he is there, and how challenges between him and the player stand.
    Ptr<FriendsModel::FriendWithScore> ScoreData;

    bool IsSeparator() const { return RowKind != Kind::Player; }

    REFLECT_NESTED_ENUM(Kind, Player, Promotion, Relegation, Gap);
    REFLECT(LeaderboardRendererData, Member, LeaderboardType, PackType, RowKind, ScoreData);
};

// A player in a table, or a line between players.
class LeaderboardRenderer final : public NRendererOf<LeaderboardRendererData> {
public:
    using RendererData = LeaderboardRendererData;
    using FriendWithScore = FriendsModel::FriendWithScore;
    using FriendChallengeState = FriendsModel::FriendChallengeState;

    inline static const EventType ChallengeInitiated =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ChallengeInitiated");

protected:
    void OnStart() override;
    void DataChanged(const RendererData* item) override;

private:
    void ShowSeparator(const RendererData& item);
    void ShowPlayer(const RendererData& item);
    void ShowChallenge(const Ptr<FriendWithScore>& one);
    void OnPackClicked(EventArgs& args);
    void OnPlayButton(EventArgs& args);

    Ref<UILabel> rankNumberLabel;
    Ref<PlayerAvatar> avatar;
    Ref<NComponent> onlineNotification;
    Ref<UILabel> scoreLabel;
    Ref<NGroup> leaderboardRawGroup;
    Ref<NGroup> separatorGroup;
    Ref<UILabel> separatorLabel;
    Ref<UISprite> separatorIconLeft;
    Ref<UISprite> separatorIconRight;
    Ref<UISprite> separatorBackground;
    Ref<NComponent> myBackground;
    Ref<UILabel> userName;
    Ref<NComponent> packTexture;
    Ref<NGroup> scoreGroup;
    Ref<NGroup> playButton;
    Ref<UISprite> playButtonFace;
    Ref<NLabel> playButtonLabel;
    FriendChallengeState challengeState = FriendChallengeState::ChallengeNotSent;

    REFLECTED(LeaderboardRenderer);
};

class LeaderboardTabButton final : public NRendererOf<LeaderboardType> {
public:
    void Select() override { Refresh(); }
    void Deselect() override { Refresh(); }

protected:
    void DataChanged(const LeaderboardType* type) override;

private:
    Ref<NLabel> tabTitle;
    Ref<UISprite> backgroundSprite;

    REFLECTED(LeaderboardTabButton);
};

// Lines between players are half as high as players.
class LeaderboardScrollableList final : public NScrollableList {
public:
    float GetPrimaryRendererSize(const Value& item) const override;

    REFLECTED(LeaderboardScrollableList);
};
