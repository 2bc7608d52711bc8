#pragma once

#include "engine/components/BehaviourProxy.h"

#include <optional>
#include <vector>

class NFocusableObject;

// The focusable objects below its own, from top to bottom and from left to right. The tab key leads from one to the next.
class NFocusGroup final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    // Finds its objects anew.
    void UpdateGroup();

    // The object that had the focus last, or the first one.
    void Focus();
    void FocusFirst();
    // After the last one comes the first.
    void FocusNext();
    // Takes note that the object has the focus.
    void FocusObject(const Ref<NFocusableObject>& object);

    const std::vector<Ref<NFocusableObject>>& GroupObjects() const { return groupObjects; }
    std::optional<int> SelectedIndex() const { return selectedIndex; }

protected:
    void HandleWake() override;

private:
    void GiveFocusToSelected();

    std::vector<Ref<NFocusableObject>> groupObjects;
    std::optional<int> selectedIndex;

    REFLECTED(NFocusGroup);
};
