#include "pvp/friends/AsyncChallengeMatchUI.h"

DESCRIBE(AsyncChallengeMatchUI) { type.Base<PvPMatchUI>(); }
