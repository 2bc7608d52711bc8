#pragma once

#include "ui/components/NGroup.h"

class Player;
class UILabel;
class UISprite;

// How many copies of a card the player has, of those that its next level takes.
class UpgradeProgressControl final : public NGroup {
public:
    void Initialize(const Player& player);
    // Without updateImage the bar keeps its colour, also when it is full.
    void SetProgress(bool hasUpgrade, int collected, int required, bool updateImage);

private:
    Ref<UISprite> progressImage;
    Ref<UILabel> lblProgress;

    REFLECTED(UpgradeProgressControl);
};
