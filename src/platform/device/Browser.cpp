/*
 * Hands an address to the system through SDL if it starts with one of the listed schemes. Refusals
 * and failures are only logged, so the caller doesn't learn of them.
 */
#include "platform/device/Browser.h"

#include "platform/base/Log.h"

#include <SDL2/SDL_misc.h>

#include <algorithm>
#include <string_view>

void OpenAddress(const std::string& address) {
    constexpr std::string_view Schemes[] = {"https://", "http://", "mailto:"};
    const bool isAllowed = std::any_of(std::begin(Schemes), std::end(Schemes),
                                       [&](std::string_view scheme) { return address.starts_with(scheme); });
    if (!isAllowed)
        return EngineLog::Error("The game doesn't open this address: " + address);
    if (SDL_OpenURL(address.c_str()) != 0)
        EngineLog::Error("The address can't be opened: " + address);
}
