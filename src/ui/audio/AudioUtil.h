#pragma once

#include "core/events/EventManager.h"

// Sounds of the audio middleware that many buttons share.
namespace AudioUtil {

using EventListener = Kavrin::Util::EventManagement::EventManager::GenericEventListener;

// Posts the event when a finger goes down, not when it lifts.
EventListener OnPress(std::string eventName);
EventListener OnGenericButtonPress();
void PostGenericButtonReleased();
void PostBackButtonPressed();
void PostBackButtonReleased();

} // namespace AudioUtil
