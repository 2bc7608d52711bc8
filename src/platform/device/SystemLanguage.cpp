/*
 * Turns the locale of a device into a SystemLanguage: the part before the first separator is
 * looked up in a table, except for Chinese, where script and region decide.
 */
#include "platform/device/SystemLanguage.h"

#include "platform/base/Text.h"

namespace {

using enum SystemLanguage;

struct Code {
    std::string_view text;
    SystemLanguage language;
};
// Several codes may lead to one language: "iw" and "in" are the older codes of Hebrew and
// Indonesian, beside "he" and "id".
constexpr Code Codes[] = {
    {"af", Afrikaans}, {"ar", Arabic}, {"be", Belarusian}, {"bg", Bulgarian}, {"bs", SerboCroatian}, {"ca", Catalan},
    {"cs", Czech}, {"da", Danish}, {"de", German}, {"el", Greek}, {"en", English}, {"es", Spanish}, {"et", Estonian},
    {"eu", Basque}, {"fi", Finnish}, {"fo", Faroese}, {"fr", French}, {"he", Hebrew}, {"hr", SerboCroatian},
    {"hu", Hungarian}, {"id", Indonesian}, {"in", Indonesian}, {"is", Icelandic}, {"it", Italian}, {"iw", Hebrew},
    {"ja", Japanese}, {"ko", Korean}, {"lt", Lithuanian}, {"lv", Latvian}, {"nb", Norwegian}, {"nl", Dutch},
    {"nn", Norwegian}, {"no", Norwegian}, {"pl", Polish}, {"pt", Portuguese}, {"ro", Romanian}, {"ru", Russian},
    {"sh", SerboCroatian}, {"sk", Slovak}, {"sl", Slovenian}, {"sr", SerboCroatian}, {"sv", Swedish}, {"th", Thai},
    {"tr", Turkish}, {"uk", Ukrainian}, {"vi", Vietnamese},
};

} // namespace

SystemLanguage SystemLanguageOf(std::string_view locale) {
    // "pt-BR" becomes "pt_BR" and then "pt". A locale without a separator is taken whole, since
    // substr accepts npos.
    const std::string text = ReplaceAll(locale, "-", "_");
    const std::string code = text.substr(0, text.find('_'));
    if (code == "zh") {
        const bool isTraditional = text.find("Hant") != text.npos || text.find("_TW") != text.npos ||
                                   text.find("_HK") != text.npos || text.find("_MO") != text.npos;
        // A named script wins over the region: "zh_Hans_HK" is simplified in spite of "_HK". "zh"
        // alone is simplified too.
        return isTraditional && text.find("Hans") == text.npos ? ChineseTraditional : ChineseSimplified;
    }
    const auto found =
        std::find_if(std::begin(Codes), std::end(Codes), [&](const Code& known) { return known.text == code; });
    return found == std::end(Codes) ? Unknown : found->language;
}
