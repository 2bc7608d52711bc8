#pragma once

#include "ui/components/NGroup.h"

class UILabel;
class UISprite;

// A rating on the badge that its number asks for.
class TeamOvrRenderer final : public NGroup {
public:
    void Init(int rating);

private:
    Ref<UILabel> ovrCount;
    Ref<UISprite> ovrBackground;

    REFLECTED(TeamOvrRenderer);
};
