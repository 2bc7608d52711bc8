#pragma once

// Hands the player's invitation to the device, which asks him whom to send it to.
void InviteFriends();
