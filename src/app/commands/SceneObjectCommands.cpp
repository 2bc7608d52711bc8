#include "app/commands/SceneObjectCommands.h"

#include "engine/components/BehaviourProxy.h"
#include "engine/debug/Commands.h"
#include "platform/base/Exception.h"
#include "platform/render/Material.h"
#include "platform/render/Renderer.h"

using Kavrin::Util::EngineLib::BehaviourProxy;

DESCRIBE(ListAllSceneObjects) {
    type.Method<&ListAllSceneObjects::GetSuggestions>("GetSuggestions");
}

DESCRIBE(ListAllTypes) {
    type.Method<&ListAllTypes::GetSuggestions>("GetSuggestions");
}

DESCRIBE(SceneObjectCommands) {
    const Type& objects = TypeOf<ListAllSceneObjects>();
    const Type& types = TypeOf<ListAllTypes>();
    type.Method<&SceneObjectCommands::RemoveClassFromScene>("RemoveClassFromScene")
        .Mark<ExecutableCommandAttribute>()
        .Mark<CommandSuggestionAttribute>(0, types)
        .Method<&SceneObjectCommands::CreateSceneObject>("CreateSceneObject")
        .Mark<ExecutableCommandAttribute>()
        .Method<&SceneObjectCommands::AddComponent>("AddComponent")
        .Mark<ExecutableCommandAttribute>()
        .Mark<CommandSuggestionAttribute>(1, types)
        .Method<&SceneObjectCommands::MoveSceneObject>("MoveSceneObject")
        .Mark<ExecutableCommandAttribute>()
        .Mark<CommandSuggestionAttribute>(0, objects)
        .Method<&SceneObjectCommands::DumpFields>("DumpFields")
        .Mark<ExecutableCommandAttribute>()
        .Mark<CommandSuggestionAttribute>(0, types)
        .Method<&SceneObjectCommands::DumpSceneObject>("DumpSceneObject")
        .Mark<ExecutableCommandAttribute>()
        .Mark<CommandSuggestionAttribute>(0, objects);
}

static std::string ObjectNotFound(const std::string& name) {
    return "ERROR: Scene object by the name " + name + " not found.";
}

static std::string TypeNotFound(const std::string& name) {
    return "ERROR: Type " + name + " not found.";
}

std::string SceneObjectCommands::RemoveClassFromScene(const std::string& className) {
    const Type* const type = GetTypeFromClassName(className);
    if (!type)
        return "The class " + className + " not found in any assembly";
    if (!type->DerivesFrom(TypeOf<Component>()))
        throw ArgumentException(className + " is no component");
    for (const Ref<Component>& component : BehaviourProxy::FindObjectsOfType(*type))
        Destroy(component.Get());
    return {};
}

std::string SceneObjectCommands::CreateSceneObject(const std::string& sceneObjectName) {
    return SceneObject::Create(sceneObjectName)->Name();
}

std::string SceneObjectCommands::AddComponent(const std::string& sceneObjectName, const std::string& component) {
    const Ref<SceneObject> object = SceneObject::Find(sceneObjectName);
    if (!object)
        return ObjectNotFound(sceneObjectName);
    const Type* const type = GetTypeFromClassName(component);
    if (!type)
        return TypeNotFound(component);
    object->AddComponent(*type);
    return {};
}

std::string SceneObjectCommands::MoveSceneObject(const std::string& sceneObjectName, float x, float y, float z) {
    const Ref<SceneObject> object = SceneObject::Find(sceneObjectName);
    if (!object)
        return ObjectNotFound(sceneObjectName);
    object->GetTransform().SetPosition({x, y, z});
    return {};
}

std::vector<const MemberInfo*> SceneObjectCommands::GetAllFieldsAndProperties(const Type& type) {
    std::vector<const MemberInfo*> members(type.AllFields().begin(), type.AllFields().end());
    members.insert(members.end(), type.AllProperties().begin(), type.AllProperties().end());
    return members;
}

std::string SceneObjectCommands::DumpFields(const std::string& typeName) {
    const Type* const type = GetTypeFromClassName(typeName);
    if (!type)
        return TypeNotFound(typeName);
    std::string names;
    for (const MemberInfo* member : GetAllFieldsAndProperties(*type))
        names += member->name + "\n";
    return names;
}

std::string SceneObjectCommands::DumpSceneObject(const std::string& sceneObjectName) {
    const Ref<SceneObject> object = SceneObject::Find(sceneObjectName);
    if (!object)
        return ObjectNotFound(sceneObjectName);
    std::string text = "=============================\n" + object->Name() + "\n";
    DumpObject(*object, text);
    for (const Ref<Component>& component : object->GetComponents<Component>())
        DumpObject(*component, text);
    return text;
}

void SceneObjectCommands::DumpObject(Object& object, std::string& text) {
    const RuntimeObject real = TypeOf<Object>().Operations().runtime(&object);
    text += "--------------\n" + real.type->FullName() + "\n";
    const auto add = [&](const MemberInfo& member, const auto& read) {
        try {
            text += member.name + ": " + read().ToString() + "\n";
        } catch (const std::exception&) {
            text += member.name + " [failed to read value]\n";
        }
    };
    for (const FieldInfo* field : real.type->AllFields())
        add(*field, [&] {
            return Value::CopyOf(field->type(), field->In(real.type->Cast(real.object, *field->declaringType)));
        });
    for (const PropertyInfo* property : real.type->AllProperties())
        if (property->get)
            add(*property, [&] { return property->get(real.type->Cast(real.object, *property->declaringType)); });
    if (const auto* const renderer = dynamic_cast<Renderer*>(&object))
        if (const Ref<Material> material = renderer->SharedMaterial())
            DumpObject(*material, text);
}

std::string SceneObjectCommands::LogObject(Object& object) {
    std::string text;
    DumpObject(object, text);
    return text;
}

static std::string PathOf(const Transform& transform) {
    const Transform* const parent = transform.Parent();
    return (parent ? PathOf(*parent) : "") + "/" + transform.GetSceneObject().Name();
}

std::vector<std::string> ListAllSceneObjects::GetSuggestions() {
    std::vector<std::string> paths;
    for (const Ref<Transform>& transform : FindAll<Transform>())
        paths.push_back(PathOf(*transform));
    return paths;
}

std::vector<std::string> ListAllTypes::GetSuggestions() {
    std::vector<std::string> names;
    for (const Type* type : TypeRegistry::All())
        names.push_back(type->FullName());
    return names;
}
