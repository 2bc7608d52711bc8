#pragma once

#include "platform/math/Vector2.h"
#include "platform/scene/SceneObject.h"

#include <functional>
#include <string>

// Ways through the tree of transforms. None may be handed over wherever a Ref is taken.
namespace Kavrin::Util::EngineLib::TransformExtensions {

using Condition = std::function<bool(Transform&)>;

// The names from just below the target down to this one: "Panel/Title". From the root when the target isn't above it.
std::string GetRelativePath(const Ref<Transform>& current, const Ref<Transform>& target);
// This one for a blank path, none when a part of it is missing.
Ref<Transform> GetChildByRelativePath(const Ref<Transform>& current, std::string_view path);
// The one at the same place below another root, of exactly the same type.
Ref<Component> FindMatchingComponent(const Ref<Transform>& root, const Ref<Component>& component,
                                     const Ref<Transform>& mirrorRoot);

// They look at this one and all shown ones below it, depth first.
Ref<Transform> GetChildByName(const Transform& transform, std::string_view name);
Ref<Transform> GetChildByNameStartingWith(const Transform& transform, std::string_view prefix);
std::vector<Ref<Transform>> GetChildrenByName(const Transform& transform, std::string_view name);
void ResetLocalTransformationToHierarchy(const Transform& parent, bool translation, bool rotation, bool scale);

// Those that meet the condition; all without one. They keep their places in the world and their order.
void MoveAllChildrenTo(const Transform& transform, Transform& target, const Condition& condition = nullptr);
void DeleteAllChildren(const Transform& transform, const Condition& condition = nullptr);

// For transforms of the user interface: where they stand, in pixels from the upper left corner.
Vector2 ScreenPosition(const Transform& transform);

} // namespace Kavrin::Util::EngineLib::TransformExtensions
