/*
 * Groups a panel's sorted widgets into draw calls and keeps those in step with the panel.
 * UpdateGeometry runs first: it takes in changed widgets, sorts if asked, makes the list of draw
 * calls anew if asked and then rebuilds the mesh of each dirty one. UpdateDrawCalls follows and
 * places the draw calls where the panel's transform is. The setters for depth and clipping store
 * their value and pass it on to the existing draw calls at once, without a rebuild. Draw calls
 * come from a pool and go back to it when they run empty or the panel is disabled.
 */
#include "ui/render/core/UIPanel.h"

#include "core/logger/NLog.h"
#include "platform/scene/SceneObject.h"
#include "ui/render/core/UIWidget.h"
#include "ui/screen/DisplayChangeMonitor.h"

DESCRIBE(UIPanel) {
    type.Base<UIBasePanel>()
        .PrivateField("clipSoftness", &UIPanel::mClipSoftness)
        .PrivateField("depth", &UIPanel::mDepth);
}

template <class Function>
void UIPanel::ForEachDrawCall(const Function& function) {
    for (const Ref<UIDrawCall>& drawCall : generatedDrawCalls)
        if (drawCall)
            function(*drawCall);
}

void UIPanel::SetDepth(int value) {
    if (mDepth == value)
        return;
    mDepth = value;
    // The place in the list is added to the base, so the order within the panel holds: at depth 2
    // the draw calls get 300, 301, 302 and so on.
    for (std::size_t i = 0; i < generatedDrawCalls.size(); ++i)
        if (generatedDrawCalls[i])
            generatedDrawCalls[i]->SetSortingOrder(BaseSoritingOrder() + int(i));
    Dispatch(DepthChanged);
}

void UIPanel::SetActualClippingType(Clipping value) {
    if (mActualClipping == value)
        return;
    mActualClipping = value;
    const Vector4 range = DrawCallClipping();
    ForEachDrawCall([&](UIDrawCall& drawCall) {
        drawCall.UpdateClippingKeyword(value);
        drawCall.UpdateClipRange(range);
    });
}

void UIPanel::SetActualClippingSize(const Vector4& value) {
    if (mClipRange == value)
        return;
    mClipRange = value;
    const Vector4 range = DrawCallClipping();
    ForEachDrawCall([&range](UIDrawCall& drawCall) { drawCall.UpdateClipRange(range); });
}

void UIPanel::SetClippingSoftness(const Vector2& value) {
    if (mClipSoftness == value)
        return;
    mClipSoftness = value;
    ForEachDrawCall([&value](UIDrawCall& drawCall) { drawCall.UpdateClipSoftness(value); });
}

Vector2 UIPanel::ClippedSize() const {
    return {mClipRange.z != 0 ? mClipRange.z : float(DisplayChangeMonitor::ScreenWidth()),
            mClipRange.w != 0 ? mClipRange.w : float(DisplayChangeMonitor::ScreenHeight())};
}

// A clip range of (10, 20, 200, 100) gives (10, 20, 100, 50): the centre stays, the lengths are
// halved.
Vector4 UIPanel::DrawCallClipping() const {
    if (ActualClippingType() == Clipping::None)
        return {};
    const Vector2 size = ClippedSize();
    return {mClipRange.x, mClipRange.y, size.x / 2, size.y / 2};
}

bool UIPanel::IsVisible(const Vector3& worldPosition) const {
    if (mActualClipping == Clipping::None)
        return true;
    const Vector2 half = ClippedSize() / 2;
    // The clip rectangle lies in the panel's own space, so the point is brought there before it is
    // compared; a point on the edge counts as visible.
    const Vector3 place = GetTransform().InverseTransformPoint(worldPosition);
    return std::abs(place.x - mClipRange.x) <= half.x && std::abs(place.y - mClipRange.y) <= half.y;
}

void UIPanel::ReleaseDrawCalls() {
    while (!generatedDrawCalls.empty()) {
        const Ref<UIDrawCall> drawCall = generatedDrawCalls.back();
        generatedDrawCalls.pop_back();
        UIDrawCall::ReturnToPool(drawCall);
    }
}

void UIPanel::UpdateDrawCallLayer(int layer) {
    ForEachDrawCall([layer](UIDrawCall& drawCall) { drawCall.GetSceneObject().SetLayer(layer); });
}

void UIPanel::HandleDisable() {
    ReleaseDrawCalls();
    UIBasePanel::HandleDisable();
}

void UIPanel::UpdateGeometry() {
    UpdateChangedWidgets();
    // Runs of one material follow the order of the widgets, so sorting has to come before the draw
    // calls are made.
    if (needToSort)
        SortWidgets();
    if (rebuildPanel) {
        RecreateAllDrawCalls();
        rebuildPanel = false;
    }
    // The index moves on only past a draw call that stays; after an erase the next one has slid
    // into the same place.
    for (std::size_t i = 0; i < generatedDrawCalls.size();) {
        const Ref<UIDrawCall> drawCall = generatedDrawCalls[i];
        if (drawCall && (!drawCall->IsDirty() || RebuildDrawCall(*drawCall))) {
            ++i;
            continue;
        }
        generatedDrawCalls.erase(generatedDrawCalls.begin() + std::ptrdiff_t(i));
        UIDrawCall::ReturnToPool(drawCall);
    }
}

bool UIPanel::RebuildDrawCall(UIDrawCall& drawCall) {
    try {
        drawCall.WidgetGeometryToBuffers();
        if (!UIGeometry::BuffersNotEmpty())
            return false;
        drawCall.BuffersToMesh();
    } catch (...) {
        // A draw call that throws counts as kept, so one failure doesn't take it out of the panel.
        NLog::CurrentFatalError("Exception during UIPanel Update geoemtry", {}, this);
    }
    return true;
}

// Draw calls that show what they showed before stay as they are.
void UIPanel::RecreateAllDrawCalls() {
    // One that was never switched on doesn't say when it goes.
    std::erase_if(childWidgets, [](const Ref<UIWidget>& widget) { return !widget; });
    // The list starts empty again because AddDrawCall takes the sorting order from its length.
    std::vector<Ref<UIDrawCall>> former = std::exchange(generatedDrawCalls, {});
    for (auto widget = childWidgets.begin(); widget != childWidgets.end();) {
        const Ref<Material> material = (*widget)->IsDrawable() ? (*widget)->GetMaterial() : nullptr;
        if (!material) {
            (*widget)->TakeDrawCall(nullptr);
            ++widget;
            continue;
        }
        // What isn't drawn at all doesn't end a run.
        run.clear();
        // With materials A, A, B, A this makes three draw calls, since joining the last A to the
        // first two would change what covers what.
        for (; widget != childWidgets.end(); ++widget) {
            if (!(*widget)->IsDrawable())
                (*widget)->TakeDrawCall(nullptr);
            else if ((*widget)->GetMaterial() == material)
                run.push_back(*widget);
            else
                break;
        }
        AddDrawCall(*material, former);
        generatedDrawCalls.back()->ReplaceWidgets(run);
    }
    for (const Ref<UIDrawCall>& drawCall : former)
        UIDrawCall::ReturnToPool(drawCall);
}

void UIPanel::AddDrawCall(Material& material, std::vector<Ref<UIDrawCall>>& former) {
    const auto found = std::ranges::find_if(
        former, [&material](const Ref<UIDrawCall>& drawCall) { return drawCall && drawCall->DrawsWith(material); });
    Ref<UIDrawCall> drawCall;
    if (found != former.end()) {
        drawCall = *found;
        // Taken out so that a later run with the same material can't get the same draw call.
        former.erase(found);
    } else {
        drawCall = UIDrawCall::Fetch();
        drawCall->SetMaterial(&material);
        drawCall->SetPanel(this);
        // A new draw call hasn't been placed yet; forgetting the version makes UpdateDrawCalls
        // place them all even if the panel hasn't moved.
        placedVersion = std::nullopt;
    }
    drawCall->GetSceneObject().SetLayer(GetSceneObject().Layer());
    drawCall->SetSortingOrder(BaseSoritingOrder() + DrawCallCount());
    generatedDrawCalls.push_back(drawCall);
}

void UIPanel::UpdateDrawCalls() {
    if (generatedDrawCalls.empty())
        return;
    UIBasePanel::UpdateDrawCalls();

    const Transform& transform = GetTransform();
    const unsigned version = transform.Version();
    if (placedVersion == version)
        return;
    placedVersion = version;
    const Vector3 position = transform.Position();
    const Quaternion rotation = transform.Rotation();
    const Vector3 scale = transform.WorldScale();
    ForEachDrawCall([&](UIDrawCall& drawCall) {
        Transform& placed = drawCall.GetTransform();
        placed.SetLocalRotation(rotation);
        placed.SetLocalScale(scale);
        placed.SetLocalPosition(position);
    });
}

void UIPanel::UpdateAlpha(float alpha) {
    ForEachDrawCall([alpha](UIDrawCall& drawCall) { drawCall.UpdateAlpha(alpha); });
}
