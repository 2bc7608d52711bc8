#pragma once

#include "core/injection/InjectionMapper.h"
#include "engine/components/BehaviourExtender.h"

#include <optional>

namespace Kavrin::Util::Singleton {

class GenericBehaviourSingletonBase : public EngineLib::BehaviourEventDispatcher {
public:
    // "/_Singletons", which holds the scene objects of them all and survives scene changes.
    static SceneObject& ParentSceneObject();
    // No value until the first of them woke.
    static std::optional<bool> AmIOnMainThreadInternal();

protected:
    void HandleWake() override;
    // The set-up, once, when the component wakes.
    virtual void Init() {}

    void MoveToOwnPlace(const std::string& sceneObjectName);
    static Ref<Component> FindOrCreate(const std::string& sceneObjectName, const Type& type);
    [[noreturn]] static void ThrowInvalidMapping(const Type& substitute, const Type& wanted);

    REFLECTED(GenericBehaviourSingletonBase);
};

// A component that exists once, on a scene object of its own that bears the full name of T. Made at the first use, unless
// a scene brings it along.
//
//     class SoundManager : public GenericBehaviourSingleton<SoundManager> { ... REFLECTED(SoundManager); };
//     DESCRIBE(SoundManager) { type.Base<GenericBehaviourSingletonBase>(); }
template <class T>
class GenericBehaviourSingleton : public GenericBehaviourSingletonBase {
public:
    static T& Instance() {
        if (!instance) {
            using InjectionMapping::InjectionMapper;
            const Type& type =
                InjectionMapper::HasSubstitution<T>() ? InjectionMapper::GetSubstitution<T>() : TypeOf<T>();
            instance = FindOrCreate(SceneObjectName(), type).template As<T>();
            if (!instance)
                ThrowInvalidMapping(type, TypeOf<T>());
        }
        return *instance;
    }
    // None until Instance was asked for it. While the game ends, ask here: Instance would make it anew.
    static Ref<T> PeekInstance() { return instance; }
    static void Initialize() { Instance(); }

    static const std::string& SceneObjectName() { return FullNameOf<T>(); }
    static std::string HierarchyPath() { return "/_Singletons/" + SceneObjectName(); }

protected:
    void HandleWake() override {
        GenericBehaviourSingletonBase::HandleWake();
        MoveToOwnPlace(SceneObjectName());
        if (initialized)
            return Destroy(&GetSceneObject());
        Init();
        initialized = this;
    }
    void HandleQuit() override {
        if (instance && instance.Get() != this)
            return;
        instance = nullptr;
        initialized = nullptr;
    }

private:
    inline static Ref<T> instance;
    // The component that was set up; another one that wakes while it lives is one too many.
    inline static Ref<Component> initialized;
};

} // namespace Kavrin::Util::Singleton
