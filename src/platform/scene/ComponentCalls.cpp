#include "platform/scene/ComponentCalls.h"

#include "platform/base/Log.h"
#include "platform/scene/ComponentClass.h"
#include "platform/scene/RoutineRunner.h"
#include "platform/scene/SceneObject.h"

#include <algorithm>

namespace {

struct Lists {
    std::vector<Component*> woken;
    std::vector<Component*> waitForStart;
    std::vector<Component*> firstUpdates;
    std::vector<Component*> updates;
    std::vector<Component*> lateUpdates;
    std::vector<Component*> lastLateUpdates;
};

Lists& GetLists() {
    static Lists& lists = *new Lists;
    return lists;
}

// One guard for many calls: it costs nothing until something is thrown. Components that join meanwhile wait for the
// next time.
template <class Call>
void ForEach(std::vector<Component*>& list, const Call& call) {
    const std::size_t count = list.size();
    for (std::size_t i = 0; i < count;) {
        try {
            for (; i < count; ++i)
                call(*list[i]);
        } catch (...) {
            EngineLog::CurrentException(list[i]);
            ++i;
        }
    }
}

template <class Call>
void Guard(Component& component, const Call& call) {
    try {
        call(component);
    } catch (...) {
        EngineLog::CurrentException(&component);
    }
}

} // namespace

void ComponentCalls::Refresh(Component& component) {
    if (component.life == Life::Ended)
        return;
    const SceneObject& object = component.GetSceneObject();
    if (object.IsActiveInHierarchy() && component.life == Life::Asleep)
        Wake(component);

    const bool isAwake = component.life == Life::Awake || component.life == Life::Started;
    const bool isOn = isAwake && component.IsEnabledAndActive();
    if (isOn != component.toldEnabled) {
        component.toldEnabled = isOn;
        Guard(component, [isOn](Component& told) { isOn ? told.HandleEnable() : told.HandleDisable(); });
    }
    if (!object.IsActiveInHierarchy())
        RoutineRunner::StopAll(component);

    // The callbacks may have changed everything.
    component.runs = component.toldEnabled && component.life == Life::Started;
    if (component.toldEnabled && component.life == Life::Awake)
        GetLists().waitForStart.push_back(&component);
}

void ComponentCalls::Wake(Component& component) {
    component.life = Life::Awake;
    Lists& lists = GetLists();
    const ComponentClass& own = *component.componentClass;
    lists.woken.push_back(&component);
    if (own.Overrides(ComponentCallbacks::Update))
        (own.runsAroundOthers ? lists.firstUpdates : lists.updates).push_back(&component);
    if (own.Overrides(ComponentCallbacks::LateUpdate))
        (own.runsAroundOthers ? lists.lastLateUpdates : lists.lateUpdates).push_back(&component);
    try {
        component.HandleWake();
    } catch (...) {
        component.enabled = false;
        EngineLog::CurrentException(&component);
    }
}

void ComponentCalls::Start() {
    std::vector<Component*>& waiting = GetLists().waitForStart;
    for (std::size_t i = 0; i < waiting.size(); ++i) {
        Component& component = *waiting[i];
        if (component.life != Life::Awake || !component.IsEnabledAndActive())
            continue;
        component.life = Life::Started;
        Guard(component, [](Component& told) { told.HandleStart(); });
        component.runs = component.toldEnabled && component.life == Life::Started;
    }
    waiting.clear();
}

void ComponentCalls::Update() {
    const auto update = [](Component& component) {
        if (component.runs)
            component.HandleUpdate();
    };
    ForEach(GetLists().firstUpdates, update);
    ForEach(GetLists().updates, update);
}

void ComponentCalls::LateUpdate() {
    const auto update = [](Component& component) {
        if (component.runs)
            component.HandleLateUpdate();
    };
    ForEach(GetLists().lateUpdates, update);
    ForEach(GetLists().lastLateUpdates, update);
}

void ComponentCalls::Focus(bool hasFocus) {
    ForEach(GetLists().woken, [hasFocus](Component& component) {
        if (!component.IsDestroyed())
            component.HandleFocus(hasFocus);
    });
}

void ComponentCalls::Pause(bool isPaused) {
    ForEach(GetLists().woken, [isPaused](Component& component) {
        if (!component.IsDestroyed())
            component.HandlePause(isPaused);
    });
}

void ComponentCalls::Quit() {
    ForEach(GetLists().woken, [](Component& component) {
        if (!component.IsDestroyed())
            component.HandleQuit();
    });
}

template <class Call>
void ComponentCalls::TellObject(SceneObject& object, unsigned callback, const Call& call) {
    object.ForEachWhileChanging([&](Component& component) {
        if (component.runs && component.componentClass->Overrides(callback))
            Guard(component, call);
    });
}

void ComponentCalls::CollisionEnter(SceneObject& object, Collider& other) {
    TellObject(object, ComponentCallbacks::CollisionEnter,
               [&other](Component& component) { component.HandleCollisionEnter(other); });
}

void ComponentCalls::TriggerEnter(SceneObject& object, Collider& other) {
    TellObject(object, ComponentCallbacks::TriggerEnter,
               [&other](Component& component) { component.HandleTriggerEnter(other); });
}

void ComponentCalls::WillBeDrawn(SceneObject& object) {
    TellObject(object, ComponentCallbacks::WillBeDrawn, [](Component& component) { component.HandleWillBeDrawn(); });
}

void ComponentCalls::FieldsAnimated(Component& component) {
    if (component.runs && component.componentClass->Overrides(ComponentCallbacks::FieldsAnimated))
        Guard(component, [](Component& told) { told.HandleFieldsAnimated(); });
}

void ComponentCalls::Destroy(Component& component) {
    if (component.life == Life::Ended)
        return;
    const bool everWoke = component.life != Life::Asleep;
    component.life = Life::Ended; // from here on it starts no routine
    component.runs = false;
    if (std::exchange(component.toldEnabled, false))
        Guard(component, [](Component& told) { told.HandleDisable(); });
    RoutineRunner::StopAll(component);
    if (everWoke)
        Guard(component, [](Component& told) { told.HandleDestroy(); });
    Guard(component, [](Component& told) { told.HandleRelease(); });
}

void ComponentCalls::ForgetDestroyed() {
    Lists& lists = GetLists();
    for (std::vector<Component*>* list : {&lists.woken, &lists.waitForStart, &lists.firstUpdates, &lists.updates,
                                          &lists.lateUpdates, &lists.lastLateUpdates})
        std::erase_if(*list, [](const Component* component) { return component->IsDestroyed(); });
}
