#pragma once

#include "platform/base/Reflect.h"
#include "platform/scene/SceneObject.h"

// For developers: looks into the scene's objects and changes them. They are found by name or path, types by their full
// names. The texts tell what went wrong.
class SceneObjectCommands {
public:
    static std::string RemoveClassFromScene(const std::string& className);
    static std::string CreateSceneObject(const std::string& sceneObjectName);
    static std::string AddComponent(const std::string& sceneObjectName, const std::string& component);
    static std::string MoveSceneObject(const std::string& sceneObjectName, float x, float y, float z);
    static std::string DumpFields(const std::string& typeName);
    // All that the object and its components hold.
    static std::string DumpSceneObject(const std::string& sceneObjectName);

    // Nullptr when there is none.
    static const Type* GetTypeFromClassName(const std::string& name) { return TypeRegistry::Find(name); }
    // The fields first.
    static std::vector<const MemberInfo*> GetAllFieldsAndProperties(const Type& type);
    static void DumpObject(Object& object, std::string& text);
    static std::string LogObject(Object& object);

    REFLECTED(SceneObjectCommands);
};

// What developers may choose from for the arguments above.
class ListAllSceneObjects {
public:
    static std::vector<std::string> GetSuggestions();

    REFLECTED(ListAllSceneObjects);
};
class ListAllTypes {
public:
    static std::vector<std::string> GetSuggestions();

    REFLECTED(ListAllTypes);
};
