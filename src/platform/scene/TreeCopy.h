#pragma once

#include "platform/base/Type.h"

#include <utility>
#include <vector>

class Object;
class SceneObject;

// Copies a scene object with everything below it. The copy isn't awake, and stands nowhere yet.
class TreeCopy {
public:
    static SceneObject& Copy(const SceneObject& original);

private:
    SceneObject& CopyObject(const SceneObject& original);
    // Turns references to what was copied into references to the copies, and shared data into data of its own.
    void Separate(const Type& type, void* value) const;
    void SeparateRecord(const Type& type, void* record) const;
    static Object* CopyOf(Object* original);
    void Forget() const;

    std::vector<std::pair<const SceneObject*, SceneObject*>> copied;
};
