#pragma once

#include "ui/components/NGroup.h"

class NLabel;

// Lies over everything and catches all touches, but for those of what GuiSettingsZU lists. May say what to touch.
class ClickBlocker final : public NGroup {
public:
    // One for all who need one: it goes when everybody who has shown it has hidden it.
    static Ref<ClickBlocker> Show();
    static void Hide();

    // A new one. Without a parent it lies on the highest layer.
    static Ref<ClickBlocker> Create(Ref<NGroup> parent);

    void SetTapToContinue(bool isShown);
    const Ref<NLabel>& TapToContinueLabel() const { return tapToContinueLabel; }
    const Ref<NGroup>& TapToContinueGroup() const { return tapToContinueGroup; }

private:
    Ref<NLabel> tapToContinueLabel;
    Ref<NGroup> tapToContinueGroup;

    inline static Ref<ClickBlocker> instance;
    inline static int count = 0;

    REFLECTED(ClickBlocker);
};
