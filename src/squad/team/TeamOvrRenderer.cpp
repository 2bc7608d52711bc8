#include "squad/team/TeamOvrRenderer.h"

#include "squad/cards/CardLook.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(TeamOvrRenderer) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(TeamOvrRenderer, ovrCount, ovrBackground);
}

void TeamOvrRenderer::Init(int rating) {
    ovrCount->SetText(std::to_string(rating));
    ovrBackground->SetSpriteName(CardLook::Badge(rating));
}
