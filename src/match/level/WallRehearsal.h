#pragma once

#include "match/level/WallPlayerController.h"

// Draws all men of the wall once where nobody sees it, as the scene starts. Otherwise their pictures, meshes and shaders
// would be made ready in the middle of play, when the first wall stands there.
class WallRehearsal final : public Component {
    REFLECTED(WallRehearsal);

protected:
    void HandleStart() override;

private:
    Ref<WallPlayerController> wallPlayer;
};
