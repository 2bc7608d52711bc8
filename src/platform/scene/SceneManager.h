#pragma once

#include "platform/base/CallbackList.h"
#include "platform/scene/Routine.h"
#include "platform/scene/Scene.h"

#include <memory>
#include <string_view>
#include <vector>

enum class SceneLoadMode {
    Single,  // in place of all that are loaded
    Additive // beside them
};

// A scene that is being loaded over several frames. Routines can wait for its end.
class SceneOperation : public WaitInstruction {
public:
    // Whether the scene is there. A broken one never is, though the wait for it ends.
    virtual bool IsDone() const = 0;
    // 0 to 1.
    virtual float Progress() const = 0;
};

// The scenes that are loaded. There is always an active one, which takes new objects in.
class SceneManager {
public:
    // At the end of the frame; until then everything stays as it is, and stays for good when the file is broken. Of
    // several asked for in place of what is loaded the last one counts. False when there is no such scene.
    static bool Load(std::string_view name, SceneLoadMode mode = SceneLoadMode::Single);
    // None when there is no such scene.
    static Ptr<SceneOperation> LoadOverFrames(std::string_view name, SceneLoadMode mode = SceneLoadMode::Single);

    // Asked for, and not there yet.
    static bool IsAwaited(std::string_view name);

    static Scene& Active();
    static std::vector<Ref<Scene>> Loaded();
    static int Count() { return int(Loaded().size()); }
    // Holds what survives scene changes; doesn't count as loaded.
    static Scene& Persistent();

    // After the new scene's objects have woken; the unloaded one can still be read, its objects are gone.
    static CallbackList<const Scene&>& SceneUnloaded();
    static CallbackList<const Scene&>& SceneLoaded();

    // Puts an object at the scene's root.
    static void Add(SceneObject& object, Scene& scene);

    // For the frame loop, at the end of the frame.
    static void ChangeScenes();

private:
    class Loading;
    struct State;

    static State& GetState();
    static Ptr<Loading> Request(std::string_view name, SceneLoadMode mode, bool isOverFrames);
    static void Show(Loading& loading);
};
