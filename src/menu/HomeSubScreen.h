#pragma once

#include "platform/base/Ptr.h"
#include "ui/components/NGroup.h"

struct EventInfo;

// A part of the home screen that takes the place of the others. The home screen finds it through a field of HomeScreenUI.
class HomeSubScreen : public NGroup {
public:
    enum class Kind { Main = 1, Play = 2, ChooseArena = 3, PlayWithFriends = 4, FreeKickEvent = 5 };
    // Of the home screen's instructions: where to, and the event of a cup.
    static constexpr const char* NavigateToSubScreen = "navigateToSubScreen";
    static constexpr const char* AdditionalDataForNavigation = "additionalDataForNavigaton";

    // The event is that of a cup, for its stages.
    virtual void Initialize(const Ptr<EventInfo>& event = nullptr) = 0;
    virtual void Hide() { SetVisibleAndEnabled(false); }

    REFLECT_NESTED_ENUM(Kind, Main, Play, ChooseArena, PlayWithFriends, FreeKickEvent);
    REFLECTED(HomeSubScreen);
};
