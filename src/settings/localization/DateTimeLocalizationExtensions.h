#pragma once

#include "platform/base/DateTime.h"
#include "settings/localization/NLocalization.h"

// Dates and times as the language in use writes them.
namespace DateTimeLocalizationExtensions {

inline std::string ToLocalizedTimeString(DateTime moment) {
    return moment.ToString(NLocalization::Instance().CurrentLanguage().GetLanguageInfo()->TimeFormat);
}
inline std::string ToLocalizedDateString(DateTime moment) {
    return moment.ToString(NLocalization::Instance().CurrentLanguage().GetLanguageInfo()->DateFormat);
}

} // namespace DateTimeLocalizationExtensions
