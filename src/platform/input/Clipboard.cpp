/*
 * Reads and writes SDL's clipboard while the screen is open, and a string kept by the process
 * otherwise. Neither function copies text from one store to the other.
 */
#include "platform/input/Clipboard.h"

#include "platform/render/Screen.h"

#include <SDL2/SDL.h>

#include <memory>

static std::string& OwnText() {
    static auto& text = *new std::string;
    return text;
}

std::string Clipboard::Text() {
    if (!Screen::IsOpen())
        return OwnText();
    // SDL hands over a buffer that the caller must free, hence the deleter.
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
    return text ? text.get() : "";
}

void Clipboard::SetText(const std::string& value) {
    if (Screen::IsOpen())
        SDL_SetClipboardText(value.c_str());
    else
        OwnText() = value;
}
