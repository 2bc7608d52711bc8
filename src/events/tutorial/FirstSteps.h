#pragma once

#include "core/delegates/NDelegate.h"
#include "engine/components/BehaviourProxy.h"
#include "platform/scene/Routine.h"

class ChangeNamePopup;
class HomePacks;
class NComponent;

// Leads a new player through the menu: he gives himself a name, then opens his first pack. Nothing else answers meanwhile.
class FirstSteps final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    // He has seen what the pack held.
    Kavrin::Util::BaseLib::NDelegate<> Finished;

    // Whenever the home page opens. Does nothing for those who know the way.
    void Begin();

protected:
    void HandleStart() override;

private:
    Routine AskForName();
    void PointAtFreePack();
    Routine KeepHeaderOff();
    void OnPopupOpening();
    void OnPopupClosed();
    void OnClaimingFreePack();
    void OnFreePackDone();

    Ref<HomePacks> packs;
    Ref<ChangeNamePopup> changeName; // while it is open
    Ref<NComponent> pointer;         // on the pack
    bool isFirstPack = false;

    REFLECTED(FirstSteps);
};
