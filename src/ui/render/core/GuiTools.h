#pragma once

#include "platform/base/TypeName.h"
#include "platform/math/Vector3.h"
#include "platform/scene/SceneObject.h"

#include <functional>
#include <optional>
#include <span>

class NComponent;
class UIWidget;

// What screens do again and again with widgets and scene objects. The tags in texts: MarkupTags.h.
namespace GuiTools {

// The depths of all widgets put together two by two. The default without any.
int CalculateDepth(std::span<const Ref<UIWidget>> widgets, int defaultDepth,
                   const std::function<int(int, int)>& comparison);
// In front of everything that the component shows, or behind it.
int CalculateNextHighestDepth(const NComponent& component);
int CalculateNextLowestDepth(const NComponent& component);

// "Screen\Header\Title"
std::string GetHierarchy(const Component& component);
SceneObject& GetRoot(const SceneObject& object);
// Also of itself.
bool IsChild(const Ref<Transform>& parent, const Ref<Transform>& child);

// Shows also what is below it, unless something there is shown already.
void SetActive(SceneObject& object, bool state);
void SetActiveChildren(SceneObject& object, bool state);
inline void SetActiveSelf(SceneObject& object, bool state) { object.SetActive(state); }
// With everything below.
void SetLayer(SceneObject& object, int layer);

// At the end of the frame; a scene object leaves its parent at once.
void Destroy(Object* object);
inline void DestroyImmediate(Object* object) { ::Destroy(object); }

// To every active scene object that has such a method.
void Broadcast(std::string_view method, const std::string& parameter = {});
template <class T>
std::vector<Ref<T>> FindAll() {
    return ::FindAll<T>();
}
// "Label" for UILabel.
std::string GetName(std::string_view fullTypeName);
template <class T>
std::string GetName() {
    return GetName(FullNameOf<T>());
}

inline Vector3 Round(const Vector3& value) { return {::Round(value.x), ::Round(value.y), ::Round(value.z)}; }

std::string ClipboardText();
void SetClipboardText(const std::string& value);

} // namespace GuiTools
