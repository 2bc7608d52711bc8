#pragma once

#include "engine/components/BehaviourProxy.h"
#include "records/login/UserRecords.h"

class NLabel;
class PlayerAvatar;

// The player against somebody.
class VSControl final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    using UserInfoExtended = Kavrin::Torvane::UserInfoExtended;

    void InitializeAvatars(const UserInfoExtended& other, bool myAvatarClickable, bool opponentAvatarClickable);
    void InitializeAvatarsAndTrophies(const UserInfoExtended& other, bool opponentTrophiesKnown);

private:
    Ref<PlayerAvatar> me;
    Ref<PlayerAvatar> opponent;
    Ref<NLabel> myTrophies; // these two may be missing
    Ref<NLabel> opponentTrophies;

    REFLECTED(VSControl);
};
