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

void BackgroundDisabler::FadeIn() { Fade(EasingFunctions::Linear, 0.25f); }

void BackgroundDisabler::LightUp(float seconds) {
    Fade(Bind([](float progress) { return std::fabs(1 - 2 * progress); }), 2 * seconds);
}

void BackgroundDisabler::Fade(Kavrin::Util::Easing::EaseFunction darkness, float seconds) {
    if (!fullAlpha)
        fullAlpha = MyComponent()->Alpha();
    if (fading)
        fading->Stop(false);
    const auto show = Bind(this, [this](float part) { MyComponent()->SetAlpha(part * *fullAlpha); });
    show(darkness(0));
    fading = AddAnimation01(show, std::move(darkness), seconds);
}

void BackgroundDisabler::OnClick(Kavrin::Util::EventManagement::EventManager::EventArgs& args) {
    if (args.OriginalTarget() == Ref<IEventDispatcher>(MyComponent()))
        PopupManager::Instance().CloseTopPopup();
}
