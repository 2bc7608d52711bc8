#include "squad/cards/UpgradeProgressControl.h"

#include "core/text/StringExtensions.h"
#include "settings/localization/NLocalization.h"
#include "squad/cards/Player.h"
#include "squad/cards/ProgressBar.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(UpgradeProgressControl) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(UpgradeProgressControl, progressImage, lblProgress);
}

// Both sprites of a bar differ in the colour's name.
static void ChangeColor(UISprite& bar, std::string_view from, std::string_view to) {
    std::string name = bar.SpriteName();
    if (const std::size_t place = name.find(from); place != std::string::npos)
        bar.SetSpriteName(name.replace(place, from.size(), to));
}

void UpgradeProgressControl::Initialize(const Player& player) {
    SetProgress(player.HasUpgrade(), player.CollectedCards(), player.RequiredCards(), true);
}

void UpgradeProgressControl::SetProgress(bool hasUpgrade, int collected, int required, bool updateImage) {
    if (!hasUpgrade) {
        ChangeColor(*progressImage, "blue", "gold");
        SetBarFill(progressImage, 1);
        lblProgress->SetText(NLocalization::Get("player_lvl_max_reached"));
        return;
    }
    progressImage->SetColor(Color(1, 1, 1, progressImage->GetColor().a));
    const float part = required > 0 ? float(collected) / float(required) : 1;
    SetBarFill(progressImage, part);
    lblProgress->SetText(std::to_string(collected) + "/" + std::to_string(required));
    if (!updateImage)
        return;
    if (part >= 1)
        ChangeColor(*progressImage, "blue", "gold");
    else
        ChangeColor(*progressImage, "gold", "blue");
}
