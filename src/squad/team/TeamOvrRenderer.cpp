#include "squad/team/TeamOvrRenderer.h"

#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(TeamOvrRenderer) {
    type.Base<NGroup>()
        .PrivateField("ovrCount", &TeamOvrRenderer::ovrCount)
        .PrivateField("ovrBackground", &TeamOvrRenderer::ovrBackground);
}

void TeamOvrRenderer::Init(int rating) {
    ovrCount->SetText(std::to_string(rating));
    ovrBackground->SetSpriteName(BadgeSprite(rating));
}

std::string TeamOvrRenderer::BadgeSprite(int rating) {
    return rating >= 90   ? "ovr_orange2"
           : rating >= 80 ? "ovr_orange1"
           : rating >= 70 ? "ovr_purple"
           : rating >= 60 ? "ovr_blue"
                          : "ovr_green";
}
