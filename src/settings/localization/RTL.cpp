/*
 * Turns text in written order into the order in which labels draw it. Both public methods split it
 * into lines, and ConvertLine changes the digits of a line, cuts it at spaces, shapes the words
 * and lays them out from the last to the first. Shape has to run before Arrange, because Arabic
 * letters join with their neighbours in written order, which Arrange reverses. No state is kept
 * between calls.
 */
#include "settings/localization/RTL.h"

#include "core/text/StringExtensions.h"
#include "engine/extensions/TextStyleExtensions.h"
#include "settings/localization/ArabicLetters.h"

namespace RTLService {

namespace {

using Kavrin::Util::BaseLib::StringExtensions::IsRightToLeftCharacter;
using Words = std::vector<std::u32string>;

constexpr std::u32string_view PunctuationMarks =
    U"«»],<>/`~!@#$%^&*()_+.÷×=:-\\|[}{?;'\"،\uFD3E\uFD3F\u06DD\u06DE؟؛\u0640\u066C\u066B\u060D\u066A\u061E\u066D\u06E9"
    U"\u060E\u060F\uFDFB\uFDFA\u200E";
constexpr std::u32string_view MathOperators = U"+-*/^%=\\÷×";
constexpr std::u32string_view LtrNumbers = U"0123456789";
constexpr std::u32string_view RtlNumbers = U"٠١٢٣٤٥٦٧٨٩۴۵۶";
constexpr std::u32string_view FarsiNumbers = U"٠١٢٣۴۵۶٧٨٩";
// Mirrored needs each pair side by side, starting at an even index: ( at 0 gives ) at 1, and ] at
// 5 gives [ at 4.
constexpr std::u32string_view Brackets = U"()<>[]{}«»";

bool IsOneOf(std::u32string_view characters, char32_t character) {
    return characters.find(character) != characters.npos;
}

bool IsPunctuationMark(char32_t character) {
    return IsOneOf(PunctuationMarks, character);
}

bool IsNumber(char32_t character) {
    return IsOneOf(LtrNumbers, character) || IsOneOf(RtlNumbers, character);
}

// Arabic has digits and marks of its own, such as ٣ and ؟. They are ruled out whatever
// IsRightToLeftCharacter says, so that numbers keep their order.
bool IsRtlLetter(char32_t character) {
    return IsRightToLeftCharacter(character) && !IsNumber(character) && !IsPunctuationMark(character);
}

// Letters of other scripts, and numbers of all.
bool ReadsLeftToRight(char32_t character) {
    return !IsPunctuationMark(character) && !IsRtlLetter(character);
}

char32_t Mirrored(char32_t character) {
    const std::size_t index = Brackets.find(character);
    return index == Brackets.npos ? character : Brackets[index ^ 1];
}

// Context changes nothing, and Arabic or Farsi digits change for English alone. There ۵ is found
// at 11, and 11 - 6 gives 5.
char32_t WithNumberFormat(char32_t character, RTL::NumberFormat format) {
    const std::size_t ltrDigit = LtrNumbers.find(character);
    if (ltrDigit != LtrNumbers.npos) {
        if (format == RTL::NumberFormat::Arabic)
            return RtlNumbers[ltrDigit];
        return format == RTL::NumberFormat::Farsi ? FarsiNumbers[ltrDigit] : character;
    }
    const std::size_t rtlDigit = RtlNumbers.find(character);
    if (rtlDigit != RtlNumbers.npos && format == RTL::NumberFormat::English)
        return LtrNumbers[rtlDigit < LtrNumbers.size() ? rtlDigit : rtlDigit - 6]; // the last three are 4, 5 and 6 again
    return character;
}

// "50+20", "a/b".
bool IsMathFormula(std::u32string_view word) {
    // The first and last characters don't count: -50 has only 5 between them, but 50+20 has 0+2.
    return word.size() > 2 && word.substr(1, word.size() - 2).find_first_of(MathOperators) != word.npos;
}

// Whether a bracket beside a part of a word is the other half of one inside it, as in "Ana(2" and ")".
bool BelongsTo(std::u32string_view part, char32_t bracket) {
    // For Ana(2 and ) the part holds one ( and no ), so 1 > 0 takes the bracket in. The counts are
    // then equal, and a second ) stays out.
    return Mirrored(bracket) != bracket &&
           std::ranges::count(part, Mirrored(bracket)) > std::ranges::count(part, bracket);
}

// The word as it is drawn, from left to right. Parts of it that read in that direction stay as they are, with the
// punctuation inside them; the other characters change their order.
std::u32string InDrawingOrder(std::u32string_view word) {
    std::u32string result;
    // Each round takes the last left-to-right part, and what follows it, off the end of the word.
    // Without such a part start and end are 0, and all that is left is reversed.
    while (!word.empty()) {
        std::size_t end = word.size();
        while (end > 0 && !ReadsLeftToRight(word[end - 1]))
            --end;
        std::size_t start = end;
        // Passes over punctuation but moves start only to characters that read left to right, so
        // 3.5 stays whole and a mark before it waits for the next round.
        for (std::size_t i = end; i-- > 0 && !IsRtlLetter(word[i]);)
            if (ReadsLeftToRight(word[i]))
                start = i;
        while (end < word.size() && BelongsTo(word.substr(start, end - start), word[end]))
            ++end;
        while (start > 0 && BelongsTo(word.substr(start, end - start), word[start - 1]))
            --start;

        // Brackets are swapped because they change sides: a right-to-left letter followed by (5)
        // is drawn as (5) followed by the letter.
        for (std::size_t i = word.size(); i > end; --i)
            result += Mirrored(word[i - 1]);
        result += word.substr(start, end - start);
        word = word.substr(0, start);
    }
    return result;
}

// Whether the text goes on with a word from right to left, past words that end with punctuation.
bool IsFollowedByRtl(const Words& words, std::size_t index) {
    while (++index < words.size())
        if (!words[index].empty() && !IsPunctuationMark(words[index].back()))
            return IsRightToLeftCharacter(words[index].back());
    return false;
}

std::u32string Arrange(const Words& words, std::size_t index, bool isLTRContext) {
    const std::u32string_view word = words[index];
    const bool hasLetters = std::ranges::any_of(word, [](char32_t c) { return !IsPunctuationMark(c) && !IsNumber(c); });
    // Numbers and marks alone, such as 12:30, keep their order. An empty word also ends here, so
    // size() - 1 and back() below have a character to work on.
    if (!hasLetters || (std::ranges::none_of(word, IsRtlLetter) && IsMathFormula(word)))
        return std::u32string(word);

    // The mark at the end of a sentence stands where the sentence ends.
    const std::u32string_view rest = word.substr(0, word.size() - 1);
    // Brackets are left to InDrawingOrder, which mirrors them. Hello! stays as it is in a
    // left-to-right context or when no right-to-left word follows; otherwise it becomes !Hello.
    if (IsPunctuationMark(word.back()) && Mirrored(word.back()) == word.back()) {
        const bool isFollowedByRtl = IsFollowedByRtl(words, index);
        const auto isLtrLetter = [](char32_t c) { return ReadsLeftToRight(c) && !IsNumber(c); };
        if (std::ranges::all_of(rest, isLtrLetter) && (isLTRContext || !isFollowedByRtl))
            return std::u32string(word);
        if (std::ranges::all_of(rest, IsRtlLetter) && isLTRContext && !isFollowedByRtl)
            return InDrawingOrder(rest) + word.back();
    }
    return InDrawingOrder(word);
}

std::u32string Shape(const std::u32string& word) {
    // One character with all four letters; fonts draw it as the word is written.
    if (word == U"الله" || word == U"ألله" || word == U"اللة" || word == U"أللة")
        return U"\uFDF2";
    return JoinArabicLetters(word);
}

std::u32string ToCharacters(std::string_view text) {
    std::u32string result;
    const std::u16string units = ToUtf16(text);
    for (std::size_t i = 0; i < units.size(); ++i) {
        const bool isPair = (units[i] & 0xFC00) == 0xD800;
        // Each half of a surrogate pair holds 10 bits: D83D and DE00 give 0x10000 + 0xF400 + 0x200
        // = 0x1F600.
        result += isPair ? 0x10000 + ((units[i] & 0x3FF) << 10) + (units[i + 1] & 0x3FF) : char32_t(units[i]);
        i += isPair;
    }
    return result;
}

// Gives at least one line, even for an empty text; the callers rely on that when they remove the
// last line break. The views point into the text.
std::vector<std::string_view> SplitIntoLines(std::string_view text) {
    std::vector<std::string_view> lines;
    for (;;) {
        const std::size_t end = text.find('\n');
        std::string_view line = text.substr(0, end);
        if (end != text.npos && line.ends_with('\r'))
            line.remove_suffix(1);
        lines.push_back(line);
        if (end == text.npos)
            return lines;
        text.remove_prefix(end + 1);
    }
}

// Two spaces in a row hold an empty word.
Words SplitIntoWords(std::u32string_view line) {
    Words words(1);
    for (const char32_t character : line)
        if (character == ' ')
            words.emplace_back();
        else
            words.back() += character;
    return words;
}

// Goes through the words from left to right, as they will stand. Neighbours of one direction make a run, in which they
// follow each other in that direction.
std::string ConvertLine(std::string_view line, RTL::NumberFormat numberFormat, bool isLTRContext) {
    std::u32string characters = ToCharacters(line);
    for (char32_t& character : characters)
        character = WithNumberFormat(character, numberFormat);
    Words words = SplitIntoWords(characters);
    std::ranges::transform(words, words.begin(), Shape);

    std::u32string result, run, spaceAtRun, space;
    bool isRtlRun = false;
    // Runs come from the end of the text, so an earlier one goes to the left of the result in a
    // left-to-right context, else to the right.
    const auto endRun = [&] { result = isLTRContext ? run + spaceAtRun + result : result + spaceAtRun + run; };
    // Empty words add their space too, so a double space between words stays double.
    for (std::size_t i = words.size(); i-- > 0; space += ' ') {
        if (words[i].empty())
            continue;
        const bool isRtl = std::ranges::any_of(words[i], IsRightToLeftCharacter);
        const std::u32string word = Arrange(words, i, isLTRContext);
        if (!run.empty() && isRtl == isRtlRun) {
            // For the right-to-left words A B and then end, the run grows from B to B A. The line
            // becomes end B A, or B A end in a left-to-right context.
            run = isRtl ? run + space + word : word + space + run;
        } else {
            endRun();
            run = word;
            spaceAtRun = space;
            isRtlRun = isRtl;
        }
        space.clear();
    }
    endRun();
    std::string text;
    for (const char32_t character : result)
        text += ToUtf8(character);
    return text;
}

} // namespace

std::string RTL::Convert(std::string_view text, NumberFormat numberFormat, bool isLTRContext) {
    std::string result;
    for (const std::string_view line : SplitIntoLines(text))
        result += ConvertLine(line, numberFormat, isLTRContext) + '\n';
    result.pop_back();
    return result;
}

std::string RTL::ConvertWordWrap(std::string_view text, int lineWidth, const TextStyle& style) {
    const auto convert = [](const std::string& line) { return ConvertLine(line, NumberFormat::Context, false); };
    std::string result;
    for (std::string_view rest : SplitIntoLines(text)) {
        std::string line;
        for (bool isFirst = true; isFirst || !rest.empty(); isFirst = false) {
            // After the first word, rest begins with a space. Searching from 1 skips it, so each
            // later word carries the space before it.
            const std::size_t end = std::min(rest.find(' ', 1), rest.size());
            const std::string longer = line + std::string(rest.substr(0, end));
            // The converted text is measured, as that is what gets drawn, while line stays in
            // written order for the next round. A word that is too wide by itself stays whole,
            // since an empty line takes it.
            if (!line.empty() &&
                Kavrin::Util::EngineLib::TextStyleExtensions::WidthOf(style, convert(longer)) > lineWidth) {
                result += convert(line) + '\n';
                line = rest.substr(1, end - 1);
            } else {
                line = longer;
            }
            rest.remove_prefix(end);
        }
        result += convert(line) + '\n';
    }
    result.pop_back();
    return result;
}

} // namespace RTLService
