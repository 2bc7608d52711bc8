/*
 * Names the languages and declares the function that finds one from a locale; a code it doesn't
 * know gives Unknown.
 */
#pragma once

#include "platform/base/Reflect.h"

// The languages that devices can be set to.
enum class SystemLanguage {
    // SystemLanguageOf never gives plain Chinese, but one of the two written forms.
    Afrikaans, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech, Danish, Dutch, English, Estonian,
    Faroese, Finnish, French, German, Greek, Hebrew, Hungarian, Icelandic, Indonesian, Italian, Japanese, Korean,
    Latvian, Lithuanian, Norwegian, Polish, Portuguese, Romanian, Russian, SerboCroatian, Slovak, Slovenian, Spanish,
    Swedish, Thai, Turkish, Ukrainian, Vietnamese, ChineseSimplified, ChineseTraditional, Unknown
};
// A macro can't see the members of the enum, so a language added above has to be added here as
// well.
REFLECT_ENUM(SystemLanguage, Afrikaans, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech, Danish, Dutch,
             English, Estonian, Faroese, Finnish, French, German, Greek, Hebrew, Hungarian, Icelandic, Indonesian,
             Italian, Japanese, Korean, Latvian, Lithuanian, Norwegian, Polish, Portuguese, Romanian, Russian,
             SerboCroatian, Slovak, Slovenian, Spanish, Swedish, Thai, Turkish, Ukrainian, Vietnamese,
             ChineseSimplified, ChineseTraditional, Unknown);

// Of a locale, "pt_BR".
SystemLanguage SystemLanguageOf(std::string_view locale);
