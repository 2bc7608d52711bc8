/*
 * Keeps a table from names to atlases and takes the atlases down when the application quits.
 * Constructing the manager is what subscribes it to the quit event; the handler then destroys the
 * registered atlases first and the static scene object of DynamicAtlas after them.
 */
#include "ui/render/atlas/DynamicAtlasManager.h"

#include "engine/frame/NEngineEvents.h"
#include "platform/scene/Destruction.h"
#include "platform/scene/SceneObject.h"
#include "ui/render/atlas/GridAtlas.h"

using Kavrin::Util::EngineLib::NEngineEvents;

DynamicAtlasManager::DynamicAtlasManager() {
    NEngineEvents::ApplicationQuit().Subscribe(Bind<&DynamicAtlasManager::ApplicationQuitHandler>(this));
}

// A second atlas with the same name replaces the first in the table, so the quit handler no longer
// reaches the first.
void DynamicAtlasManager::Register(const Ptr<DynamicAtlas>& atlas) {
    atlasDictionary[atlas->AtlasName()] = atlas;
}

Ptr<DynamicAtlas> DynamicAtlasManager::GetAtlasByName(std::string_view name) const {
    const auto found = atlasDictionary.find(name);
    return found == atlasDictionary.end() ? nullptr : found->second;
}

void DynamicAtlasManager::ChangeGridAtlasSize(std::string_view atlasName, int maxNumberOfTextures,
                                              const Vector2& textureSize, int maxAtlasWidth) {
    if (const Ptr<GridAtlas> atlas = GetAtlasByName(atlasName).As<GridAtlas>())
        atlas->ChangeSize(GridAtlas::GetMinimumTextureSize(maxNumberOfTextures, textureSize, maxAtlasWidth), textureSize);
}

void DynamicAtlasManager::ApplicationQuitHandler() {
    NEngineEvents::ApplicationQuit().Unsubscribe(Bind<&DynamicAtlasManager::ApplicationQuitHandler>(this));
    for (const auto& [name, atlas] : atlasDictionary)
        atlas->Destroy();
    Destroy(DynamicAtlas::GetDynamicAtlasGO());
}
