#pragma once

// Hands the player's invitation to the device, which asks him whom to send it to. One that has nothing to send it with leaves
// it to be pasted, and the player is told.
void InviteFriends();
