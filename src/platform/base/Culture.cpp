#include "platform/base/Culture.h"

#include "platform/base/Exception.h"
#include "platform/base/Text.h"

#include <atomic>
#include <map>
#include <mutex>

#include <unicode/brkiter.h>
#include <unicode/coll.h>
#include <unicode/dcfmtsym.h>
#include <unicode/dtfmtsym.h>
#include <unicode/smpdtfmt.h>
#include <unicode/stsearch.h>
#include <unicode/tblcoll.h>

namespace {

icu::UnicodeString FromUtf8(std::string_view text) {
    return icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), int(text.size())));
}

std::string FromUnicode(const icu::UnicodeString& text) {
    std::string result;
    text.toUTF8String(result);
    return result;
}

void Check(UErrorCode status) {
    if (U_FAILURE(status))
        throw InvalidOperationException(std::string("The Unicode library failed: ") + u_errorName(status));
}

// Some cultures group digits with a narrow blank, which few fonts have.
std::string WithPlainBlanks(const icu::UnicodeString& text) {
    return ReplaceAll(FromUnicode(text), "\u202F", "\u00A0");
}

// From the library's pattern letters to ours: "EEEE, d. MMMM y" to "dddd, d. MMMM yyyy".
std::string ToOurPattern(const icu::UnicodeString& pattern) {
    std::string result;
    bool quoted = false;
    for (int i = 0; i < pattern.length();) {
        const char16_t letter = pattern[i];
        int count = 1;
        while (i + count < pattern.length() && pattern[i + count] == letter)
            ++count;
        i += count;
        if (letter == u'\'')
            quoted = quoted != (count % 2 != 0);
        if (quoted || letter == u'\'')
            result += ToUtf8(std::u16string(std::size_t(count), letter));
        else if (letter == u'E' || letter == u'c')
            result += count > 3 ? "dddd" : "ddd";
        else if (letter == u'L' || letter == u'M')
            result += std::string(std::size_t(count), 'M');
        else if (letter == u'y')
            result += count == 2 ? "yy" : "yyyy";
        else if (letter == u'a' || letter == u'b' || letter == u'B')
            result += "tt";
        else if (letter == u'G' || letter == u'z')
            continue;
        else
            result += ToUtf8(std::u16string(std::size_t(count), letter));
    }
    return ReplaceAll(Trim(result), "\u202F", " ");
}

bool IsAscii(std::string_view text) {
    for (const char character : text)
        if (character & 0x80)
            return false;
    return true;
}

std::optional<Culture::Match> FindExactly(std::string_view text, std::string_view pattern) {
    const std::size_t found = text.find(pattern);
    return found == std::string_view::npos ? std::nullopt : std::optional(Culture::Match{found, pattern.size()});
}

} // namespace

struct Culture::Library {
    icu::Locale locale;
    // Comparisons on a finished collator may run on several threads.
    std::unique_ptr<icu::RuleBasedCollator> exact;
    std::unique_ptr<icu::RuleBasedCollator> ignoringCase;
    std::unique_ptr<icu::RuleBasedCollator> ignoringMarks;

    explicit Library(const icu::Locale& locale)
        : locale(locale), exact(MakeCollator(icu::Collator::TERTIARY)), ignoringCase(MakeCollator(icu::Collator::SECONDARY)),
          ignoringMarks(MakeCollator(icu::Collator::PRIMARY)) {}

    std::unique_ptr<icu::RuleBasedCollator> MakeCollator(icu::Collator::ECollationStrength strength) const {
        UErrorCode status = U_ZERO_ERROR;
        std::unique_ptr<icu::Collator> collator(icu::Collator::createInstance(locale, status));
        Check(status);
        auto* rules = dynamic_cast<icu::RuleBasedCollator*>(collator.get());
        if (!rules)
            throw InvalidOperationException("The Unicode library has no collation rules.");
        collator.release();
        rules->setStrength(strength);
        return std::unique_ptr<icu::RuleBasedCollator>(rules);
    }

    static std::optional<Match> Find(const icu::RuleBasedCollator& collator, std::string_view text, std::string_view pattern) {
        if (pattern.empty())
            return Match{0, 0};
        if (text.empty())
            return std::nullopt;
        UErrorCode status = U_ZERO_ERROR;
        const icu::UnicodeString wideText = FromUtf8(text);
        const icu::UnicodeString widePattern = FromUtf8(pattern);
        if (collator.compare(widePattern, icu::UnicodeString(), status) == UCOL_EQUAL) // all of it is left out when sorting
            return FindExactly(text, pattern);
        std::unique_ptr<icu::RuleBasedCollator> own(collator.clone());
        icu::StringSearch search(widePattern, wideText, own.get(), nullptr, status);
        Check(status);
        const int found = search.first(status);
        Check(status);
        if (found == USEARCH_DONE)
            return std::nullopt;
        const std::size_t start = ByteIndexOf(text, found);
        return Match{start, ByteIndexOf(text, found + search.getMatchedLength()) - start};
    }
};

Culture::Culture(std::string cultureName) : name(std::move(cultureName)) {
    // The keywords keep the digits and the calendar; the language's own would be used otherwise.
    const std::string id = ReplaceAll(name, "-", "_") + "@calendar=gregorian;numbers=latn";
    library = std::make_shared<Library>(name.empty() ? icu::Locale::getRoot() : icu::Locale::createFromName(id.c_str()));
    ReadNames();
    if (!name.empty())
        ReadSeparators();
}

void Culture::ReadSeparators() {
    UErrorCode status = U_ZERO_ERROR;
    const icu::DecimalFormatSymbols symbols(library->locale, status);
    Check(status);
    decimalSeparator = WithPlainBlanks(symbols.getSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol));
    groupSeparator = WithPlainBlanks(symbols.getSymbol(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol));
}

void Culture::ReadNames() {
    const icu::Locale locale = name.empty() ? icu::Locale::getUS() : library->locale;
    UErrorCode status = U_ZERO_ERROR;
    const icu::DateFormatSymbols symbols(locale, status);
    Check(status);
    for (const bool abbreviated : {false, true}) {
        const auto width = abbreviated ? icu::DateFormatSymbols::ABBREVIATED : icu::DateFormatSymbols::WIDE;
        int count = 0;
        const icu::UnicodeString* months = symbols.getMonths(count, icu::DateFormatSymbols::FORMAT, width);
        for (int i = 0; i < 12 && i < count; ++i)
            names.months[abbreviated][i] = FromUnicode(months[i]);
        const icu::UnicodeString* days = symbols.getWeekdays(count, icu::DateFormatSymbols::FORMAT, width);
        for (int i = 0; i < 7 && i + 1 < count; ++i) // the library's first one is empty
            names.days[abbreviated][i] = FromUnicode(days[i + 1]);
    }
    int count = 0;
    const icu::UnicodeString* halves = symbols.getAmPmStrings(count);
    for (int i = 0; i < 2 && i < count; ++i)
        names.amPm[i] = FromUnicode(halves[i]);

    const auto patternOf = [](icu::DateFormat* made) {
        const std::unique_ptr<icu::DateFormat> format(made);
        icu::UnicodeString pattern;
        if (const auto* simple = dynamic_cast<const icu::SimpleDateFormat*>(format.get()))
            simple->toPattern(pattern);
        return ToOurPattern(pattern);
    };
    if (name.empty()) {
        names.longDate = "dddd, dd MMMM yyyy";
        names.shortDate = "MM/dd/yyyy";
        names.shortTime = "HH:mm";
        names.longTime = "HH:mm:ss";
    } else {
        names.longDate = patternOf(icu::DateFormat::createDateInstance(icu::DateFormat::kFull, locale));
        names.shortDate = patternOf(icu::DateFormat::createDateInstance(icu::DateFormat::kShort, locale));
        names.shortTime = patternOf(icu::DateFormat::createTimeInstance(icu::DateFormat::kShort, locale));
        names.longTime = patternOf(icu::DateFormat::createTimeInstance(icu::DateFormat::kMedium, locale));
    }
}

const Culture& Culture::Invariant() {
    static const Culture& culture = *new Culture("");
    return culture;
}

static std::atomic<const Culture*> currentCulture = nullptr;

const Culture& Culture::Current() {
    if (const Culture* culture = currentCulture.load(std::memory_order_acquire)) [[likely]]
        return *culture;
    static const Culture& standard = Get("en-US");
    return standard;
}

void Culture::SetCurrent(std::string_view name) {
    currentCulture.store(&Get(name), std::memory_order_release);
}

const Culture& Culture::Get(std::string_view name) {
    if (name.empty())
        return Invariant();
    static std::mutex& mutex = *new std::mutex;
    static auto& cultures = *new std::map<std::string, const Culture*>;
    std::string key = ReplaceAll(name, "_", "-");
    const std::lock_guard lock(mutex);
    const Culture*& culture = cultures[key];
    if (!culture)
        culture = new Culture(key);
    return *culture;
}

std::string Culture::ToUpper(std::string_view text) const {
    return FromUnicode(FromUtf8(text).toUpper(library->locale));
}

std::string Culture::ToLower(std::string_view text) const {
    return FromUnicode(FromUtf8(text).toLower(library->locale));
}

std::string Culture::ToTitleCase(std::string_view text) const {
    return FromUnicode(FromUtf8(text).toTitle(nullptr, library->locale));
}

int Culture::Compare(std::string_view left, std::string_view right, bool ignoreCase) const {
    UErrorCode status = U_ZERO_ERROR;
    const auto& collator = ignoreCase ? library->ignoringCase : library->exact;
    const UCollationResult result = collator->compareUTF8(icu::StringPiece(left.data(), int(left.size())),
                                                          icu::StringPiece(right.data(), int(right.size())), status);
    Check(status);
    return result;
}

bool Culture::StartsWith(std::string_view text, std::string_view prefix) const {
    if (text.starts_with(prefix))
        return true;
    const auto match = Find(text, prefix);
    return match && match->start == 0;
}

std::optional<Culture::Match> Culture::Find(std::string_view text, std::string_view pattern, bool ignoreCase) const {
    if (ignoreCase)
        return Library::Find(*library->ignoringCase, text, pattern);
    // Between plain letters no culture finds anything else that a player would expect.
    if (IsAscii(text) && IsAscii(pattern))
        return FindExactly(text, pattern);
    return Library::Find(*library->exact, text, pattern);
}

std::optional<Culture::Match> Culture::FindIgnoringCaseAndDiacritics(std::string_view text, std::string_view pattern) const {
    return Library::Find(*library->ignoringMarks, text, pattern);
}
