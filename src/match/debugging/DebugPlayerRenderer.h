#pragma once

#include "ui/components/NRendererOf.h"

class NTextField;
class Player;
class PlayerRenderer;

// A card whose level can be typed in, for developers' lists.
class DebugPlayerRenderer final : public NRenderer {
public:
    struct DebugPlayerData {
        Ptr<::Player> Player;
        int NewLevel = 0;
    };

protected:
    void DataChanged() override;

private:
    void OnTextSubmitted();

    Ref<::PlayerRenderer> playerRenderer; // made for the first item
    Ref<NTextField> textLevel;
    Ref<NGroup> playerPlaceholder;

    REFLECTED(DebugPlayerRenderer);
};
