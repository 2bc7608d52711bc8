#include "pvp/play/WayToPlay.h"

#include "settings/game/VisualSettings.h"
#include "ui/components/NComponent.h"
#include "ui/render/images/UISprite.h"

DESCRIBE(WayToPlay) {
    type.Base<BehaviourProxy>()
        PRIVATE_FIELDS(WayToPlay, glow, frame, key, sign);
}

void WayToPlay::SetGolden(bool isGolden) {
    glow->SetVisible(isGolden);
    frame->SetSpriteName(isGolden ? "panel_gold" : "panel_card");
    key->SetSpriteName(isGolden ? "ui_btn_yellow_regular" : "ui_btn_blue_regular");
    sign->SetColor(isGolden ? VisualSettings::I()->DarkBlueText : Color::White);
}
