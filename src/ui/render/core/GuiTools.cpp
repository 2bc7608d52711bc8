/*
 * Helpers for widgets and scene objects that work on the live scene and store nothing themselves.
 * Depths are folded over the widgets found below a component, and showing an object can run down
 * through its children by way of two functions that call each other. Much of the rest passes on to
 * the platform or to the scene object extensions.
 */
#include "ui/render/core/GuiTools.h"

#include "engine/extensions/SceneObjectExtensions.h"
#include "platform/input/Clipboard.h"
#include "ui/components/NComponent.h"
#include "ui/render/core/UIWidget.h"

// The first depth starts the fold, so the default never mixes with real depths.
int GuiTools::CalculateDepth(std::span<const Ref<UIWidget>> widgets, int defaultDepth,
                             const std::function<int(int, int)>& comparison) {
    if (widgets.empty())
        return defaultDepth;
    int depth = widgets.front()->Depth();
    for (const Ref<UIWidget>& widget : widgets.subspan(1))
        depth = comparison(depth, widget->Depth());
    return depth;
}

// Depths 3 and 7 give 8; without widgets the result is 0 + 1 = 1.
int GuiTools::CalculateNextHighestDepth(const NComponent& component) {
    return CalculateDepth(component.GetComponentsInChildren<UIWidget>(), 0,
                          [](int a, int b) { return std::max(a, b); }) + 1;
}

int GuiTools::CalculateNextLowestDepth(const NComponent& component) {
    return CalculateDepth(component.GetComponentsInChildren<UIWidget>(), 0,
                          [](int a, int b) { return std::min(a, b); }) - 1;
}

std::string GuiTools::GetHierarchy(const Component& component) {
    std::string result = component.Name();
    for (const Transform* parent = component.GetTransform().Parent(); parent; parent = parent->Parent())
        result = parent->Name() + "\\" + result;
    return result;
}

SceneObject& GuiTools::GetRoot(const SceneObject& object) { return object.GetTransform().Root().GetSceneObject(); }

bool GuiTools::IsChild(const Ref<Transform>& parent, const Ref<Transform>& child) {
    return parent && child && child->IsChildOf(*parent);
}

// Hiding leaves the children's own states alone. When shown again, a window with one active tab
// therefore shows just that tab, while one without an active child has its children shown, and the
// same test is made in them.
void GuiTools::SetActive(SceneObject& object, bool state) {
    object.SetActive(state);
    if (!state)
        return;
    const std::vector<Transform*>& children = object.GetTransform().Children();
    if (std::ranges::none_of(children, [](const Transform* child) { return child->GetSceneObject().IsActive(); }))
        SetActiveChildren(object, true);
}

void GuiTools::SetActiveChildren(SceneObject& object, bool state) {
    for (SceneObject& child : Kavrin::Util::EngineLib::SceneObjectExtensions::Loop(object))
        SetActive(child, state);
}

void GuiTools::SetLayer(SceneObject& object, int layer) {
    Kavrin::Util::EngineLib::SceneObjectExtensions::SetLayerRecursively(object, layer);
}

void GuiTools::Destroy(Object* object) {
    // Leaving the parent now keeps the dying object out of its list of children for the rest of
    // the frame. Other objects, such as components, stay where they are.
    if (auto* sceneObject = dynamic_cast<SceneObject*>(object))
        sceneObject->GetTransform().SetParent(nullptr);
    ::Destroy(object);
}

// The list is made before the first message, so objects that a receiver creates aren't reached.
// Each entry is tested only when its turn comes, because receivers may change the scene meanwhile.
void GuiTools::Broadcast(std::string_view method, const std::string& parameter) {
    for (const Ref<Transform>& transform : ::FindAll<Transform>())
        if (transform)
            transform->GetSceneObject().SendMessage(method, parameter);
}

// Only a prefix at the very start is cut, so a name that begins with a namespace stays whole.
std::string GuiTools::GetName(std::string_view fullTypeName) {
    return std::string(fullTypeName.starts_with("UI") ? fullTypeName.substr(2) : fullTypeName);
}

std::string GuiTools::ClipboardText() { return Clipboard::Text(); }
void GuiTools::SetClipboardText(const std::string& value) { Clipboard::SetText(value); }
