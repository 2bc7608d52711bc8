#pragma once

#include "platform/base/CallbackList.h"

union SDL_Event;

// What happens to the window, passed on before the frame begins, also while the game is paused. Those who make touches
// and keys of it keep it until their place in the frame.
CallbackList<const SDL_Event&>& WindowEvents();
