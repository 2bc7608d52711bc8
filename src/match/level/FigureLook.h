#pragma once

#include "platform/render/SkinnedMeshRenderer.h"

// Gives the footballer whom it lies on a head, a skin, hair and a number of his own. His size decides, so that all who
// see him see the same. Nobody on the pitch has another's head, skin or number while there are others left.
class FigureLook final : public Component {
    REFLECTED(FigureLook);

protected:
    void HandleWillBeDrawn() override;

private:
    // From a wish on: the first below the count that nobody else has.
    int FirstFree(int wish, int count, int FigureLook::*choice) const;

    std::vector<Ref<Mesh>> men;
    int numbers = 0; // how many there are, from 2 on; 0: his shirt stays as it is
    std::vector<Color> boots;
    std::vector<Ref<Texture>> skins;
    std::vector<Color> hairColors; // of the first skin, the second, ...: equally many for each

    bool isChosen = false;
    int skin = -1;
    int man = -1;
    int number = -1; // from 0
};
