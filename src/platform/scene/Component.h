#pragma once

#include "platform/base/Object.h"
#include "platform/base/Ref.h"

#include <string>
#include <vector>

class Collider;
class Routine;
class RoutineHandle;
class SceneObject;
class Transform;
struct ComponentClass;
template <class T>
class TypeBuilder;

// What gives a scene object its looks and its behaviour. Made by SceneObject::AddComponent, by cloning and by scene
// files, owned by its scene object.
//
// The Handle functions are the engine's callbacks; an exception that leaves one is logged, and the next component runs.
// A component that doesn't override one costs nothing for it.
class Component : public Object {
public:
    SceneObject& GetSceneObject() const { return *sceneObject; }
    Transform& GetTransform() const;

    // The name of the scene object.
    const std::string& Name() const override;
    void SetName(std::string value) override;

    // A component switched off gets no start and no frame callbacks.
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool value);
    bool IsEnabledAndActive() const;

    // Runs up to its first wait inside the call, and ends with the component or when its object is hidden. On a hidden
    // object it doesn't run at all.
    RoutineHandle StartRoutine(Routine routine);
    // At once, also from inside the routine: it isn't resumed after its next wait.
    void StopRoutine(const RoutineHandle& routine);
    void StopAllRoutines();

    // Shortcuts to the scene object. Include SceneObject.h.
    template <class T>
    Ref<T> GetComponent() const;
    template <class T>
    Ref<T> GetComponentInChildren(bool includeInactive = false) const;
    template <class T>
    std::vector<Ref<T>> GetComponentsInChildren(bool includeInactive = false) const;

protected:
    Component() = default;

    // A scene or a template says all that it needs; otherwise code made it, with nothing but its defaults.
    bool IsMadeByFile() const { return madeByFile; }

    // Once, inside the call that made the component when its object is active, else when it is first shown. Wired
    // fields are set by then. When it throws, the component stays, switched off.
    virtual void HandleWake() {}
    virtual void HandleEnable() {}
    virtual void HandleDisable() {}
    // Once, after the code that made the component has returned, before its first update.
    virtual void HandleStart() {}
    virtual void HandleUpdate() {}
    virtual void HandleLateUpdate() {}
    // Once, at the end of its last frame, when it ever woke. Whoever overrides it calls the base's.
    virtual void HandleDestroy() {}
    // After that, also when it never woke: gives back what it holds elsewhere.
    virtual void HandleRelease() {}

    virtual void HandleFocus([[maybe_unused]] bool hasFocus) {}
    virtual void HandlePause([[maybe_unused]] bool isPaused) {}
    virtual void HandleQuit() {}

    // Once per new contact, after the physics step.
    virtual void HandleCollisionEnter([[maybe_unused]] Collider& other) {}
    virtual void HandleTriggerEnter([[maybe_unused]] Collider& other) {}
    // The animation system wrote stored fields.
    virtual void HandleFieldsAnimated() {}
    // A camera is about to draw the object.
    virtual void HandleWillBeDrawn() {}

private:
    friend class ComponentCalls;
    friend class ComponentClasses;
    friend class Destruction;
    friend void Destroy(Object* object);
    friend class RoutineRunner;
    friend class RunningRoutine;
    friend class SceneObject;
    friend class TreeCopy;
    friend class TreeReader;

    // It never goes back. Only ComponentCalls takes it further.
    enum class Life : char { Asleep, Awake, Started, Ended };

    SceneObject* sceneObject = nullptr;
    const ComponentClass* componentClass = nullptr;
    Life life = Life::Asleep;
    bool enabled = true;
    bool madeByFile = false;
    bool toldEnabled = false;
    bool runs = false;  // started and told that it is enabled: gets the frame's callbacks
    bool dying = false; // destroyed by itself, at the end of the frame
    int routineCount = 0;
    mutable Component* copy = nullptr; // while it is being cloned

public:
    static void DescribeOwnType(TypeBuilder<Component>& type);
};
