#pragma once

#include "engine/components/BehaviourProxy.h"

class NComponent;

// Free kicks for as long as the player likes, without a match around them. A small button leads back to the menu.
void OpenPitch();

class PitchExit final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;
    void HandleDestroy() override;

private:
    void Leave();

    Ref<NComponent> button;

    REFLECTED(PitchExit);
};
