#pragma once

#include "pvp/friends/FriendsModel.h"

class NLabel;
class UISprite;

// A friend's play button was pressed, in whatever list he stands.
struct ChallengeInitiatedEventArgs : Kavrin::Util::EventManagement::EventManager::EventArgs {
    ChallengeInitiatedEventArgs(Ref<Kavrin::Util::EventManagement::IEventDispatcher> source, FriendsModel::FriendWithScore one,
                                FriendsModel::FriendChallengeState state)
        : EventArgs(std::move(source)), Friend(std::move(one)), RendererState(state) {}

    const FriendsModel::FriendWithScore Friend;
    const FriendsModel::FriendChallengeState RendererState;
};

// What a friend's play button does, wherever he stands in a list: invites him to a match while he is there, else challenges him
// to play later, answers his challenge, or takes a result off the list. Then `onChanged` is called.
struct FriendChallenges {
    static void Go(const FriendsModel::FriendWithScore& one, FriendsModel::FriendChallengeState state, Callback<void()> onChanged);
    // The button's colour and words.
    static void ShowButton(const Ref<UISprite>& face, const Ref<NLabel>& words, bool isOnline, FriendsModel::FriendChallengeState state);
};
