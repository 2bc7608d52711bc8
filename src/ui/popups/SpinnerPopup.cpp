/*
 * Keeps a stack of waiting popups, so that nested waits each have their own: Show pushes one, Hide
 * closes the newest, and InitializeState empties the stack through Hide.
 */
#include "ui/popups/SpinnerPopup.h"

#include "core/easing/EasingFunctions.h"
#include "engine/debug/Commands.h"
#include "ui/components/GuiUtil.h"
#include "ui/input/MouseEvents.h"

using Kavrin::Util::Easing::EasingFunctions;

DESCRIBE(SpinnerPopup) {
    type.Base<Popup>().PrivateField("disabler", &SpinnerPopup::disabler);
    type MEMBER_COMMANDS(SpinnerPopup, Show, Hide);
}

std::vector<Ref<SpinnerPopup>>& SpinnerPopup::Stack() {
    // Allocated once and never deleted, so no destructor releases the popups when the program
    // ends.
    static auto& stack = *new std::vector<Ref<SpinnerPopup>>;
    return stack;
}

Ref<SpinnerPopup> SpinnerPopup::Show() {
    const Ref<SpinnerPopup> popup =
        GuiUtil::InstantiatePopup<SpinnerPopup>("UITemplates/Torvane/Popups/SpinnerPopup/SpinnerPopup");
    if (!popup)
        throw Exception("The template of the spinner popup is missing");
    popup->SafeSubscribe(popup->disabler, MouseEvents::OnClick,
                         EventManager::GenericEventListener([](EventManager::EventArgs& args) { args.Consume(); }));
    popup->DisplayPopup();
    Stack().push_back(popup);
    return popup;
}

void SpinnerPopup::Hide() {
    if (Stack().empty())
        return;
    const Ref<SpinnerPopup> top = Stack().back();
    // Popped before closing, so a call to Hide from within Close would find the next popup, and
    // even an empty reference leaves the stack.
    Stack().pop_back();
    if (top)
        top->Close(true);
}

void SpinnerPopup::InitializeState() {
    while (!Stack().empty())
        Hide();
}

// A quick answer shows no spinner at all.
void SpinnerPopup::AnimatePopupOpening(const Ref<NComponent>& originComponent, Action callback) {
    Popup::AnimatePopupOpening(originComponent, std::move(callback));
    // Set after the base class has begun its own opening. With the quartic easing alpha is still
    // only 0.5^4 = 0.0625 halfway through.
    MyComponent()->SetAlpha(0);
    AddAnimation01(Bind(this, [this](float progress) { MyComponent()->SetAlpha(progress); }), EasingFunctions::EaseInQuartic,
                   0.25f);
}
