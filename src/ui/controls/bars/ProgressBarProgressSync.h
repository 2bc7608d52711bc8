#pragma once

#include "ui/components/Addon.h"
#include "ui/controls/bars/NProgressBar.h"

class UISprite;

// Fills a sprite as far as the bar that it stands on: a ring round a picture, for instance.
class ProgressBarProgressSync final : public Addon<NProgressBar> {
protected:
    void HandleStart() override;

private:
    void OnPositionChanged();

    Ref<UISprite> sprite;

    REFLECTED(ProgressBarProgressSync);
};
