/*
 * Keeps the list of panels and, on the late frame event, updates them in two stages:
 * UpdateGeometry in repeated passes until nothing is left to do or the passes run out, then
 * UpdateDrawCalls once for the panels still there. The flag updatedThisFrame on each panel links
 * the passes.
 */
#include "ui/render/core/UIPanelRefresher.h"

#include "core/logger/NLog.h"
#include "engine/frame/NEngineEvents.h"
#include "ui/addons/PanelAddon.h"

namespace {

// After everyone who still changes something at the end of a frame.
constexpr int LateFrameOrder = 400;
constexpr int MaxPasses = 16;

} // namespace

UIPanelRefresher::UIPanelRefresher() {
    Kavrin::Util::EngineLib::NEngineEvents::LateFrameDelegate().Subscribe(LateFrameOrder,
                                                                          Bind<&UIPanelRefresher::LateFrame>(this));
}

void UIPanelRefresher::Add(const Ref<UIBasePanel>& panel) {
    if (panel && std::find(allPanels.begin(), allPanels.end(), panel) == allPanels.end())
        allPanels.push_back(panel);
}

void UIPanelRefresher::Remove(const Ref<UIBasePanel>& panel) {
    if (!panel)
        return;
    const auto found = std::find(allPanels.begin(), allPanels.end(), panel);
    if (found != allPanels.end())
        allPanels.erase(found);
}

void UIPanelRefresher::RefreshPanelList(std::vector<Ref<UIBasePanel>>& panels) {
    PanelAddon::ProcessChangedPanels();

    std::erase_if(panels, [](const Ref<UIBasePanel>& panel) { return !panel; });
    for (const Ref<UIBasePanel>& panel : panels)
        panel->updatedThisFrame = false;

    // An update may bring panels, end some, or ask for another one. What asks again and again has to wait.
    bool updatedAny = true;
    // Once all panels are settled, one more pass finds nothing and ends the loop; a panel appended
    // during a pass is still reached in that same pass.
    for (int pass = 0; updatedAny && pass < MaxPasses; ++pass) {
        updatedAny = false;
        // By index, since an update may change the list and would leave iterators invalid.
        for (std::size_t i = 0; i < panels.size(); ++i) {
            const Ref<UIBasePanel> panel = panels[i];
            if (!panel || panel->updatedThisFrame)
                continue;
            updatedAny = true;
            try {
                panel->UpdateGeometry();
            } catch (...) {
                NLog::CurrentFatalError("Exception during UIPanel.UpdateGeometry()", {}, panel.Get());
            }
            // Set after a failed update too, or the panel would be tried again in the next pass.
            if (panel)
                panel->updatedThisFrame = true;
        }
    }
    for (std::size_t i = 0; i < panels.size(); ++i)
        if (const Ref<UIBasePanel> panel = panels[i])
            panel->UpdateDrawCalls();
}
