/*
 * Keeps one root and, under it, one group for each panel depth, all of them made when first asked
 * for. GetLayerHolder looks the depth up and, if its entry is empty, hangs a new group with its
 * own panel under the root. A derived class can decide that the root goes with its scene.
 */
#include "ui/screen/TopLayersManager.h"

#include "engine/extensions/SceneObjectExtensions.h"
#include "platform/base/Format.h"
#include "settings/gui/GuiSettings.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/NRoot.h"
#include "ui/layout/NFillAllLayout.h"
#include "ui/screen/PanelDepths.h"

using namespace Kavrin::Util::EngineLib;

Ref<NRoot> TopLayersManager::Holder() {
    Ref<NRoot>& holder = Instance().holder;
    if (!holder)
        holder = Instance().CreateHolder();
    return holder;
}

Ref<NRoot> TopLayersManager::CreateHolder() const {
    const GuiSettings& settings = GuiSettings::Instance();
    const Ref<NRoot> root = NRootCreator::CreateNRoot(settings.GuiLayer, "TopLayersHolderRoot");
    root->SetLayout<NFillAllLayout>();
    if (settings.UseOrthographicCamera)
        root->SetZ(-1);
    root->UpdateLocalScale();
    root->ForceScreenChange();
    if (DontDestroyHolderOnSceneChange())
        root->SetDontDestroyOnSceneChange(true);
    root->GetPanelAddon()->SetDepth(PanelDepths::Instance().MaximumPanelDepth);
    return root;
}

Ref<NGroup> TopLayersManager::GetLayerHolder(int panelDepth) {
    // Indexing makes an empty entry for a new depth. A reference into a std::map stays valid, so
    // the assignment below fills this same entry.
    Ref<NGroup>& layer = Instance().layers[panelDepth];
    if (layer)
        return layer;
    const Ref<NRoot> root = Holder();
    layer = SceneObjectExtensions::AddChild<NGroup>(&root->GetSceneObject());
    layer->SetHasPanelAddon(true);
    layer->GetPanelAddon()->SetDepth(panelDepth);
    // In the order of their depths, the highest first.
    layer->SetName(FormatInvariant("{0:D3}_{1}", PanelDepths::Instance().MaximumPanelDepth - panelDepth, panelDepth));
    root->ForceResize();
    return layer;
}

std::vector<Ref<NGroup>> TopLayersManager::AllLayers() {
    std::vector<Ref<NGroup>> all;
    // Runs from the lowest depth to the highest, as the map is sorted by its keys.
    for (const auto& [depth, layer] : Instance().layers)
        if (layer)
            all.push_back(layer);
    return all;
}

Vector3 TopLayersManager::ConvertWorldToScreenCoordinates(const Vector3& worldPosition) {
    // Makes the root if there is none. In its space y points upwards, so a local (120, -40)
    // becomes (120, 40).
    const Vector3 place = Holder()->GetTransform().InverseTransformPoint(worldPosition);
    return {place.x, -place.y, place.z};
}
