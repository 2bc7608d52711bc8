#include "squad/packs/PackUtil.h"

#include "settings/localization/NLocalization.h"

std::string PackUtil::GetLocalizedName(PackType type) { return NLocalization::Get(GetLocalizationKey(type)); }

std::string PackUtil::GetUppercaseLocalizedName(PackType type) { return NLocalization::Get(GetUppercaseLocalizationKey(type)); }
