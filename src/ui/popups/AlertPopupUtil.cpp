#include "ui/popups/AlertPopupUtil.h"

#include "ui/popups/Screenshot.h"

namespace {

// Goes once: before an answer that closes the alert is passed on, else when the alert leaves.
struct Backdrop {
    Ref<Screenshot> picture = Screenshot::Push();

    void Remove() { Screenshot::Remove(std::exchange(picture, nullptr)); }
};

} // namespace

Ref<AlertPopup> AlertPopupUtil::Show(const AlertPopupInfo& info, AlertPopup::AnswerHandler onUserClick) {
    const auto backdrop = MakePtr<Backdrop>();
    Ref<AlertPopup> alert;
    try {
        const auto answer = [backdrop, onUserClick, canBeClosed = info.CanBeClosed](PopupButtonType button) {
            if (canBeClosed || button == PopupButtonType::Close)
                backdrop->Remove();
            if (onUserClick)
                onUserClick(button);
        };
        alert = AlertPopup::Show(info, Bind(answer));
    } catch (...) {
        backdrop->Remove();
        throw;
    }
    if (alert)
        alert->SetLeavingAction([backdrop] { backdrop->Remove(); });
    else
        backdrop->Remove();
    return alert;
}
