#include "platform/scene/SceneManager.h"

#include "platform/scene/SceneObject.h"

namespace {

struct State {
    std::vector<std::unique_ptr<Scene>> loaded;
    Scene persistent{"Persistent"};
};

State& GetState() {
    static State& state = *new State;
    return state;
}

} // namespace

Scene& SceneManager::Active() {
    std::vector<std::unique_ptr<Scene>>& loaded = GetState().loaded;
    if (loaded.empty()) {
        loaded.push_back(std::make_unique<Scene>("Empty"));
        loaded.back()->isLoaded = true;
    }
    return *loaded.front();
}

std::vector<Ref<Scene>> SceneManager::Loaded() {
    std::vector<Ref<Scene>> all;
    for (const std::unique_ptr<Scene>& scene : GetState().loaded)
        all.emplace_back(scene.get());
    return all;
}

Scene& SceneManager::Persistent() {
    Scene& scene = GetState().persistent;
    scene.isLoaded = true;
    return scene;
}

void SceneManager::Add(SceneObject& object, Scene& scene) {
    object.transform->Detach();
    scene.roots.push_back(&object);
    object.scene = &scene;
    SceneObject* const changed = &object;
    SceneObject::RefreshActive({&changed, 1});
}
