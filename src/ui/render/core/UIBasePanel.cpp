#include "ui/render/core/UIBasePanel.h"

#include "core/logger/NLog.h"
#include "platform/render/Material.h"
#include "platform/scene/SceneObject.h"
#include "ui/components/NGroup.h"
#include "ui/render/core/TreeOrder.h"
#include "ui/render/core/UIDrawCall.h"
#include "ui/render/core/UIPanelRefresher.h"
#include "ui/render/core/UIWidget.h"

DESCRIBE(UIBasePanel) { type.Base<AddonEventDispatcher<NGroup>>(); }

namespace {

// Widgets that change one another on and on are worked off further in the next frame.
constexpr int MaxRounds = 16;

} // namespace

float UIBasePanel::Alpha() const { return MyComponent()->GlobalAlpha(); }

void UIBasePanel::HandleEnable() {
    SetDirty();
    UIPanelRefresher::Instance().Add(this);
}

void UIBasePanel::HandleDisable() { UIPanelRefresher::Instance().Remove(this); }

void UIBasePanel::AddWidget(const Ref<UIWidget>& widget) {
    if (!widget)
        return;
    childWidgets.push_back(widget);
    needToSort = true;
    widget->MarkAsChanged(false);
}

void UIBasePanel::RemoveWidget(const Ref<UIWidget>& widget) {
    if (!widget)
        return;
    const std::size_t index = IndexOf(*widget);
    if (index != childWidgets.size())
        childWidgets.erase(childWidgets.begin() + std::ptrdiff_t(index));
    if (widget->queuedIn == this)
        widget->queuedIn = nullptr;
}

std::size_t UIBasePanel::IndexOf(const UIWidget& widget) const {
    if (needToSort)
        return std::size_t(std::find(childWidgets.begin(), childWidgets.end(), &widget) - childWidgets.begin());
    // Since it was sorted the list has only lost some. What is gone may stand anywhere.
    const std::size_t last = std::min(childWidgets.size(), std::size_t(widget.drawingPlace) + 1);
    for (std::size_t i = last; i-- > 0;)
        if (childWidgets[i] == &widget)
            return i;
    return childWidgets.size();
}

void UIBasePanel::Enqueue(UIWidget& widget, Queue& queue) {
    if (widget.queuedIn == this)
        return;
    widget.queuedIn = this;
    queue.secondary.push_back(&widget);
}

bool UIBasePanel::UpdateChangedWidgets() {
    if (changedLabels.secondary.empty() && changedWidgets.secondary.empty())
        return false;
    const Matrix4x4 worldToLocal = GetTransform().WorldToLocal();
    updatingWidgetsInProgress = true;
    ProcessChangedWidgets(changedLabels, worldToLocal);
    ProcessChangedWidgets(changedWidgets, worldToLocal);
    updatingWidgetsInProgress = false;
    return true;
}

void UIBasePanel::ProcessChangedWidgets(Queue& queue, const Matrix4x4& worldToLocal) {
    for (int round = 0; round < MaxRounds && !queue.secondary.empty(); ++round) {
        std::swap(queue.primary, queue.secondary);
        for (const Ref<UIWidget>& entry : queue.primary) {
            UIWidget* const widget = entry.Get();
            if (!widget || widget->queuedIn != this)
                continue;
            widget->queuedIn = nullptr;
            try {
                ProcessChangedWidget(*widget, worldToLocal);
            } catch (...) {
                widget->Geometry->Clear();
                NLog::CurrentFatalError("Exception during UIPanel.UpdateGeometry()", {}, widget);
            }
        }
        queue.primary.clear();
    }
}

void UIBasePanel::ProcessChangedWidget(UIWidget& widget, const Matrix4x4& worldToLocal) {
    const bool isFilledAnew = widget.UpdateGeometry(worldToLocal, generateNormals);
    if (UIDrawCall* const drawCall = widget.DrawCall().Get())
        isFilledAnew ? drawCall->SetDirty() : drawCall->SetMoved();
    else if (!rebuildPanel && widget.IsDrawable())
        JoinDrawCall(widget);
}

void UIBasePanel::JoinDrawCall(UIWidget& widget) {
    const Ref<Material> material = widget.GetMaterial();
    if (needToSort)
        SortWidgets();
    const std::size_t index = IndexOf(widget);
    if (!material || index == childWidgets.size()) {
        rebuildPanel = true;
        return;
    }

    // The nearest one that is drawn, on either side.
    const auto join = [&](const Ref<UIWidget>& neighbour) {
        // A hidden neighbour may have got another material since.
        const Ref<UIDrawCall> drawCall = neighbour->DrawCall();
        if (drawCall->SharedMaterial() != material)
            return false;
        widget.SetDrawCall(drawCall);
        drawCall->SetDirty();
        return true;
    };
    const auto isDrawn = [](const Ref<UIWidget>& entry) { return entry && entry->DrawCall(); };
    const auto place = childWidgets.begin() + std::ptrdiff_t(index);
    const auto before = std::find_if(std::make_reverse_iterator(place), childWidgets.rend(), isDrawn);
    if (before != childWidgets.rend() && join(*before))
        return;
    const auto after = std::find_if(place + 1, childWidgets.end(), isDrawn);
    if (after != childWidgets.end() && join(*after))
        return;
    rebuildPanel = true;
}

void UIBasePanel::SortWidgets() {
    needToSort = false;
    std::erase_if(childWidgets, [](const Ref<UIWidget>& widget) { return !widget; });
    TreeOrder::Number(childWidgets, GetTransform(), [](UIWidget& widget, int place) { widget.drawingPlace = place; });
    std::sort(childWidgets.begin(), childWidgets.end(), [](const Ref<UIWidget>& left, const Ref<UIWidget>& right) {
        const UIWidget& a = *left.Get();
        const UIWidget& b = *right.Get();
        return a.Depth() != b.Depth() ? a.Depth() < b.Depth() : a.drawingPlace < b.drawingPlace;
    });
    for (std::size_t i = 0; i < childWidgets.size(); ++i)
        childWidgets[i]->drawingPlace = int(i);
}

void UIBasePanel::UpdateDrawCalls() {
    const float alpha = Alpha();
    if (alpha == lastAlpha)
        return;
    lastAlpha = alpha;
    UpdateAlpha(alpha);
}
