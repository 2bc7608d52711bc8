#pragma once

#include "engine/extensions/SceneObjectExtensions.h"
#include "ui/components/NGroup.h"

class Popup;
class PopupBackdrop;

// Components made from templates, and texts in colour.
namespace GuiUtil {

// Copies a template into a group. None without a template; without a group the copy is a root.
Ref<NComponent> InstantiateNComponent(const Ref<NGroup>& parent, const Ref<NComponent>& original);
Ref<NComponent> InstantiateNComponent(const Ref<NGroup>& parent, std::string_view templatePath);
template <class T>
Ref<T> InstantiateNComponent(const Ref<NGroup>& parent, const Ref<T>& original) {
    return InstantiateNComponent(parent, Ref<NComponent>(original)).template As<T>();
}
// A new one on an object of that name.
template <class T>
Ref<T> InstantiateNComponent(const Ref<NGroup>& parent, const std::string& objectName) {
    const Ref<SceneObject> above = parent ? &parent->GetSceneObject() : nullptr;
    return Kavrin::Util::EngineLib::SceneObjectExtensions::AddChild<T>(above, objectName);
}
// An empty group with an absolute layout.
Ref<NGroup> InstantiateNComponentWithWidget(const Ref<NGroup>& parent, const std::string& objectName);

// The panel in the front among those at or below the component; none when there is none, which counts as depth 0.
Ref<PanelAddon> FindPanelWithMaxDepth(const NComponent& component);
int FindMaxPanelDepth(const NComponent& component);
// For a panel the one above that of its parent; else just above all widgets of the same kind, labels or others, that the
// panel above the component draws.
int GetSensibleDepthFor(const NComponent& component);
// A panel of its own for a group, or none any more. What it shows moves there, but for what has panels of its own.
void SetPanel(const Ref<NGroup>& group, int depth, bool ignoreClipping);
inline void SetPanelIgnoreClipping(const Ref<NGroup>& group, int depth) { SetPanel(group, depth, true); }
void RemovePanel(const Ref<NGroup>& group);

// Those right below that the validator accepts; all without one.
std::vector<Ref<NComponent>> GetNComponentsInChildren(const NComponent& root,
                                                      const std::function<bool(const NComponent&)>& validator = nullptr);

// Below, at or above 0, for sorting.
int CompareTransformsByName(const Transform& x, const Transform& y);

// A popup that isn't shown yet; see Popup. None without a template, or when its class is another one.
Ref<Popup> InstantiatePopup(const Ref<Popup>& original);
Ref<Popup> InstantiatePopup(std::string_view templatePath);
template <class T>
Ref<T> InstantiatePopup(std::string_view templatePath) {
    return InstantiatePopup(templatePath).template As<T>();
}
// With what gives way to it until it leaves.
Ref<Popup> InstantiatePopup(std::string_view templatePath, PopupBackdrop&& backdrop);
template <class T>
Ref<T> InstantiatePopup(std::string_view templatePath, PopupBackdrop&& backdrop) {
    return InstantiatePopup(templatePath, std::move(backdrop)).template As<T>();
}

// The text between the tags that colour it in labels.
std::string ColorLabelText(const Color32& color, const std::string& text);

} // namespace GuiUtil
