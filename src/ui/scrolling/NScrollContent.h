#pragma once

#include "ui/components/NGroup.h"

// The rows in a holder: as high as they need. After a row came, went or grew, call ForceResize here.
class NScrollContent final : public NGroup {
protected:
    void SizeChanged() override;

private:
    bool isFitting = false;

    REFLECTED(NScrollContent);
};
