#pragma once

#include "platform/scene/Component.h"

class Collider;
class SceneObject;

// Calls the components back, in the order in which they woke. For the frame loop and the parts of the platform that
// have something to tell; what a component throws is logged, and the next one runs.
class ComponentCalls {
public:
    static void Start(); // those that woke since, and what they make while they start
    static void Update();
    static void LateUpdate();

    static void Focus(bool hasFocus);
    static void Pause(bool isPaused);
    static void Quit();

    // To all components of the object.
    static void CollisionEnter(SceneObject& object, Collider& other);
    static void TriggerEnter(SceneObject& object, Collider& other);
    static void WillBeDrawn(SceneObject& object);
    static void FieldsAnimated(Component& component);

private:
    friend class Component;
    friend class Destruction;
    friend class SceneObject;
    using Life = Component::Life;

    // Wakes it if it never was, tells it whether it is switched on, and queues its start.
    static void Refresh(Component& component);
    static void Wake(Component& component);
    static void Destroy(Component& component);
    // Before the memory of destroyed components goes.
    static void ForgetDestroyed();

    template <class Call>
    static void TellObject(SceneObject& object, unsigned callback, const Call& call);
};
