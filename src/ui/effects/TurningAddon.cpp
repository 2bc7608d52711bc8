/*
 * Turns its component by unscaled time and then sets its middle on that of the parent.
 */
#include "ui/effects/TurningAddon.h"

#include "platform/scene/Time.h"
#include "ui/components/NGroup.h"

DESCRIBE(TurningAddon) { type.Base<Addon<NComponent>>().PrivateField("speed", &TurningAddon::speed); }

void TurningAddon::HandleUpdate() {
    NComponent& picture = *MyComponent();
    if (!picture.GlobalVisible() || !picture.Parent())
        return;
    // Wrapping keeps the number small: 359 + 2 becomes 1.
    angle = std::fmod(angle + speed * Time::UnscaledDelta(), 360.0f);
    picture.RotateTo(-angle);
    // Layouts place it by its corner.
    picture.SetPivotPosition(picture.Parent()->PivotPosition(0.5f, 0.5f), 0.5f, 0.5f);
}
