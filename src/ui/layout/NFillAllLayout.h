#pragma once

#include "ui/layout/NLayoutSettings.h"
#include "ui/layout/NLayout.h"

// Every child covers the whole content, or a share of it from the upper left corner.
class NFillAllLayout final : public NLayout {
public:
    LayoutTypes LayoutType() const override { return LayoutTypes::FillAll; }
    void SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) override;

    REFLECTED(NFillAllLayout);
};

class NFillAllLayoutSettings final : public NLayoutSettings {
public:
    float WidthRatio() const { return widthRatio; }
    void SetWidthRatio(float value) { widthRatio = value; }
    float HeightRatio() const { return heightRatio; }
    void SetHeightRatio(float value) { heightRatio = value; }

private:
    float widthRatio = 1;
    float heightRatio = 1;

    REFLECTED(NFillAllLayoutSettings);
};
