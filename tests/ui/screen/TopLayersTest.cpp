#include "../InterfaceTest.h"

#include "ui/addons/PanelAddon.h"
#include "ui/screen/PanelDepths.h"
#include "ui/screen/TopLayersManager.h"

TEST_F(InterfaceTest, TopLayersCoverTheScreenEachInItsPanel) {
    const Ref<NGroup> toasts = TopLayersManager::GetLayerHolder(174);
    EXPECT_EQ(toasts, TopLayersManager::GetLayerHolder(174));
    EXPECT_EQ(toasts->Name(), "023_174");
    EXPECT_EQ(toasts->GetPanelAddon()->Depth(), 174);
    EXPECT_EQ(toasts->Width(), 800);
    EXPECT_EQ(TopLayersManager::GetLayerHolder(200)->Name(), "-003_200");
    EXPECT_EQ(TopLayersManager::AllLayers().size(), 2u);
    Destroy(&toasts->GetSceneObject());
    Step();
    EXPECT_TRUE(TopLayersManager::GetLayerHolder(174));
    const Vector3 corner = TopLayersManager::ConvertWorldToScreenCoordinates(TopLayersManager::Holder()->GetTransform().Position());
    EXPECT_NEAR(corner.x, 0, 0.01f);
    EXPECT_NEAR(corner.y, 0, 0.01f);
}
