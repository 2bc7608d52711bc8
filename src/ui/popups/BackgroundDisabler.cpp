#include "ui/popups/BackgroundDisabler.h"

#include "ui/input/MouseEvents.h"
#include "ui/popups/PopupManager.h"

DESCRIBE(BackgroundDisabler) {
    type.Base<Addon>();
}

void BackgroundDisabler::HandleStart() {
    Addon::HandleStart();
    MyComponent()->SetClickable(true);
    SafeSubscribe(Ref<IEventDispatcher>(MyComponent()), MouseEvents::OnClick, Bind<&BackgroundDisabler::OnClick>(this));
}

void BackgroundDisabler::OnClick(Kavrin::Util::EventManagement::EventManager::EventArgs& args) {
    if (args.OriginalTarget() == Ref<IEventDispatcher>(MyComponent()))
        PopupManager::Instance().CloseTopPopup();
}
