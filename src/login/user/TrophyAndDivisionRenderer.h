#pragma once

#include "ui/components/NGroup.h"

class UISprite;

namespace Kavrin::Torvane {
struct UserInfoExtended;
}

// A player's trophies and division.
class TrophyAndDivisionRenderer : public NGroup {
public:
    // Unknown trophies show as "-".
    void UpdateView(const Kavrin::Torvane::UserInfoExtended& info, bool trophiesKnown);

private:
    Ref<NLabel> trophiesCount;
    Ref<UISprite> divisionSprite;

    REFLECTED(TrophyAndDivisionRenderer);
};
