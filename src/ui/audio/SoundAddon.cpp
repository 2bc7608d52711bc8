#include "ui/audio/SoundAddon.h"

#include "platform/base/Text.h"
#include "settings/gui/GuiAudioSettings.h"
#include "ui/input/MouseEvents.h"

using Kavrin::Events::EventArgs;
using Kavrin::Events::HoverArgs;
using Kavrin::Events::PressArgs;

DESCRIBE(SoundAddon) {
    type.Base<Addon<NComponent>>()
        FIELDS(SoundAddon, ClickSound, PressSound, HoverSound);
}

static void Play(const std::string& name) {
    if (!IsWhiteSpace(name))
        GuiAudioSettings::Instance().PlaySound(name);
}

void SoundAddon::HandleStart() {
    Addon::HandleStart();
    const Ref<IEventDispatcher> component = MyComponent();
    SafeSubscribe(component, MouseEvents::OnClick, Bind(this, [this] { Play(ClickSound); }));
    SafeSubscribe(component, MouseEvents::OnPress, Bind(this, [this](EventArgs& args) {
        if (const auto* const press = dynamic_cast<PressArgs*>(&args); press && press->IsDown)
            Play(PressSound);
    }));
    SafeSubscribe(component, MouseEvents::OnHover, Bind(this, [this](EventArgs& args) {
        if (const auto* const hover = dynamic_cast<HoverArgs*>(&args); hover && hover->IsOver)
            Play(HoverSound);
    }));
}
