#include "ui/popups/PopupBackdrop.h"

#include "core/logger/NLog.h"
#include "ui/popups/Screenshot.h"

PopupBackdrop::PopupBackdrop(const Ref<Screenshot>& picture)
    : PopupBackdrop([picture] { Screenshot::Remove(picture); }) {}

PopupBackdrop PopupBackdrop::Blurred(const Ref<NComponent>& target) { return PopupBackdrop(Screenshot::Push(target)); }

void PopupBackdrop::Add(PopupBackdrop later) {
    for (auto& comeBack : std::exchange(later.actions, {}))
        actions.push_back(std::move(comeBack));
}

// One that fails doesn't keep the others away.
void PopupBackdrop::Release() {
    std::vector<std::function<void()>> left = std::exchange(actions, {});
    for (; !left.empty(); left.pop_back())
        try {
            left.back()();
        } catch (...) {
            NLog::CurrentFatalError("What lay behind a popup didn't come back");
        }
}
