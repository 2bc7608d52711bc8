#include "login/countries/ChooseLanguageOrCountryRenderer.h"

#include "platform/base/Culture.h"
#include "settings/localization/LanguageUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Util::Localization::LanguageUtil;

DESCRIBE(ChooseLanguageOrCountryRenderer) {
    type.Base<NRendererOf<int>>()
        PRIVATE_FIELDS(ChooseLanguageOrCountryRenderer, lblText, mark, normalColor, selectedColor);
}

void ChooseLanguageOrCountryRenderer::DataChanged(const int* item) {
    if (!item)
        return;
    lblText->SetLocalizationMethod([id = *item] {
        return Culture::Invariant().ToUpper(LanguageUtil::GetLanguageInfoById(id).Name);
    });
    Background()->Sprite()->SetColor(IsSelected() ? selectedColor : normalColor);
    if (mark)
        mark->SetVisible(IsSelected());
}
