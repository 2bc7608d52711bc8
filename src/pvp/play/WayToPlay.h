#pragma once

#include "engine/components/BehaviourProxy.h"

class NComponent;
class UISprite;

// The frame and the key of a way to play. One of them is golden: the one that brings the player on.
class WayToPlay final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    void SetGolden(bool isGolden);

private:
    Ref<NComponent> glow;
    Ref<UISprite> frame;
    Ref<UISprite> key;
    Ref<UISprite> sign;

    REFLECTED(WayToPlay);
};
