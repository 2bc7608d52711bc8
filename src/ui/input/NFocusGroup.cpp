/*
 * Keeps focusable objects in reading order together with the index of the selected one. Focus,
 * FocusFirst and FocusNext choose an index and hand that object to the event manager of its
 * camera, while FocusObject goes the other way and moves the index to an object that already has
 * the focus. FocusManager learns which group is the current one.
 */
#include "ui/input/NFocusGroup.h"

#include "core/math/MathUtil.h"
#include "ui/input/CameraEventManager.h"
#include "ui/input/FocusManager.h"
#include "ui/input/NFocusableObject.h"
#include "ui/screen/CameraBookkeeper.h"

namespace MathUtil = Kavrin::Util::BaseLib::MathUtil;

DESCRIBE(NFocusGroup) {
    type.Base<BehaviourProxy>();
}

void NFocusGroup::HandleWake() {
    if (groupObjects.empty())
        UpdateGroup();
}

void NFocusGroup::UpdateGroup() {
    groupObjects = GetComponentsInChildren<NFocusableObject>(true);
    const auto place = [](const Ref<NFocusableObject>& object) { return object->GetTransform().Position(); };
    // Rows first, since "nearly as high" alone gives no order.
    std::stable_sort(groupObjects.begin(), groupObjects.end(),
                     [&](const auto& a, const auto& b) { return place(a).y > place(b).y; });
    // Each round cuts off one row: the objects about as high as its first one, sorted by x. The
    // first one matches itself, so the row is not empty and the loop moves on.
    for (auto row = groupObjects.begin(); row != groupObjects.end();) {
        const auto end = std::find_if(row, groupObjects.end(), [&](const auto& object) {
            return !MathUtil::Approximately(place(object).y, place(*row).y);
        });
        std::stable_sort(row, end, [&](const auto& a, const auto& b) { return place(a).x < place(b).x; });
        row = end;
    }
    for (const Ref<NFocusableObject>& object : groupObjects)
        object->SetMyFocusGroup(this);
}

// Needs a selectedIndex that is set and lies within groupObjects.
void NFocusGroup::GiveFocusToSelected() {
    const Ref<NFocusableObject>& object = groupObjects[std::size_t(*selectedIndex)];
    if (!object)
        return;
    if (const Ref<CameraEventManager> manager = CameraBookkeeper::GetManagerForObject(object))
        manager->SetFocusedObject(object);
}

void NFocusGroup::Focus() {
    if (!groupObjects.empty()) {
        // UpdateGroup replaces the list but leaves the index, so index 5 may meet only three
        // objects; it then falls back to 0.
        if (!selectedIndex || *selectedIndex >= int(groupObjects.size()))
            selectedIndex = 0;
        GiveFocusToSelected();
    }
    FocusManager::Instance().RegisterFocusChange(this);
}

void NFocusGroup::FocusFirst() {
    selectedIndex = 0;
    if (!groupObjects.empty()) {
        GiveFocusToSelected();
        FocusManager::Instance().SetIsObjectFocused(true);
    } else if (const Ref<CameraEventManager> manager = CameraBookkeeper::GetManagerForSceneObject(&GetSceneObject()))
        manager->SetFocusedObject(nullptr);
    FocusManager::Instance().RegisterFocusChange(this);
}

void NFocusGroup::FocusNext() {
    if (groupObjects.empty())
        return;
    // With three objects, index 2 leads to 3 % 3 = 0. The remainder also brings an outdated index
    // back into range.
    selectedIndex = selectedIndex ? (*selectedIndex + 1) % int(groupObjects.size()) : 0;
    GiveFocusToSelected();
}

void NFocusGroup::FocusObject(const Ref<NFocusableObject>& object) {
    FocusManager& manager = FocusManager::Instance();
    manager.SetIsObjectFocused(true);
    const bool isCurrent = manager.CurrentFocusGroup() == this;
    if (isCurrent && selectedIndex && *selectedIndex < int(groupObjects.size()) &&
        groupObjects[std::size_t(*selectedIndex)] == object)
        return;
    const auto found = std::find(groupObjects.begin(), groupObjects.end(), object);
    // A stranger changes neither the index nor the current group.
    if (found == groupObjects.end())
        return;
    selectedIndex = int(found - groupObjects.begin());
    if (!isCurrent)
        manager.RegisterFocusChange(this);
}
