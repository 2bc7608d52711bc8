/*
 * Hands fetched rules to their bundle's wrapper from memory and keeps a shared status and count of
 * failures, both reset by unloading.
 */
#include "content/batches/GameMechanicsLoader.h"

#include "content/bundles/AssetBundleManager.h"
#include "content/patches/Unpacking.h"

void GameMechanicsLoader::OnGameMechanicsFetched(const std::vector<std::uint8_t>* packed) {
    if (!packed) {
        ++tryCount;
        status = Status::Failed;
        return;
    }
    AssetBundleManager::GetBundle(BundleName, false)->LoadBundle(Unpack(*packed));
    status = Status::Complete;
}

void GameMechanicsLoader::UnloadMechanics() {
    const auto& bundles = AssetBundleManager::AssetBundles();
    const auto known = bundles.find(BundleName);
    // Looks in the map itself, so no wrapper is made just to be unloaded.
    if (!AssetBundleManager::SimulationMode() && known != bundles.end() && known->second->Bundle())
        known->second->Unload();
    status = Status::NotStarted;
    tryCount = 0;
}
