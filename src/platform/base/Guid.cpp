#include "platform/base/Guid.h"

#include <random>

std::string NewGuid() {
    std::random_device device; // the system's own source, safe on every thread
    std::string text = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
    unsigned bits = 0;
    int left = 0;
    for (char& character : text) {
        if (character != 'x' && character != 'y')
            continue;
        if (left == 0) {
            bits = device();
            left = 8;
        }
        const unsigned digit = character == 'y' ? 8 | (bits & 3) : bits & 15;
        character = "0123456789abcdef"[digit];
        bits >>= 4;
        --left;
    }
    return text;
}
