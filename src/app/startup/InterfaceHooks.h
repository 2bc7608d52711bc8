#pragma once

// Tells the interface and the channel to the game server what they need of each other and of the menu.
void ConnectInterface();
