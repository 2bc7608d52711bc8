#include "squad/team/SquadPitchList.h"

#include "squad/cards/PlayerRenderer.h"
#include "ui/layout/NLayoutSettings.h"

DESCRIBE(SquadPitchList) {
    type.Base<NList>()
        PRIVATE_FIELDS(SquadPitchList, leftCentralContainer, rightCentralContainer, leftWingContainer,
                       rightWingContainer, leftCornerContainer, rightCornerContainer, goalkeeperContainer);
}

Ref<NGroup> SquadPitchList::GetContainer(ZoneType zone) const {
    switch (zone) {
    case ZoneType::CentralLeft:
        return leftCentralContainer;
    case ZoneType::CentralRight:
        return rightCentralContainer;
    case ZoneType::Left45:
        return leftWingContainer;
    case ZoneType::Right45:
        return rightWingContainer;
    case ZoneType::CornerLeft:
        return leftCornerContainer;
    case ZoneType::CornerRight:
        return rightCornerContainer;
    case ZoneType::Goalkeeper:
        return goalkeeperContainer;
    default:
        return nullptr;
    }
}

Ref<PlayerRenderer> SquadPitchList::GetPlayerRenderer(ZoneType zone) const {
    const auto found = rendererByZone.find(zone);
    return found == rendererByZone.end() ? nullptr : found->second;
}

void SquadPitchList::OnDataProviderChanged() {
    NList::OnDataProviderChanged();
    rendererByZone.clear();
    for (int i = 0; i < Count(); ++i) {
        const Ref<PlayerRenderer> renderer = GetRenderer<PlayerRenderer>(i);
        const Ptr<Player> player = renderer->Player();
        if (!player)
            continue;
        const Ref<NGroup> container = GetContainer(player->Zone());
        renderer->SetParent(container);
        renderer->RemoveAllSettings();
        const Ref<NLayoutSettings> fill = renderer->AddSettings<NLayoutSettings>();
        for (NLayoutSize* offset : {&fill->TopOffset, &fill->BottomOffset, &fill->LeftOffset, &fill->RightOffset})
            offset->SetAbsolute(0);
        rendererByZone[player->Zone()] = renderer;
        container->ForceResize();
    }
}
