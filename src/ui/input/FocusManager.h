#pragma once

#include "core/events/EventManager.h"

#include <vector>

class NFocusGroup;

// Which group of controls has the keyboard's focus, and which ones get it back when that one closes.
class FocusManager {
public:
    static FocusManager& Instance();

    bool IsObjectFocused() const { return isObjectInFocus; }
    void SetIsObjectFocused(bool value) { isObjectInFocus = value; }
    const Ref<NFocusGroup>& CurrentFocusGroup() const { return currentFocusGroup; }

    // Groups tell when they focus one of their objects.
    void RegisterFocusChange(const Ref<NFocusGroup>& group);

    // On top of the one that has the focus, which gets it back with LoseFocus.
    void AddFocusGroup(const Ref<NFocusGroup>& group);
    void LoseFocus();
    void ClearFocuses() { openedFocuses.clear(); }

    // The tab key leads on.
    void RegisterInput(Kavrin::Util::EventManagement::EventManager::EventArgs& args);

private:
    FocusManager();

    std::vector<Ref<NFocusGroup>> openedFocuses;
    Ref<NFocusGroup> currentFocusGroup;
    bool isObjectInFocus = false;
};
