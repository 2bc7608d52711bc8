/*
 * Finds, resets, moves and deletes transforms in a tree, and translates between a place in the
 * tree and a path of names. FindMatchingComponent joins the two directions: it writes down the
 * path below one root and follows it below another. Since paths consist of names alone, they can't
 * tell siblings of the same name apart. The searches by name go through the list that
 * GetComponentsInChildren gives and take the first match or all of them.
 */
#include "engine/extensions/TransformExtensions.h"

#include "engine/tools/NTools.h"
#include "platform/base/Culture.h"
#include "platform/base/Reflect.h"
#include "platform/base/Text.h"
#include "platform/render/Screen.h"

namespace Kavrin::Util::EngineLib {

std::string TransformExtensions::GetRelativePath(const Ref<Transform>& current, const Ref<Transform>& target) {
    std::string path;
    // Walks upwards and puts each name in front. The target's own name stays out, so the path is
    // empty when both are the same.
    for (const Transform* place = current.Get(); place && target != place; place = place->Parent())
        path = path.empty() ? place->Name() : place->Name() + "/" + path;
    return path;
}

Ref<Transform> TransformExtensions::GetChildByRelativePath(const Ref<Transform>& current, std::string_view path) {
    Ref<Transform> place = current;
    if (IsWhiteSpace(path))
        return place;
    while (place && !path.empty()) {
        // Without a further slash the rest of the path is the last part. Empty parts are skipped,
        // so "Panel//Title" and "/Panel/Title" lead to the same place as "Panel/Title".
        const std::size_t end = std::min(path.find('/'), path.size());
        if (end > 0)
            place = place->Find(path.substr(0, end));
        path.remove_prefix(std::min(end + 1, path.size()));
    }
    return place;
}

Ref<Component> TransformExtensions::FindMatchingComponent(const Ref<Transform>& root, const Ref<Component>& component,
                                                          const Ref<Transform>& mirrorRoot) {
    if (!root || !component || !mirrorRoot)
        return nullptr;
    // Empty for a component on the root itself, which then leads to the mirror root.
    const std::string path = GetRelativePath(&component->GetTransform(), root);
    const Ref<Transform> place = GetChildByRelativePath(mirrorRoot, path);
    if (!place)
        return nullptr;
    const Type& type = RuntimeTypeOf(*component);
    // The list may also hold components of derived types, hence the exact comparison. Of several
    // with the same type the first is returned, whichever of them was passed in.
    for (const Ref<Component>& candidate : place->GetSceneObject().GetComponents(type))
        if (RuntimeTypeOf(*candidate) == type)
            return candidate;
    return nullptr;
}

Ref<Transform> TransformExtensions::GetChildByName(const Transform& transform, std::string_view name) {
    for (const Ref<Transform>& candidate : transform.GetComponentsInChildren<Transform>())
        if (candidate->Name() == name)
            return candidate;
    return nullptr;
}

Ref<Transform> TransformExtensions::GetChildByNameStartingWith(const Transform& transform, std::string_view prefix) {
    // Compares by the rules of the current culture, while the searches for a whole name compare
    // exactly.
    for (const Ref<Transform>& candidate : transform.GetComponentsInChildren<Transform>())
        if (Culture::Current().StartsWith(candidate->Name(), prefix))
            return candidate;
    return nullptr;
}

std::vector<Ref<Transform>> TransformExtensions::GetChildrenByName(const Transform& transform, std::string_view name) {
    std::vector<Ref<Transform>> found = transform.GetComponentsInChildren<Transform>();
    std::erase_if(found, [name](const Ref<Transform>& candidate) { return candidate->Name() != name; });
    return found;
}

void TransformExtensions::ResetLocalTransformationToHierarchy(const Transform& parent, bool translation, bool rotation,
                                                              bool scale) {
    // The parent itself is reset too, not just what lies below it.
    for (const Ref<Transform>& transform : parent.GetComponentsInChildren<Transform>()) {
        if (translation)
            transform->SetLocalPosition(Vector3::Zero);
        if (rotation)
            transform->SetLocalRotation(Quaternion::Identity);
        if (scale)
            transform->SetLocalScale(Vector3::One);
    }
}

void TransformExtensions::MoveAllChildrenTo(const Transform& transform, Transform& target, const Condition& condition) {
    // SetParent changes the children of the transform, so the loop relies on FilterChildren having
    // picked them beforehand.
    for (const Ref<Transform>& child : NTools::FilterChildren(transform, condition))
        child->SetParent(&target);
}

void TransformExtensions::DeleteAllChildren(const Transform& transform, const Condition& condition) {
    for (const Ref<Transform>& child : NTools::FilterChildren(transform, condition))
        Destroy(&child->GetSceneObject());
}

Vector2 TransformExtensions::ScreenPosition(const Transform& transform) {
    // The world's origin as seen from the transform: its position negated, as long as it is
    // neither rotated nor scaled. On a screen of 1920 by 1080 the middle is 959.5, 539.5; a
    // transform at 100, 50 gives -100, -50 here and ends up at 1059.5, 489.5, since y counts
    // downwards on the screen.
    const Vector3 origin = transform.InverseTransformPoint(Vector3::Zero);
    return {float(Screen::Width() - 1) / 2 - origin.x, origin.y + float(Screen::Height() - 1) / 2};
}

} // namespace Kavrin::Util::EngineLib
