#pragma once

#include "pvp/friends/FriendsModel.h"

// What a friend's play button does, wherever he stands in a list: invites him to a match while he is there, else challenges him
// to play later, answers his challenge, or takes a result off the list. Then `onChanged` is called.
struct FriendChallenges {
    static void Go(const FriendsModel::FriendWithScore& one, FriendsModel::FriendChallengeState state, Callback<void()> onChanged);
};
