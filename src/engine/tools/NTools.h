#pragma once

#include "platform/scene/Routine.h"
#include "platform/scene/SceneObject.h"

#include <functional>
#include <optional>

namespace Kavrin::Util::EngineLib {

// Small operations on scene objects.
class NTools {
public:
    // A copy that stands in its parent as the template stands in its own, and bears its very name.
    static Ref<SceneObject> InstantiateTemplate(SceneObject* parent, const SceneObject& sceneTemplate);
    // Throws when there is none at the path.
    static Ref<SceneObject> InstantiateTemplate(SceneObject* parent, std::string_view path);

    // The direct children that are accepted; all of them without a validator.
    static std::vector<Ref<Transform>> FilterChildren(const Transform& transform,
                                                      const std::function<bool(Transform&)>& validator = nullptr);
    // The same with the first T of each child that has one.
    template <class T>
    static std::vector<Ref<T>> FilterChildren(const Transform& transform,
                                              const std::function<bool(T&)>& validator = nullptr) {
        std::vector<Ref<T>> result;
        for (const Transform* child : transform.Children())
            if (const Ref<T> component = child->GetComponent<T>(); component && (!validator || validator(*component)))
                result.push_back(component);
        return result;
    }

    // On the main thread, in the frame after the next update. Any thread.
    static void CallOnNextUpdate(std::function<void()> callback);
    static void StartRoutine(Routine routine);

    // "/Root/Child/Leaf".
    static std::string GetSceneObjectFullPath(const SceneObject& sceneObject);
    // Of those that are loaded and active; no value when there is none.
    static std::optional<std::vector<Ref<SceneObject>>> FindSceneObjectsWithLayer(int layer);
    static std::optional<int> ParseInt(std::string_view text);
};

} // namespace Kavrin::Util::EngineLib
