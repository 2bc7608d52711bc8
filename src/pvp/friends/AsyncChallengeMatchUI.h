#pragma once

#include "pvp/match/PvPMatchUI.h"

// The display of a challenge that is played alone: the friend's score stands, if he has played already.
class AsyncChallengeMatchUI final : public PvPMatchUI {
    REFLECTED(AsyncChallengeMatchUI);
};
