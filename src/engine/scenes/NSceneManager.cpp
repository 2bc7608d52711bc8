/*
 * Wraps the scene manager's two ways of loading. Both first announce the loaded scenes as about to
 * go when the new one replaces them. The one over several frames then runs as a routine, which
 * holds the progress flag up while it waits and reports the outcome at the end.
 */
#include "engine/scenes/NSceneManager.h"

#include "core/extensions/ActionExtensions.h"
#include "core/logger/NLog.h"
#include "engine/frame/MainThreadInvoker.h"

namespace Kavrin::Util::EngineLib {

void NSceneManager::LoadScene(const std::string& sceneName, SceneLoadMode mode) {
    // An additive load keeps the scenes that are there, so nobody is told of an unload.
    if (mode == SceneLoadMode::Single)
        TriggerUnload();
    SceneManager::Load(sceneName, mode);
}

void NSceneManager::LoadSceneAsync(const std::string& sceneName, SceneLoadMode mode, Callback<void()> onComplete,
                                   Callback<void()> onFail) {
    if (mode == SceneLoadMode::Single)
        TriggerUnload();
    MainThreadInvoker::StartRoutine(LoadOverFrames(sceneName, mode, std::move(onComplete), std::move(onFail)));
}

void NSceneManager::TriggerUnload() const {
    for (const Ref<Scene>& scene : SceneManager::Loaded())
        sceneUnload.Dispatch(scene);
}

// The name is a copy, since the routine still needs it for the error message after the caller's
// string may be gone.
Routine NSceneManager::LoadOverFrames(std::string sceneName, SceneLoadMode mode, Callback<void()> onComplete,
                                      Callback<void()> onFail) {
    sceneLoadingInProgress = true;
    BeforeSceneLoad(sceneName);
    const Ptr<SceneOperation> operation = SceneManager::LoadOverFrames(sceneName, mode);
    co_yield operation;

    // No operation at all counts as a failure too.
    const bool isLoaded = operation && operation->IsDone();
    if (!isLoaded)
        NLog::FatalError("SceneLoader could not load the " + sceneName +
                         " scene, check your build settings! Loading is done in mode: " +
                         (mode == SceneLoadMode::Single ? "Single" : "Additive"));
    // Lowered before the callback, so that one which starts the next load doesn't have its flag
    // cleared afterwards.
    sceneLoadingInProgress = false;
    BaseLib::ActionExtensions::CallIfNotNull(isLoaded ? onComplete : onFail);
}

} // namespace Kavrin::Util::EngineLib
