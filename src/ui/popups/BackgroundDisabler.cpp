#include "ui/popups/BackgroundDisabler.h"

#include "core/easing/EasingFunctions.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/PopupManager.h"

using Kavrin::Util::Easing::EasingFunctions;

DESCRIBE(BackgroundDisabler) {
    type.Base<Addon>();
}

void BackgroundDisabler::HandleStart() {
    Addon::HandleStart();
    MyComponent()->SetClickable(true);
    SafeSubscribe(MyComponent(), MouseEvents::OnClick, Bind<&BackgroundDisabler::OnClick>(this));
}

void BackgroundDisabler::FadeIn() {
    if (!fullAlpha)
        fullAlpha = MyComponent()->Alpha();
    if (fading)
        fading->Stop(false);
    MyComponent()->SetAlpha(0);
    fading = AddAnimation01(Bind(this, [this](float progress) { MyComponent()->SetAlpha(progress * *fullAlpha); }),
                            EasingFunctions::Linear, 0.25f);
}

void BackgroundDisabler::OnClick(Kavrin::Util::EventManagement::EventManager::EventArgs& args) {
    if (args.OriginalTarget() == Ref<IEventDispatcher>(MyComponent()))
        PopupManager::Instance().CloseTopPopup();
}
