#pragma once

#include <string>

// Hands an invitation to the device, for the player to send it to friends.
class NativeShare {
public:
    // False where there is nothing to send it with: then it is copied, for him to paste.
    static bool ShareText(const std::string& text, const std::string& url, const std::string& title);

    // How texts of the game are found by their key; the start-up connects it. The key itself without it.
    static void SetLocalization(std::string (*get)(const std::string& key));
};
