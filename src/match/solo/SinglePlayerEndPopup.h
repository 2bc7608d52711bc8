#pragma once

#include "match/hud/MatchPopup.h"

class NLabel;
class UILabel;
class UITexture;

// What the match has brought. Taking it leads back to the menu.
class SinglePlayerEndPopup final : public MatchPopup {
public:
    static void Show(std::int64_t coins);

    void PerformDefaultAction() override {}

private:
    void Initialize(std::int64_t amount);
    void OnMouseClickBtnClaim();
    void Finish();

    Ref<UILabel> lblScore;
    Ref<NComponent> recordTag;
    Ref<UILabel> lblAmount;
    Ref<NGroup> btnClaimButton;
    Ref<UITexture> coinsImage;
    Ref<NLabel> lblButtonClaim;
    std::int64_t coinsEarned = 0;

    REFLECTED(SinglePlayerEndPopup);
};
