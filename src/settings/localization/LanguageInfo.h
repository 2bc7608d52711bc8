#pragma once

#include <string_view>

namespace Kavrin::Util::Localization {

// A language that the game knows. There is one object for each, and only the same object is the same language.
class LanguageInfo {
public:
    constexpr LanguageInfo(int id, std::string_view code, std::string_view googleWebInterfaceLanguageCode,
                           std::string_view name, std::string_view dateFormat, std::string_view dateWithYearFormat,
                           std::string_view timeFormat)
        : Id(id), Code(code), GoogleWebInterfaceLanguageCode(googleWebInterfaceLanguageCode), Name(name),
          DateFormat(dateFormat), DateWithYearFormat(dateWithYearFormat), TimeFormat(timeFormat) {}
    LanguageInfo(const LanguageInfo&) = delete;
    LanguageInfo& operator=(const LanguageInfo&) = delete;

    const int Id;
    const std::string_view Code; // "de_DE", as servers and language files have it
    const std::string_view GoogleWebInterfaceLanguageCode;
    const std::string_view Name; // in the language itself
    // In the letters of DateTime formats.
    const std::string_view DateFormat;
    const std::string_view DateWithYearFormat;
    const std::string_view TimeFormat;
    // Settings from the server may take a language away.
    bool Enabled = true;

    friend bool operator==(const LanguageInfo& left, const LanguageInfo& right) { return &left == &right; }

    // Of the texts that the game comes with; players can't choose it.
    static LanguageInfo Default;
    static LanguageInfo English;
    static LanguageInfo AmericanEnglish;
    static LanguageInfo German;
    static LanguageInfo Italian;
    static LanguageInfo Spanish;
    static LanguageInfo Portuguese;
    static LanguageInfo French;
    static LanguageInfo Serbian;
    static LanguageInfo Greek;
    static LanguageInfo Polish;
    static LanguageInfo Romanian;
    static LanguageInfo Russian;
    static LanguageInfo Ukrainian;
    static LanguageInfo Turkish;
    static LanguageInfo Slovenian;
    static LanguageInfo Slovak;
    static LanguageInfo Japanese;
    static LanguageInfo SimplifiedChinese;
    static LanguageInfo TraditionalChinese;
    static LanguageInfo TaiwanChinese;
    static LanguageInfo Dutch;
    static LanguageInfo Czech;
    static LanguageInfo Estonian;
    static LanguageInfo Thai;
    static LanguageInfo Swedish;
    static LanguageInfo Hebrew;
    static LanguageInfo Croatian;
    static LanguageInfo Malay;
    static LanguageInfo Bulgarian;
    static LanguageInfo Bosnian;
    static LanguageInfo Arabic;
    static LanguageInfo Korean;
    static LanguageInfo Finnish;
    static LanguageInfo Albanian;
    static LanguageInfo Hungarian;
    static LanguageInfo Vietnamese;
    static LanguageInfo Brasilian;
    static LanguageInfo Indonesian;
    static LanguageInfo Georgian;
    static LanguageInfo Norvegian;
    static LanguageInfo Danish;
    static LanguageInfo Catalan;
    static LanguageInfo Azerbaijant;
    static LanguageInfo Macedonian;
    // For translators: nothing is downloaded for it, and no server is told.
    static LanguageInfo ShowKeysLang;
};

} // namespace Kavrin::Util::Localization
