#include "squad/team/SquadListControl.h"

#include "squad/cards/PlayerRenderer.h"
#include "ui/controls/NLabel.h"
#include "ui/lists/NBaseList.h"
#include "ui/render/images/UISprite.h"

DESCRIBE(SquadListControl) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(SquadListControl, lstPlayers, lblTitle, backgroundImage, line);
}

void SquadListControl::Initialize(const std::vector<Ptr<PlayerRendererData>>& players, const std::string& titleKey,
                                  bool isSelectedPlayers) {
    lstPlayers->SetDataProvider(players);
    lstPlayers->SetUseManualSelection(!isSelectedPlayers);
    lstPlayers->SetDeselectOnDoubleSelect(isSelectedPlayers);
    lblTitle->SetKeyTemplate(titleKey);
    lblTitle->Label()->SetFontSizeDependsOnLabelHeight(isSelectedPlayers);
    if (!isSelectedPlayers)
        lblTitle->Label()->SetOriginalFontSize(35);
}
