#pragma once

#include "records/squad/PlayerRecords.h"
#include "ui/lists/NList.h"

#include <map>

class PlayerRenderer;

// The cards that play, each in the place from which he shoots. One card a zone.
class SquadPitchList final : public NList {
public:
    // None for any other value.
    Ref<NGroup> GetContainer(ZoneType zone) const;
    // None when nobody plays there.
    Ref<PlayerRenderer> GetPlayerRenderer(ZoneType zone) const;

protected:
    void OnDataProviderChanged() override;

private:
    Ref<NGroup> leftCentralContainer;
    Ref<NGroup> rightCentralContainer;
    Ref<NGroup> leftWingContainer;
    Ref<NGroup> rightWingContainer;
    Ref<NGroup> leftCornerContainer;
    Ref<NGroup> rightCornerContainer;
    Ref<NGroup> goalkeeperContainer;
    std::map<ZoneType, Ref<PlayerRenderer>> rendererByZone;

    REFLECTED(SquadPitchList);
};
