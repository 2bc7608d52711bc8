#pragma once

#include "platform/animation/AnimatorController.h"
#include "platform/math/Vector3.h"
#include "platform/scene/Component.h"

// The numbers in an object's components that its clips move.
class AnimatedFields {
public:
    // The number's index, the same for the same one. Throws when there is no such object, component or field.
    int Find(const Component& animator, const AnimatedValue& value);

    int Count() const { return int(numbers.size()); }
    // What it was when it was found.
    float RestOf(int index) const { return numbers[std::size_t(index)].rest; }
    void Set(int index, float value);
    // Writes what was set since, and tells the components.
    void Apply();

private:
    struct Number {
        int component = 0;
        std::string field;
        float rest = 0;
        // Of a transform: 0 to 2 position, 3 to 5 rotation, 6 to 8 scale, 9 the whole scale.
        int channel = -1;
        // Of any other component.
        void* address = nullptr;
        const Type* type = nullptr;
    };
    struct Written {
        Ref<Component> component;
        bool isChanged = false;
        // Angles can't be read back as they were written.
        Vector3 angles;
    };

    int FindComponent(const Component& animator, const AnimatedValue& value);
    static void FindField(Component& component, Number& number);

    std::vector<Number> numbers;
    std::vector<Written> components;
};
