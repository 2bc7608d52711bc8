#include "ui/input/FocusManager.h"

#include "ui/input/InputEventManager.h"
#include "ui/input/NFocusGroup.h"

FocusManager& FocusManager::Instance() {
    static FocusManager& instance = *new FocusManager;
    return instance;
}

FocusManager::FocusManager() {
    InputEventManager::Instance().Subscribe(InputEventManager::OnKeyStroke, Bind<&FocusManager::RegisterInput>(this));
}

void FocusManager::RegisterFocusChange(const Ref<NFocusGroup>& group) {
    currentFocusGroup = group;
    isObjectInFocus = true;
}

void FocusManager::AddFocusGroup(const Ref<NFocusGroup>& group) {
    if (currentFocusGroup)
        openedFocuses.push_back(currentFocusGroup);
    currentFocusGroup = group;
    group->FocusFirst();
}

void FocusManager::LoseFocus() {
    // Closed pages may have taken theirs along.
    while (!openedFocuses.empty() && !openedFocuses.back())
        openedFocuses.pop_back();
    if (openedFocuses.empty()) {
        currentFocusGroup = nullptr;
        return;
    }
    currentFocusGroup = openedFocuses.back();
    openedFocuses.pop_back();
    currentFocusGroup->Focus();
}

void FocusManager::RegisterInput(Kavrin::Util::EventManagement::EventManager::EventArgs& args) {
    const auto* const stroke = dynamic_cast<InputEventManager::KeyStrokeArgs*>(&args);
    if (!stroke || !currentFocusGroup || stroke->Text != "\t")
        return;
    if (isObjectInFocus)
        currentFocusGroup->FocusNext();
    else
        currentFocusGroup->Focus();
    isObjectInFocus = true;
}
