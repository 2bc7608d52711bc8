/*
 * Turns, shows and hides the spinners. SpinnerTX begins one looping animation when it starts,
 * while Spinner3D works out its angle anew in HandleUpdate. SpinnerZu makes its Spinner3D at the
 * first Show and keeps it for later ones.
 */
#include "ui/controls/SpinnerTX.h"

#include "core/easing/EasingFunctions.h"
#include "engine/audio/AudioSystem.h"
#include "platform/scene/Time.h"

using Kavrin::Audio::AudioSystem;
using Kavrin::Util::Easing::EasingFunctions;

DESCRIBE(SpinnerTX) {
    type.Base<NGroup>().PrivateField("ball", &SpinnerTX::ball);
}
DESCRIBE(Spinner3D) {
    type.Base<Component>().PrivateField("templateSize", &Spinner3D::templateSize);
}
DESCRIBE(SpinnerZu) {
    type.Base<NComponent6D>();
}

void SpinnerTX::OnStart() {
    NGroup::OnStart();
    // At progress 0.25 the ball stands at 270 degrees. The loop closes without a jump, as 360 and
    // 0 are the same angle.
    AddAnimation(Callback<void(float)>(Bind(this, [this](float progress) { ball->RotateFromCenter(360 - 360 * progress); })),
                 EasingFunctions::Linear, 0, 1, 2, 0, 0, AnimationType::Loop);
}

Ref<NSpinnerHolder> SpinnerTXExtensions::AddInPlaceSpinner(const Ref<NGroup>& group, SpinnerType type) {
    const Ref<NSpinnerHolder> holder = NSpinnerHolder::AddSpinner(group);
    if (holder)
        holder->SetCustomSpinnerTemplatePath(type == SpinnerType::Dark ? DarkSpinnerPath : LightSpinnerPath);
    return holder;
}

Vector3 Spinner3D::TemplateScale(float, float height) const { return Vector3::One * (templateSize * height); }

void Spinner3D::HandleUpdate() {
    Component::HandleUpdate();
    // Taken from the clock, not summed up: 0.5 s into a turn gives 90 degrees.
    GetTransform().SetLocalRotation(Quaternion::Euler(0, float(std::fmod(Time::UnscaledNow(), 2.0)) * 180, 0));
}

void SpinnerZu::Show() {
    if (!spinner)
        spinner = InstantiateTemplate<Spinner3D>("UITemplates/SpinnerZu");
    AudioSystem::PostEvent("UI_LOADING_SPINNER_START");
    SetVisibleAndEnabled(true);
}

void SpinnerZu::Hide() {
    // Asked before the hiding, so that the stop sound goes with a spinner that was showing.
    if (Visible())
        AudioSystem::PostEvent("UI_LOADING_SPINNER_STOP");
    SetVisibleAndEnabled(false);
}
