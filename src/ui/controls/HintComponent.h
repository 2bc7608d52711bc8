#pragma once

#include "ui/components/NGroup.h"

// The box of a hint whose arrow points from between its two halves.
class HintComponent final : public NGroup {
public:
    const Ref<NComponent>& FirstHalf() const { return firstHalf; }
    const Ref<NComponent>& SecondHalf() const { return secondHalf; }

private:
    Ref<NComponent> firstHalf;
    Ref<NComponent> secondHalf;

    REFLECTED(HintComponent);
};
