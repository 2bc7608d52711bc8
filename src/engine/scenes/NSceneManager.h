#pragma once

#include "core/delegates/NDelegate.h"
#include "engine/singletons/GenericSingleton.h"
#include "platform/scene/SceneManager.h"

namespace Kavrin::Util::EngineLib {

// Changes scenes by name and tells those who want to know beforehand.
class NSceneManager : public Singleton::GenericSingleton<NSceneManager> {
public:
    virtual ~NSceneManager() = default;

    // Takes effect at the end of the frame.
    void LoadScene(const std::string& sceneName, SceneLoadMode mode);
    // Over several frames. One of the two callbacks is called.
    void LoadSceneAsync(const std::string& sceneName, SceneLoadMode mode, Callback<void()> onComplete = nullptr,
                        Callback<void()> onFail = nullptr);

    // For each loaded scene, when another one is about to take its place.
    BaseLib::INDelegate<Ref<Scene>>& SceneUnload() { return sceneUnload; }
    // While one is being loaded over several frames.
    bool SceneLoadingInProgress() const { return sceneLoadingInProgress; }

protected:
    // Only for those that are loaded over several frames.
    virtual void BeforeSceneLoad([[maybe_unused]] const std::string& sceneName) {}

private:
    void TriggerUnload() const;
    Routine LoadOverFrames(std::string sceneName, SceneLoadMode mode, Callback<void()> onComplete,
                           Callback<void()> onFail);

    BaseLib::NDelegate<Ref<Scene>> sceneUnload;
    bool sceneLoadingInProgress = false;
};

} // namespace Kavrin::Util::EngineLib
