/*
 * Copies the progress of the bar it is added to into a sprite's fill amount, each time that bar
 * reports a new position after the start.
 */
#include "ui/controls/bars/ProgressBarProgressSync.h"

#include "ui/render/images/UISprite.h"

DESCRIBE(ProgressBarProgressSync) {
    type.Base<Addon<NProgressBar>>().PrivateField("sprite", &ProgressBarProgressSync::sprite);
}

void ProgressBarProgressSync::HandleStart() {
    Addon::HandleStart();
    SafeSubscribe(MyComponent(), NBaseBar::BarPositionChanged,
                  Bind<&ProgressBarProgressSync::OnPositionChanged>(this));
}

void ProgressBarProgressSync::OnPositionChanged() { sprite->SetFillAmount(MyComponent()->Progress()); }
