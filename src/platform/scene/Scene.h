#pragma once

#include "platform/base/Object.h"

#include <string>
#include <vector>

class SceneObject;

// A tree of objects that are loaded and unloaded together.
class Scene final : public Object {
public:
    explicit Scene(std::string name) { SetName(std::move(name)); }

    // False while it is being made: its objects aren't awake yet.
    bool IsLoaded() const { return isLoaded; }
    const std::vector<SceneObject*>& Roots() const { return roots; }

private:
    friend class SceneManager;
    friend class Transform;

    std::vector<SceneObject*> roots;
    bool isLoaded = false;
};
