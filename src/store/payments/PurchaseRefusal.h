#pragma once

// Tells the player that his purchase wasn't accepted.
void TellRefusedPurchase();
