#pragma once

#include "engine/singletons/GenericSingleton.h"
#include "platform/base/Ref.h"

#include <vector>

class UIBasePanel;

// Brings all panels up to date at the end of each frame's updates.
class UIPanelRefresher : public Kavrin::Util::Singleton::GenericSingleton<UIPanelRefresher> {
public:
    UIPanelRefresher();

    void Add(const Ref<UIBasePanel>& panel);
    void Remove(const Ref<UIBasePanel>& panel);
    int PanelCount() const { return int(allPanels.size()); }

    void LateFrame() { RefreshPanelList(allPanels); }

private:
    static void RefreshPanelList(std::vector<Ref<UIBasePanel>>& panels);

    std::vector<Ref<UIBasePanel>> allPanels;
};
