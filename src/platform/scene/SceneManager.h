#pragma once

#include "platform/base/CallbackList.h"
#include "platform/base/Ref.h"
#include "platform/scene/Scene.h"

#include <memory>
#include <string>
#include <vector>

// The scenes that are loaded. There is always an active one, which takes new objects in.
class SceneManager {
public:
    static Scene& Active();
    static std::vector<Ref<Scene>> Loaded();
    static int Count() { return int(Loaded().size()); }
    // Holds what survives scene changes; doesn't count as loaded.
    static Scene& Persistent();

    // Puts an object at the scene's root.
    static void Add(SceneObject& object, Scene& scene);
};
