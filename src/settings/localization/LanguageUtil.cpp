#include "settings/localization/LanguageUtil.h"

#include "core/logger/NLog.h"
#include "engine/debug/Commands.h"
#include "engine/preferences/PreferenceVariables.h"
#include "platform/device/DeviceFacts.h"
#include "settings/localization/LocalizationSettings.h"

namespace Kavrin::Util::Localization {

DESCRIBE(LanguageUtil) {
    type COMMANDS(LanguageUtil, SetCachedLanguageId);
}

namespace {

LanguageInfo& LanguageOf(SystemLanguage language) {
    switch (language) {
    case SystemLanguage::Arabic: return LanguageInfo::Arabic;
    case SystemLanguage::Bulgarian: return LanguageInfo::Bulgarian;
    case SystemLanguage::Catalan: return LanguageInfo::Catalan;
    case SystemLanguage::Chinese: return LanguageInfo::SimplifiedChinese;
    case SystemLanguage::Czech: return LanguageInfo::Czech;
    case SystemLanguage::Danish: return LanguageInfo::Danish;
    case SystemLanguage::Dutch: return LanguageInfo::Dutch;
    case SystemLanguage::English: return LanguageInfo::AmericanEnglish;
    case SystemLanguage::Estonian: return LanguageInfo::Estonian;
    case SystemLanguage::Finnish: return LanguageInfo::Finnish;
    case SystemLanguage::French: return LanguageInfo::French;
    case SystemLanguage::German: return LanguageInfo::German;
    case SystemLanguage::Greek: return LanguageInfo::Greek;
    case SystemLanguage::Hebrew: return LanguageInfo::Hebrew;
    case SystemLanguage::Hungarian: return LanguageInfo::Hungarian;
    case SystemLanguage::Indonesian: return LanguageInfo::Indonesian;
    case SystemLanguage::Italian: return LanguageInfo::Italian;
    case SystemLanguage::Japanese: return LanguageInfo::Japanese;
    case SystemLanguage::Korean: return LanguageInfo::Korean;
    case SystemLanguage::Norwegian: return LanguageInfo::Norvegian;
    case SystemLanguage::Polish: return LanguageInfo::Polish;
    case SystemLanguage::Portuguese: return LanguageInfo::Brasilian;
    case SystemLanguage::Romanian: return LanguageInfo::Romanian;
    case SystemLanguage::Russian: return LanguageInfo::Russian;
    case SystemLanguage::SerboCroatian: return LanguageInfo::Serbian;
    case SystemLanguage::Slovak: return LanguageInfo::Slovak;
    case SystemLanguage::Slovenian: return LanguageInfo::Slovenian;
    case SystemLanguage::Spanish: return LanguageInfo::Spanish;
    case SystemLanguage::Swedish: return LanguageInfo::Swedish;
    case SystemLanguage::Thai: return LanguageInfo::Thai;
    case SystemLanguage::Turkish: return LanguageInfo::Turkish;
    case SystemLanguage::Ukrainian: return LanguageInfo::Ukrainian;
    case SystemLanguage::Vietnamese: return LanguageInfo::Vietnamese;
    case SystemLanguage::ChineseSimplified: return LanguageInfo::SimplifiedChinese;
    case SystemLanguage::ChineseTraditional: // written alike in both places
        return LanguageUtil::IsLanguageSupported(LanguageInfo::TraditionalChinese) ? LanguageInfo::TraditionalChinese
                                                                                   : LanguageInfo::TaiwanChinese;
    default: return LanguageInfo::English;
    }
}

std::vector<LanguageInfo*>& Supported() {
    return LocalizationSettings::Instance().SupportedLanguages;
}

EngineLib::IPreferenceVariable<std::int32_t>& CachedLanguageId() {
    static auto& variable =
        EngineLib::PreferenceVariables::GetInt(LocalizationSettings::Instance().LanguageIdPreferenceKey, true);
    return variable;
}

LanguageInfo& CachedLanguage() {
    return LanguageUtil::GetLanguageInfoById(LanguageUtil::GetCachedLanguageId());
}

} // namespace

LanguageInfo& LanguageUtil::GetLanguageInfoById(int id) {
    const auto found = std::ranges::find(Supported(), id, &LanguageInfo::Id);
    return found == Supported().end() ? LanguageInfo::AmericanEnglish : **found;
}

LanguageInfo& LanguageUtil::FindBestLanguageBasedOnSystemLanguage() {
    LanguageInfo& language = LanguageOf(SystemLanguageOf(DeviceFacts::Get().locale));
    return IsLanguageSupported(language) ? language : LanguageInfo::English;
}

bool LanguageUtil::IsLanguageSupported(const LanguageInfo& language) {
    return language.Enabled && std::ranges::find(Supported(), &language) != Supported().end();
}

LanguageInfo& LanguageUtil::FindLanguageBasedOnLocale(std::string_view locale) {
    const auto found = std::ranges::find_if(
        Supported(), [&](const LanguageInfo* language) { return language->Enabled && language->Code == locale; });
    return found == Supported().end() ? LanguageInfo::English : **found;
}

std::vector<LanguageInfo*> LanguageUtil::GetSupportedLanguagesSortedById() {
    std::vector<LanguageInfo*>& languages = Supported();
    std::ranges::sort(languages, {}, &LanguageInfo::Id);
    PutTwoLanguagesNextToEachother(languages, LanguageInfo::SimplifiedChinese, LanguageInfo::TraditionalChinese);
    PutTwoLanguagesNextToEachother(languages, LanguageInfo::Portuguese, LanguageInfo::Brasilian);

    std::vector<LanguageInfo*> offered;
    std::ranges::copy_if(languages, std::back_inserter(offered), [used = GetCachedLanguageId()](const LanguageInfo* language) {
        return language->Enabled || language->Id == used;
    });
    return offered;
}

void LanguageUtil::PutTwoLanguagesNextToEachother(std::span<LanguageInfo*> sorted, const LanguageInfo& first,
                                                  const LanguageInfo& second) {
    const auto firstPlace = std::ranges::find(sorted, first.Code, &LanguageInfo::Code);
    const auto secondPlace = std::ranges::find(sorted, second.Code, &LanguageInfo::Code);
    if (firstPlace == sorted.end() || secondPlace == sorted.end() || firstPlace == secondPlace)
        return;
    const auto [low, high] = std::minmax(firstPlace, secondPlace);
    std::rotate(low + 1, high, high + 1);
    if (secondPlace < firstPlace)
        std::iter_swap(low, low + 1);
}

std::string LanguageUtil::FlagForLanguage(int id) {
    return "flags-" + std::to_string(id);
}

int LanguageUtil::GetCachedLanguageId() {
    try {
        return CachedLanguageId().GetValueOrDefault(-1);
    } catch (...) {
        static const NLogger& logger = *new NLogger("LanguageUtil");
        logger.CurrentFatalError("Error while getting cached language");
        return -1;
    }
}

void LanguageUtil::SetCachedLanguageId(int id) {
    CachedLanguageId().SetValue(id);
}

std::string LanguageUtil::GetCachedLanguageCode() {
    return std::string(CachedLanguage().Code);
}

std::string LanguageUtil::GetCachedLanguageCodeShort() {
    return GetCachedLanguageCode().substr(0, 2);
}

std::string LanguageUtil::GetGoogleWebInterfaceCashedLanguageCode() {
    return std::string(CachedLanguage().GoogleWebInterfaceLanguageCode);
}

bool LanguageUtil::IsRightToLeftLanguageActive() {
    const int id = GetCachedLanguageId();
    return id == LanguageInfo::Arabic.Id || id == LanguageInfo::Hebrew.Id;
}

bool LanguageUtil::IsArabicLanguageActive() {
    return GetCachedLanguageId() == LanguageInfo::Arabic.Id;
}

bool LanguageUtil::IsUserPlayingInChineseLanguage() {
    const int id = GetCachedLanguageId();
    return id == LanguageInfo::SimplifiedChinese.Id || id == LanguageInfo::TraditionalChinese.Id ||
           id == LanguageInfo::TaiwanChinese.Id;
}

bool LanguageUtil::IsUserPlayingInThaiLanguage() {
    return GetCachedLanguageId() == LanguageInfo::Thai.Id;
}

bool LanguageUtil::LanguageCanBreakWords(const LanguageInfo& language) {
    return language == LanguageInfo::SimplifiedChinese || language == LanguageInfo::TraditionalChinese ||
           language == LanguageInfo::TaiwanChinese || language == LanguageInfo::Japanese;
}

} // namespace Kavrin::Util::Localization
