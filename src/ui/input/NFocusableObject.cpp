/*
 * Listens to its own focus event from waking on and reports a gained focus to its group, so that
 * the group's index follows wherever the focus came from.
 */
#include "ui/input/NFocusableObject.h"

#include "ui/input/MouseEvents.h"
#include "ui/input/NFocusGroup.h"

DESCRIBE(NFocusableObject) {
    type.Base<NComponent>();
}

void NFocusableObject::SetMyFocusGroup(const Ref<NFocusGroup>& value) {
    myFocusGroup = value;
}

void NFocusableObject::OnAwake() {
    SafeSubscribe(this, MouseEvents::OnFocusChange, Bind<&NFocusableObject::OnFocusChange>(this));
}

void NFocusableObject::OnFocusChange(EventArgs& args) {
    const auto* const change = dynamic_cast<Kavrin::Events::FocusChangedArgs*>(&args);
    // A lost focus, or an object without a group, changes nothing.
    if (change && change->InFocus && myFocusGroup)
        myFocusGroup->FocusObject(this);
}
