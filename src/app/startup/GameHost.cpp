#include "app/startup/GameHost.h"

#include "engine/frame/MainThreadInvoker.h"
#include "menu/scenes/SceneManagerTX.h"
#include "platform/assets/AssetStore.h"
#include "platform/render/QualitySettings.h"
#include "platform/render/Texture.h"
#include "platform/scene/SceneManager.h"

#include <cstdlib>

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

static constexpr int UsualAntiAliasing = QualitySettings().antiAliasing;
static constexpr const char* LoadingPicture = "Torvane/Textures/Backgrounds/loading";

// The first pictures fill some fifty megabytes, and each page of memory that is touched for the first time costs time. So
// what the main thread asks for comes from large ones. Only what it uses is taken.
static void UseLargePages() {
    constexpr int Room = 96 << 20;
    constexpr std::uintptr_t PageSize = 2 << 20;
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 2 * Room);
    mallopt(M_TOP_PAD, Room);
    void* const first = std::malloc(PageSize);
    const auto start = (reinterpret_cast<std::uintptr_t>(first) + PageSize - 1) / PageSize * PageSize;
    const auto end = reinterpret_cast<std::uintptr_t>(sbrk(0)) / PageSize * PageSize;
    if (start < end && end - start <= 2 * Room) // else the memory is somebody else's
        madvise(reinterpret_cast<void*>(start), end - start, MADV_HUGEPAGE);
    std::free(first);
    mallopt(M_TOP_PAD, 128 << 10);
}

static EngineHost::Options ReadFirstPictures() {
    UseLargePages();
    for (const char* const path : {LoadingPicture, "Atlases/NewUIAtlas", "Torvane/Textures/Common/emblem",
                                   "Torvane/Textures/Home/stadium"})
        AssetStore::Get().Load<Texture>(path);
    QualitySettings::Current().antiAliasing = 0;
    // It stays upright in a wide window.
    return {.screen = Screen::Options{.widestShape = 0.75f}, .isSteppedByHand = false};
}

// What a scene's pictures took while they were decoded, and the loading screen. That takes longer than a frame, which nobody
// notices right after the scene's first picture: that took longer still, and everything else is yet to move.
static void GiveMemoryBack(const Scene& scene) {
    if (scene.Name() == Kavrin::Torvane::ScenesTX::Root().SceneName()) // the next one will need it
        return;
    Kavrin::Util::EngineLib::MainThreadInvoker::InvokeAfterFrames(1, [] {
        if (const Ref<Texture> loading = AssetStore::Get().Load<Texture>(LoadingPicture))
            loading->Unload();
        malloc_trim(0);
    });
}

GameHost::GameHost() : EngineHost(ReadFirstPictures()) {
    SceneManager::SceneLoaded().Add(Bind<&GiveMemoryBack>());
    // Half the frame's time where the processor draws; there the last pass smooths the edges instead.
    if (!Screen::DrawsInSoftware())
        QualitySettings::Current().antiAliasing = UsualAntiAliasing;
}
