#pragma once

#include "engine/components/BehaviourProxy.h"

#include <vector>

class NBaseList;

// Where one row is drawn by several lists side by side: what happens to a renderer of one happens to those of the others.
class SyncListRendererStateController final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    void SubscribeToAllLists();
    void UnsubscribeFromAllLists();

protected:
    void HandleStart() override { SubscribeToAllLists(); }

private:
    void OnListRendererStateChanged(Kavrin::Util::EventManagement::EventManager::EventArgs& args);

    std::vector<Ref<NBaseList>> allLists;

    REFLECTED(SyncListRendererStateController);
};
