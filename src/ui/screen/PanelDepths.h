#pragma once

#include "engine/singletons/GenericSingleton.h"

// Which panels lie above which: everything that gives a panel its depth takes it from here.
class PanelDepths : public Kavrin::Util::Singleton::GenericSingleton<PanelDepths> {
public:
    virtual ~PanelDepths() = default;

    int SceneMinimum = -100;
    int SceneMaximum = 99;
    int PopupMinimum = 100;
    int PopupMaximum = 150;
    int HintOverlayLayer = 164;
    int TooltipOverlayLayer = 165;
    int DraggableCloneLayer = 170; // copies of what is dragged
    int ToastLayer = 174;
    int MaximumPanelDepth = 197; // what catches clicks
};

// Those of the game.
class PanelDepthsZu final : public PanelDepths {
public:
    PanelDepthsZu() {
        HintOverlayLayer = 193;
        DraggableCloneLayer = 194;
    }

    int HudGui = -1;
    int Map2DGui = -2;
    int TutorialArrow = 141;
    int TutorialHint1 = 142;
    int TutorialHint2 = 143;
    int TutorialBackground = 150;
    int TutorialHand = 192;
    int FlyingCurrencyLayer = 195; // coins and gems on their way to the header

    // Nullptr where others are in use.
    static PanelDepthsZu* Instance() { return dynamic_cast<PanelDepthsZu*>(&PanelDepths::Instance()); }
};
