#include "login/profile/VSControl.h"

#include "core/text/NumbersUtil.h"
#include "login/user/PlayerAvatar.h"
#include "login/user/UserModelTX.h"
#include "ui/controls/NLabel.h"

DESCRIBE(VSControl) {
    type.Base<BehaviourProxy>()
        PRIVATE_FIELDS(VSControl, me, opponent, myTrophies, opponentTrophies);
}

void VSControl::InitializeAvatars(const UserInfoExtended& other, bool myAvatarClickable, bool opponentAvatarClickable) {
    me->Init(UserModelTX::Instance().Me()->userInfo, myAvatarClickable);
    opponent->Init(other.userInfo, opponentAvatarClickable);
    for (const Ref<NLabel>& trophies : {myTrophies, opponentTrophies})
        if (trophies)
            trophies->SetVisibleAndEnabled(false);
}

void VSControl::InitializeAvatarsAndTrophies(const UserInfoExtended& other, bool opponentTrophiesKnown) {
    using Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators;
    InitializeAvatars(other, false, false);
    const auto show = [](const Ref<NLabel>& label, const std::string& text) {
        if (!label)
            return;
        label->SetVisibleAndEnabled(true);
        label->Label()->SetText(text);
    };
    show(myTrophies, std::to_string(UserModelTX::Instance().Me()->trophiesTotal) + " {trd}");
    show(opponentTrophies,
         opponentTrophiesKnown ? NumberToStringWithSeparators(other.trophiesTotal, ',') + " {trd}" : "-");
    if (opponentTrophies && !opponentTrophiesKnown)
        opponentTrophies->SetVisible(false); // a lonely dash would tell nothing
}
