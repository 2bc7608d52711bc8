#pragma once

#include "ui/components/NComponent.h"

class NFocusGroup;

// Can have the keyboard's focus, and shares it with the others of its group.
class NFocusableObject : public NComponent {
public:
    const Ref<NFocusGroup>& MyFocusGroup() const { return myFocusGroup; }
    void SetMyFocusGroup(const Ref<NFocusGroup>& value);

protected:
    void OnAwake() override;

private:
    void OnFocusChange(EventArgs& args);

    Ref<NFocusGroup> myFocusGroup;

    REFLECTED(NFocusableObject);
};
