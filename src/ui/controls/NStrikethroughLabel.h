#pragma once

#include "ui/controls/NLabel.h"

// With a line through it: a price that no longer counts.
class NStrikethroughLabel : public NLabel {
public:
    void UpdateStrikethrough();
    void OnMove() override;
    void SetGlobalVisible(bool value) override;

protected:
    void SizeChanged() override;
    void OnStart() override;

private:
    Ref<NComponent> strikethroughComponent;
    Dimension lineHorizontalOffset; // beyond both ends
    Dimension lineVerticalOffset;   // above the middle

    REFLECTED(NStrikethroughLabel);
};
