#pragma once

#include "platform/base/Ref.h"

#include <functional>
#include <utility>
#include <vector>

class NComponent;
class Screenshot;

// What gives way to a popup: as a rule the screen below, for which a blurred picture stands in. All of it comes back when the
// value goes, and its popup lets it go as it begins to leave, whatever the reason:
//
//     const auto popup = GuiUtil::InstantiatePopup<ShopPopup>("UITemplates/.../ShopPopup", PopupBackdrop::Blurred());
class PopupBackdrop {
public:
    PopupBackdrop() = default; // nothing gives way
    // The action brings it back.
    explicit PopupBackdrop(std::function<void()> comeBack) { actions.push_back(std::move(comeBack)); }
    explicit PopupBackdrop(const Ref<Screenshot>& picture);
    // Of the target; without one of the top popup, else of the lowest screen.
    static PopupBackdrop Blurred(const Ref<NComponent>& target = nullptr);

    PopupBackdrop(PopupBackdrop&& other) noexcept : actions(std::exchange(other.actions, {})) {}
    PopupBackdrop& operator=(PopupBackdrop&& other) noexcept {
        std::swap(actions, other.actions);
        return *this;
    }
    ~PopupBackdrop() { Release(); }

    // What gave way later comes back earlier.
    void Add(PopupBackdrop later);
    void Release();

private:
    std::vector<std::function<void()>> actions;
};
