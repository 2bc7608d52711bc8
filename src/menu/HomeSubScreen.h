#pragma once

#include "platform/base/Ptr.h"
#include "ui/components/NGroup.h"

struct EventInfo;

// A part of the home screen that takes the place of the others. The home screen finds it through a field of HomeScreenUI.
class HomeSubScreen : public NGroup {
public:
    // The event is that of a cup, for its stages.
    virtual void Initialize(const Ptr<EventInfo>& event = nullptr) = 0;
    virtual void Hide() { SetVisibleAndEnabled(false); }

    REFLECTED(HomeSubScreen);
};
