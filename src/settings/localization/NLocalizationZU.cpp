#include "settings/localization/NLocalizationZU.h"

#include "core/logger/NLog.h"
#include "platform/base/Format.h"

NLocalizationZU::NLocalizationZU() {
    languagesChain.push_back(Vocabulary::Load("Localizations/DefaultLocalization", Kavrin::Util::Localization::LanguageInfo::Default));
}

std::string NLocalizationZU::GetImpl(const std::string& key, const std::vector<std::string>& parameters,
                                     const std::string& failSafe, bool fromDefaultLocale) const {
    std::string text = failSafe;
    for (std::size_t i = fromDefaultLocale ? 1 : languagesChain.size(); i-- > 0;) {
        const std::string* found = languagesChain[i].Get(key);
        if (found && !found->empty()) {
            text = *found;
            break;
        }
    }
    if (text.empty() || parameters.empty())
        return text;
    try {
        const std::vector<FormatArgument> values(parameters.begin(), parameters.end());
        return FormatValues(Culture::Current(), text, values);
    } catch (const std::exception& exception) {
        NLog::FatalError("Exception during localization placeholders replacement.", exception);
        return text;
    }
}
