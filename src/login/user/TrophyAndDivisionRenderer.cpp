#include "login/user/TrophyAndDivisionRenderer.h"

#include "core/text/NumbersUtil.h"
#include "login/user/SpriteNameConsts.h"
#include "records/login/UserRecords.h"
#include "ui/controls/NLabel.h"
#include "ui/render/images/UISprite.h"

DESCRIBE(TrophyAndDivisionRenderer) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(TrophyAndDivisionRenderer, trophiesCount, divisionSprite);
}

void TrophyAndDivisionRenderer::UpdateView(const Kavrin::Torvane::UserInfoExtended& info, bool trophiesKnown) {
    using Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators;
    trophiesCount->Label()->SetText(
        trophiesKnown ? NumberToStringWithSeparators(info.trophiesTotal, ',') + " {trw}" : "-");
    divisionSprite->SetSpriteName(SpriteNameConsts::OfDivision(info.currentDivision));
}
