#pragma once

#include "ui/popups/PopupBackdrop.h"

#include <cstdint>

// Money of the player that the header doesn't count for as long as the value lives: he is still to see that he has won it.
PopupBackdrop UncountedMoney(std::int64_t coins, std::int64_t gems);
