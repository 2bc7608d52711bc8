#pragma once

#include "platform/math/Matrix4x4.h"
#include "ui/components/AddonEventDispatcher.h"

#include <vector>

class NGroup;
class UIWidget;

// Keeps the widgets below a group and works off their changes once per frame. A widget that appears joins the draw call of
// a neighbour with its material, where there is one; else all draw calls of the panel are made anew.
class UIBasePanel : public AddonEventDispatcher<NGroup> {
public:
    // The whole group's.
    float Alpha() const;

    // Sorted from the lowest to the highest after each update.
    const std::vector<Ref<UIWidget>>& ChildWidgets() const { return childWidgets; }
    bool UpdatingWidgetsInProgress() const { return updatingWidgetsInProgress; }

    // All draw calls are made anew at the next update.
    void SetDirty() { rebuildPanel = needToSort = true; }
    void MarkUnsorted() { needToSort = true; }
    // Once more in the same frame, when what it drew with has changed in the meantime.
    void UpdateAgainInThisFrame() { updatedThisFrame = false; }

    // For widgets. Labels are worked off before all others, since their words may change sizes.
    void AddWidget(const Ref<UIWidget>& widget);
    void RemoveWidget(const Ref<UIWidget>& widget);
    void WidgetChanged(UIWidget& widget) { Enqueue(widget, changedWidgets); }
    void LabelChanged(UIWidget& label) { Enqueue(label, changedLabels); }

    // For UIPanelRefresher.
    virtual void UpdateGeometry() {}
    virtual void UpdateDrawCalls();

protected:
    // Whether there was anything to work off.
    bool UpdateChangedWidgets();
    void SortWidgets();
    virtual void UpdateAlpha([[maybe_unused]] float alpha) {}

    void HandleEnable() override;
    void HandleDisable() override;

    bool generateNormals = false;
    bool rebuildPanel = true;
    bool needToSort = false;
    std::vector<Ref<UIWidget>> childWidgets;

private:
    friend class UIPanelRefresher;

    // What changes while one half is worked off waits in the other. A widget knows the panel in whose queue it is.
    struct Queue {
        std::vector<Ref<UIWidget>> primary;
        std::vector<Ref<UIWidget>> secondary;
    };
    void Enqueue(UIWidget& widget, Queue& queue);
    void ProcessChangedWidgets(Queue& queue, const Matrix4x4& worldToLocal);
    void ProcessChangedWidget(UIWidget& widget, const Matrix4x4& worldToLocal);
    void JoinDrawCall(UIWidget& widget);
    // The size of the list when it isn't there.
    std::size_t IndexOf(const UIWidget& widget) const;

    bool updatedThisFrame = false;
    bool updatingWidgetsInProgress = false;
    Queue changedWidgets;
    Queue changedLabels;
    float lastAlpha = 0;

    REFLECTED(UIBasePanel);
};
