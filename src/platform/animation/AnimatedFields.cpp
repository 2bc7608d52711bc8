#include "platform/animation/AnimatedFields.h"

#include "platform/base/Exception.h"
#include "platform/math/Scalar.h"
#include "platform/scene/ComponentCalls.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"

#include <algorithm>

namespace {

constexpr int WholeScale = 9;

int ChannelOf(const std::string& field) {
    const std::string names[] = {"position", "rotation", "scale"};
    for (int i = 0; i < 3; ++i)
        for (int axis = 0; axis < 3; ++axis)
            if (field == names[i] + "." + "xyz"[axis])
                return i * 3 + axis;
    return field == "scale" ? WholeScale : -1;
}

float ReadNumber(const Type& type, const void* address) {
    switch (type.Kind()) {
    case TypeKind::Float:
        return type.Size() == sizeof(float) ? *static_cast<const float*>(address)
                                            : float(*static_cast<const double*>(address));
    case TypeKind::Bool:
        return *static_cast<const bool*>(address);
    default:
        return float(type.ReadInteger(address));
    }
}

void WriteNumber(const Type& type, void* address, float value) {
    switch (type.Kind()) {
    case TypeKind::Float:
        if (type.Size() == sizeof(float))
            *static_cast<float*>(address) = value;
        else
            *static_cast<double*>(address) = value;
        break;
    case TypeKind::Bool:
        *static_cast<bool*>(address) = value >= 0.5f;
        break;
    default:
        type.WriteInteger(address, RoundToInt(value));
    }
}

} // namespace

int AnimatedFields::Find(const Component& animator, const AnimatedValue& value) {
    const int component = FindComponent(animator, value);
    const auto known = std::find_if(numbers.begin(), numbers.end(), [&](const Number& number) {
        return number.component == component && number.field == value.field;
    });
    if (known != numbers.end())
        return int(known - numbers.begin());
    Number number{.component = component, .field = value.field};
    FindField(*components[std::size_t(component)].component, number);
    numbers.push_back(std::move(number));
    return Count() - 1;
}

int AnimatedFields::FindComponent(const Component& animator, const AnimatedValue& value) {
    const Ref<Transform> place =
        value.object.empty() ? Ref<Transform>(&animator.GetTransform()) : animator.GetTransform().Find(value.object);
    if (!place)
        throw KeyNotFoundException("\"" + animator.Name() + "\" has no \"" + value.object + "\" to animate");
    const Type* type = TypeRegistry::Find(value.component);
    if (!type)
        type = TypeRegistry::FindSimple(value.component);
    const Ref<Component> component = type ? place->GetSceneObject().GetComponent(*type) : Ref<Component>();
    if (!component)
        throw KeyNotFoundException("\"" + place->Name() + "\" has no " + value.component + " to animate");

    const auto known = std::find_if(components.begin(), components.end(),
                                    [&](const Written& written) { return written.component == component; });
    if (known != components.end())
        return int(known - components.begin());
    Written& written = components.emplace_back();
    written.component = component;
    written.angles = place->LocalEulerAngles();
    return int(components.size()) - 1;
}

void AnimatedFields::FindField(Component& component, Number& number) {
    if (const auto* transform = dynamic_cast<const Transform*>(&component)) {
        number.channel = ChannelOf(number.field);
        if (number.channel < 0)
            throw KeyNotFoundException("A transform has no \"" + number.field + "\" to animate");
        const Vector3 values[] = {transform->LocalPosition(), transform->LocalEulerAngles(), transform->LocalScale()};
        number.rest = number.channel == WholeScale ? values[2].x : values[number.channel / 3][number.channel % 3];
        return;
    }

    const Type* type = &RuntimeTypeOf(component);
    void* address = dynamic_cast<void*>(&component);
    for (std::size_t start = 0; start <= number.field.size();) {
        const std::size_t end = std::min(number.field.find('.', start), number.field.size());
        const FieldInfo* field = type->FindField(number.field.substr(start, end - start));
        if (!field || !field->isStored)
            throw KeyNotFoundException(RuntimeTypeOf(component).SimpleName() + " has no field \"" + number.field + "\" to animate");
        address = field->In(type->Cast(address, *field->declaringType));
        type = &field->type();
        start = end + 1;
    }
    const TypeKind kind = type->Kind();
    if (kind != TypeKind::Float && kind != TypeKind::Integer && kind != TypeKind::Bool && kind != TypeKind::Enumeration)
        throw InvalidCastException("\"" + number.field + "\" is no number to animate");
    number.type = type;
    number.address = address;
    number.rest = ReadNumber(*type, address);
}

void AnimatedFields::Set(int index, float value) {
    const Number& number = numbers[std::size_t(index)];
    Written& written = components[std::size_t(number.component)];
    if (!written.component)
        return;
    written.isChanged = true;
    if (number.channel < 0) {
        WriteNumber(*number.type, number.address, value);
        return;
    }

    auto& transform = static_cast<Transform&>(*written.component);
    const int axis = number.channel % 3;
    if (number.channel == WholeScale) {
        transform.SetLocalScale({value, value, value});
    } else if (number.channel >= 6) {
        Vector3 scale = transform.LocalScale();
        scale[axis] = value;
        transform.SetLocalScale(scale);
    } else if (number.channel >= 3) {
        written.angles[axis] = value;
        transform.SetLocalEulerAngles(written.angles);
    } else {
        Vector3 position = transform.LocalPosition();
        position[axis] = value;
        transform.SetLocalPosition(position);
    }
}

void AnimatedFields::Apply() {
    for (std::size_t i = 0; i < components.size(); ++i)
        if (std::exchange(components[i].isChanged, false) && components[i].component)
            ComponentCalls::FieldsAnimated(*components[i].component);
}
