/*
 * Clones a scene object with its components and all that hangs below it, in two passes. CopyObject
 * first walks the tree and makes the new objects, noting each copy in its original's copy member.
 * Separate then goes through the stored fields of the new components and uses those notes to turn
 * references inward. The notes live in the originals themselves, so Forget has to clear them
 * before Copy returns or throws.
 */
#include "platform/scene/TreeCopy.h"

#include "platform/base/Exception.h"
#include "platform/scene/ComponentClass.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/SceneObject.h"

#include <algorithm>

Ref<SceneObject> Clone(const SceneObject& original, Transform* parent) {
    SceneObject& copy = TreeCopy::Copy(original);
    copy.SetName(original.Name() + "(Clone)");
    if (parent)
        copy.GetTransform().SetParent(parent, false);
    else
        SceneManager::Add(copy, SceneManager::Active());
    return Ref<SceneObject>(&copy);
}

// Finds the counterpart by its position among the components, which works because CopyObject
// inserts the copies in the order of the originals.
Component& SceneObjectDetail::CloneWithObject(const Component& original, Transform* parent) {
    const std::vector<Ref<Component>> siblings = original.GetSceneObject().GetComponents<Component>();
    const auto index = std::find(siblings.begin(), siblings.end(), &original) - siblings.begin();
    const Ref<SceneObject> copy = Clone(original.GetSceneObject(), parent);
    return *copy->GetComponents<Component>().at(std::size_t(index));
}

SceneObject& TreeCopy::Copy(const SceneObject& original) {
    TreeCopy tree;
    try {
        // The second pass can't start earlier: a component may refer to an object further on in
        // the tree, whose copy doesn't exist until CopyObject has returned for the root.
        SceneObject& copy = tree.CopyObject(original);
        for (const auto& [from, to] : tree.copied)
            for (const auto& component : to->components)
                for (const ComponentClass::StoredField& field : component->componentClass->fields)
                    if (field.mayRefer)
                        tree.Separate(*field.type, reinterpret_cast<char*>(component.get()) + field.offset);
        tree.Forget();
        return copy;
    } catch (...) {
        tree.Forget();
        throw;
    }
}

SceneObject& TreeCopy::CopyObject(const SceneObject& original) {
    auto& copy = *new SceneObject(original.Name()); // its parent or its scene owns it
    // Listed before anything is noted in the original, so that Forget reaches it even if a later
    // step throws.
    copied.emplace_back(&original, &copy);
    original.copy = &copy;
    copy.tag = original.tag;
    copy.layer = original.layer;
    copy.active = original.active;
    copy.transform->localPosition = original.transform->localPosition;
    copy.transform->localRotation = original.transform->localRotation;
    copy.transform->localScale = original.transform->localScale;
    // The new object already has its transform, and the loop below passes over the original one,
    // so this pair is noted by hand.
    original.transform->copy = copy.transform;

    copy.components.reserve(original.components.size());
    for (const auto& component : original.components) {
        // A dying component keeps a null copy, so references to it still lead to the original.
        if (component.get() == original.transform || component->dying)
            continue;
        const ComponentClass& own = *component->componentClass;
        if (!own.type)
            throw InvalidOperationException("A component of " + original.Name() +
                                            " can't be cloned: its class doesn't describe itself");
        std::unique_ptr<Component> created = own.Create();
        created->enabled = component->enabled;
        created->madeByFile = component->madeByFile;
        component->copy = created.get();
        const char* const source = reinterpret_cast<const char*>(component.get());
        char* const target = reinterpret_cast<char*>(created.get());
        // After this the copy still shares pointed-to data and refers to the original tree. Copy
        // sorts that out later, using the same offsets from the start of the Component.
        for (const ComponentClass::StoredField& field : own.fields)
            field.assign(target + field.offset, source + field.offset);
        copy.Insert(std::move(created), own);
    }

    copy.transform->children.reserve(original.transform->children.size());
    for (const Transform* child : original.transform->children) {
        if (child->GetSceneObject().dying)
            continue;
        Transform& below = *CopyObject(child->GetSceneObject()).transform;
        // Linked directly on both sides; the local position, rotation and scale were copied
        // already and need no conversion.
        below.parent = copy.transform;
        copy.transform->children.push_back(&below);
    }
    return copy;
}

// Gives nullptr for null, for objects outside the copied tree and for anything that is neither a
// scene object nor a component. Separate then leaves the reference as it was.
Object* TreeCopy::CopyOf(Object* original) {
    if (const auto* object = dynamic_cast<SceneObject*>(original))
        return object->copy;
    if (const auto* component = dynamic_cast<Component*>(original))
        return component->copy;
    return nullptr;
}

// Works on the value in place and descends through whatever it holds, until it meets references or
// kinds that can't contain any.
void TreeCopy::Separate(const Type& type, void* value) const {
    switch (type.Kind()) {
    case TypeKind::Reference:
        if (Object* copy = CopyOf(type.Reference().get(value)))
            type.Reference().set(value, copy);
        break;
    case TypeKind::Pointer:
        if (const void* shared = type.Holder().get(value); shared && type.Holder().emplace &&
                                                               type.ElementType().Operations().assign) {
            // The value is saved first, because emplace puts a new element into the very holder it
            // was read from. Each pointer is treated by itself, so two fields that shared one
            // element end up with one each.
            const Value original = Value::CopyOf(type.ElementType(), shared);
            void* const own = type.Holder().emplace(value);
            type.ElementType().Operations().assign(own, original.Data());
            Separate(type.ElementType(), own);
        }
        break;
    case TypeKind::Optional:
        if (void* held = type.Holder().get(value))
            Separate(type.ElementType(), held);
        break;
    case TypeKind::List:
        for (std::size_t i = 0; i < type.List().size(value); ++i)
            Separate(type.ElementType(), type.List().at(value, i));
        break;
    case TypeKind::Map: {
        const std::pair<const TreeCopy*, const Type*> context(this, &type.ElementType());
        // Only the elements are changed, never the keys. The callback captures nothing, so the
        // tree and the element type reach it through the data pointer.
        type.Map().forEach(
            value,
            [](const void*, const void* element, void* data) {
                const auto& [tree, elementType] = *static_cast<const std::pair<const TreeCopy*, const Type*>*>(data);
                tree->Separate(*elementType, const_cast<void*>(element));
            },
            const_cast<void*>(static_cast<const void*>(&context)));
        break;
    }
    case TypeKind::Record:
        SeparateRecord(type, value);
        break;
    default:
        break;
    }
}

void TreeCopy::SeparateRecord(const Type& type, void* record) const {
    // Fields of a base are listed with the base's type, so the address is moved to that part of
    // the record first.
    for (const BaseInfo& base : type.Bases())
        SeparateRecord(*base.type, base.upcast(record));
    for (const FieldInfo& field : type.Fields())
        if (field.isStored)
            Separate(field.type(), field.In(record));
}

void TreeCopy::Forget() const {
    for (const auto& [original, copy] : copied) {
        original->copy = nullptr;
        // The transform is among the components, so this clears its note too. A note left behind
        // would make a later Copy redirect references to this older copy.
        for (const auto& component : original->components)
            component->copy = nullptr;
    }
}
