#pragma once

#include <string>

// Leaves the game for a page or a mail. Nothing happens for other addresses than http, https and mailto.
void OpenAddress(const std::string& address);
