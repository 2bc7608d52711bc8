#include "platform/scene/SceneManager.h"

#include "platform/assets/AssetStore.h"
#include "platform/assets/TreeReader.h"
#include "platform/scene/SceneObject.h"

#include <algorithm>

class SceneManager::Loading final : public SceneOperation {
public:
    Loading(const AssetFile& file, SceneLoadMode mode, bool isOverFrames)
        : name(file.file.stem().string()), mode(mode), isOverFrames(isOverFrames), reader(file) {}

    bool IsDone() const override { return isDone; }
    float Progress() const override { return isDone ? 1 : reader.Progress(); }
    bool KeepWaiting() override { return !hasEnded; }

    // False while there is more to read in later frames.
    bool Read() {
        constexpr int StepsPerFrame = 200;
        try {
            for (int i = 0; !isOverFrames || i < StepsPerFrame; ++i)
                if (!reader.Step())
                    return true;
            return false;
        } catch (...) {
            EngineLog::CurrentException();
            hasEnded = true;
            return true;
        }
    }

    const std::string name;
    const SceneLoadMode mode;
    const bool isOverFrames;
    TreeReader reader;
    bool isDone = false;
    bool hasEnded = false;
};

struct SceneManager::State {
    std::vector<std::unique_ptr<Scene>> loaded;
    Scene persistent{"Persistent"};
    std::vector<Ptr<Loading>> loadings;
    CallbackList<const Scene&> sceneUnloaded;
    CallbackList<const Scene&> sceneLoaded;
};

SceneManager::State& SceneManager::GetState() {
    static State& state = *new State;
    return state;
}

bool SceneManager::Load(std::string_view name, SceneLoadMode mode) {
    return bool(Request(name, mode, false));
}

Ptr<SceneOperation> SceneManager::LoadOverFrames(std::string_view name, SceneLoadMode mode) {
    return Request(name, mode, true);
}

Ptr<SceneManager::Loading> SceneManager::Request(std::string_view name, SceneLoadMode mode, bool isOverFrames) {
    const AssetFile* file = AssetStore::Get().FindScene(name);
    if (!file) {
        EngineLog::Error("There is no scene called " + std::string(name));
        return nullptr;
    }
    return GetState().loadings.emplace_back(MakePtr<Loading>(*file, mode, isOverFrames));
}

bool SceneManager::IsAwaited(std::string_view name) {
    return std::ranges::any_of(GetState().loadings,
                               [name](const Ptr<Loading>& loading) { return loading->name == name; });
}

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

CallbackList<const Scene&>& SceneManager::SceneUnloaded() {
    return GetState().sceneUnloaded;
}

CallbackList<const Scene&>& SceneManager::SceneLoaded() {
    return GetState().sceneLoaded;
}

void SceneManager::Add(SceneObject& object, Scene& scene) {
    object.transform->Detach();
    scene.roots.push_back(&object);
    object.scene = &scene;
    SceneObject* const changed = &object;
    SceneObject::RefreshActive({&changed, 1});
}

void SceneManager::ChangeScenes() {
    std::vector<Ptr<Loading>>& loadings = GetState().loadings;
    std::vector<Ptr<Loading>> ready;
    for (const Ptr<Loading>& loading : loadings)
        if (loading->Read())
            ready.push_back(loading);
    std::erase_if(loadings, [&ready](const Ptr<Loading>& loading) {
        return std::find(ready.begin(), ready.end(), loading) != ready.end();
    });

    const auto lastSingle = std::find_if(ready.rbegin(), ready.rend(), [](const Ptr<Loading>& loading) {
        return loading->mode == SceneLoadMode::Single && !loading->hasEnded;
    });
    const auto first = lastSingle == ready.rend() ? ready.begin() : lastSingle.base() - 1;
    for (auto at = ready.begin(); at != ready.end(); ++at) {
        if (at >= first && !(*at)->hasEnded)
            Show(**at);
        (*at)->hasEnded = true;
    }
}

void SceneManager::Show(Loading& loading) {
    std::vector<SceneObject*> roots;
    try {
        roots = loading.reader.TakeRoots();
    } catch (const FormatException& exception) {
        EngineLog::Error(exception.Message());
        return;
    }

    // What the old objects make while they are destroyed already belongs to the new scene.
    State& state = GetState();
    std::vector<std::unique_ptr<Scene>> unloaded;
    if (loading.mode == SceneLoadMode::Single)
        unloaded = std::exchange(state.loaded, {});
    Scene& scene = *state.loaded.emplace_back(std::make_unique<Scene>(loading.name));
    scene.roots = roots;
    for (SceneObject* root : roots)
        root->scene = &scene;
    for (const std::unique_ptr<Scene>& old : unloaded)
        while (!old->roots.empty())
            Destruction::EndTree(*old->roots.front());

    scene.isLoaded = true;
    SceneObject::RefreshActive(std::vector<SceneObject*>(scene.roots));
    loading.isDone = true;
    for (std::unique_ptr<Scene>& old : unloaded) {
        state.sceneUnloaded.Tell(*old);
        Destruction::Bury(std::move(old));
    }
    state.sceneLoaded.Tell(scene);
}
