#pragma once

#include "ui/components/NGroup.h"

class NBaseList;
class NLabel;
class PlayerRenderer;
class UISprite;
struct PlayerRendererData;

// All cards for one place on the pitch, under its name.
class SquadListControl final : public NGroup {
public:
    void Initialize(const std::vector<Ptr<PlayerRendererData>>& players, const std::string& titleKey, bool isSelectedPlayers);

private:
    Ref<NBaseList> lstPlayers;
    Ref<NLabel> lblTitle;
    Ref<UISprite> backgroundImage;
    Ref<UISprite> line;

    REFLECTED(SquadListControl);
};
