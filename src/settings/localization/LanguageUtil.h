#pragma once

#include "platform/base/Reflect.h"
#include "settings/localization/LanguageInfo.h"

#include <span>
#include <string>
#include <vector>

namespace Kavrin::Util::Localization {

// Finds languages, and knows which one the player uses. For the main thread.
class LanguageUtil {
public:
    // Of the supported ones; American English for any other id.
    static LanguageInfo& GetLanguageInfoById(int id);
    // English when the device has a language that the game hasn't.
    static LanguageInfo& FindBestLanguageBasedOnSystemLanguage();
    static bool IsLanguageSupported(const LanguageInfo& language);
    // By its exact code; English for any other.
    static LanguageInfo& FindLanguageBasedOnLocale(std::string_view locale);

    // Those that the player can choose, and the one in use.
    static std::vector<LanguageInfo*> GetSupportedLanguagesSortedById();
    // The first one stands directly before the second one then, where the upper of the two stood.
    static void PutTwoLanguagesNextToEachother(std::span<LanguageInfo*> sorted, const LanguageInfo& first,
                                               const LanguageInfo& second);
    // The name of its sprite.
    static std::string FlagForLanguage(int id);

    // What the player uses: the id is kept by the device, -1 until there is one.
    static int GetCachedLanguageId();
    static void SetCachedLanguageId(int id);
    static std::string GetCachedLanguageCode();      // "pt_BR"
    static std::string GetCachedLanguageCodeShort(); // "pt"
    static std::string GetGoogleWebInterfaceCashedLanguageCode();
    static bool IsRightToLeftLanguageActive();
    static bool IsArabicLanguageActive();
    static bool IsUserPlayingInChineseLanguage();
    static bool IsUserPlayingInThaiLanguage();

    // Whether lines may end inside a word.
    static bool LanguageCanBreakWords(const LanguageInfo& language);

    REFLECTED(LanguageUtil);
};

} // namespace Kavrin::Util::Localization
