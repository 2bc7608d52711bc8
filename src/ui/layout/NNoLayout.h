#pragma once

#include "ui/layout/NLayout.h"

// Leaves the children where they are. All groups without a layout share one.
class NNoLayout final : public NLayout {
public:
    static constexpr const char* NoLayoutName = "NoLayoutObject";

    static Ref<NNoLayout> Instance();

    LayoutTypes LayoutType() const override { return LayoutTypes::NoLayout; }
    void Resize() override {}
    void SizeChanged(float, float, float, float) override {}

    REFLECTED(NNoLayout);
};
