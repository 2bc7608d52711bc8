#pragma once

#include "platform/render/SkinnedMeshRenderer.h"

// Gives the footballer whom it lies on a skin and hair of his own. His size decides, so that all who see him see the same.
class FigureLook final : public Component {
    REFLECTED(FigureLook);

protected:
    void HandleWillBeDrawn() override;

private:
    std::vector<Ref<Texture>> skins;
    std::vector<Color> hairColors; // of the first skin, the second, ...: equally many for each

    bool isChosen = false;
};
