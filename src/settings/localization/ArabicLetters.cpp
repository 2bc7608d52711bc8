#include "settings/localization/ArabicLetters.h"

#include <algorithm>
#include <array>
#include <optional>

namespace RTLService {

namespace {

constexpr char32_t Lam = 0x0644;

// Where a letter stands between its neighbours.
enum Position { Isolated, Final, Initial, Medial };

struct Letter {
    char32_t letter;
    char32_t isolatedForm; // the others follow it, in the order of the positions
    int formCount;         // 1: joins nothing, 2: only the letter before it
};
constexpr Letter Letters[] = {
    {0x0621, 0xFE80, 1}, {0x0622, 0xFE81, 2}, {0x0623, 0xFE83, 2}, {0x0624, 0xFE85, 2}, {0x0625, 0xFE87, 2},
    {0x0626, 0xFE89, 4}, {0x0627, 0xFE8D, 2}, {0x0628, 0xFE8F, 4}, {0x062A, 0xFE95, 4}, {0x062B, 0xFE99, 4},
    {0x062C, 0xFE9D, 4}, {0x062D, 0xFEA1, 4}, {0x062E, 0xFEA5, 4}, {0x062F, 0xFEA9, 2}, {0x0630, 0xFEAB, 2},
    {0x0631, 0xFEAD, 2}, {0x0632, 0xFEAF, 2}, {0x0633, 0xFEB1, 4}, {0x0634, 0xFEB5, 4}, {0x0635, 0xFEB9, 4},
    {0x0636, 0xFEBD, 4}, {0x0637, 0xFEC1, 4}, {0x0638, 0xFEC5, 4}, {0x0639, 0xFEC9, 4}, {0x063A, 0xFECD, 4},
    {0x0641, 0xFED1, 4}, {0x0642, 0xFED5, 4}, {0x0643, 0xFED9, 4}, {0x0644, 0xFEDD, 4}, {0x0645, 0xFEE1, 4},
    {0x0646, 0xFEE5, 4}, {0x0647, 0xFEE9, 4}, {0x0648, 0xFEED, 2}, {0x064A, 0xFEF1, 4}, {0x067C, 0xFE95, 4},
    {0x067E, 0xFB56, 4}, {0x0686, 0xFB7A, 4}, {0x0689, 0xFEA9, 2}, {0x0693, 0xFEAD, 2}, {0x0698, 0xFB8A, 2},
    {0x06A9, 0xFED9, 4}, {0x06AB, 0xFED9, 4}, {0x06AF, 0xFB92, 4}, {0x06BC, 0xFEE5, 4}, {0x06C1, 0xFBA6, 4},
    {0xFB50, 0xFB50, 2}, {0xFB52, 0xFB52, 4}, {0xFB5A, 0xFB5A, 4}, {0xFB5E, 0xFB5E, 4}, {0xFB62, 0xFB62, 4},
    {0xFB66, 0xFB66, 4}, {0xFB6A, 0xFB6A, 4}, {0xFB6E, 0xFB6E, 4}, {0xFB72, 0xFB72, 4}, {0xFB76, 0xFB76, 4},
    {0xFB7E, 0xFB7E, 4}, {0xFB82, 0xFB82, 2}, {0xFB84, 0xFB84, 2}, {0xFB86, 0xFB86, 2}, {0xFB88, 0xFB88, 2},
    {0xFB8C, 0xFB8C, 2}, {0xFB8E, 0xFB8E, 4}, {0xFB96, 0xFB96, 4}, {0xFB9A, 0xFB9A, 4}, {0xFB9E, 0xFB9E, 2},
    {0xFBA0, 0xFBA0, 4}, {0xFBA4, 0xFBA4, 2}, {0xFBA6, 0xFBA6, 4}, {0xFBAA, 0xFBAA, 4}, {0xFBAE, 0xFBAE, 2},
    {0xFBB0, 0xFBB0, 2}, {0xFBD3, 0xFBD3, 4}, {0xFBD7, 0xFBD7, 2}, {0xFBD9, 0xFBD9, 2}, {0xFBDB, 0xFBDB, 2},
    {0xFBDE, 0xFBDE, 2}, {0xFBE0, 0xFBE0, 2}, {0xFBE2, 0xFBE2, 2}, {0xFBE4, 0xFBE4, 4}, {0xFBEA, 0xFBEA, 2},
    {0xFBEC, 0xFBEC, 2}, {0xFBEE, 0xFBEE, 2}, {0xFBF0, 0xFBF0, 2}, {0xFBF2, 0xFBF2, 2}, {0xFBF4, 0xFBF4, 2},
    {0xFBFC, 0xFBFC, 4},
};

// Those whose forms don't stand together.
struct ScatteredLetter {
    char32_t letter;
    char32_t forms[4];
};
constexpr ScatteredLetter ScatteredLetters[] = {
    {0x0640, {0x0640, 0x0640, 0x0640, 0x0640}}, // the stroke that makes words longer
    {0x0629, {0xFE93, 0xFE94, 0xFEEB, 0xFEEC}}, // inside a word teh marbuta looks like heh
    {0x0649, {0xFEEF, 0xFEF0, 0xFEF3, 0xFEF4}}, {0x06CC, {0xFEEF, 0xFEF0, 0xFEF3, 0xFEF4}},
    {0xFBE8, {0xFEEF, 0xFEF0, 0xFBE8, 0xFBE9}}, {0xFC5D, {0xFC5D, 0xFC90}}, {0xFD3D, {0xFD3D, 0xFD3C}},
    {0xFBF6, {0xFBF6, 0xFBF7, 0xFBF8, 0xFBF8}}, {0xFBF9, {0xFBF9, 0xFBFA, 0xFBFB, 0xFBFB}},
};

// Alone and after a letter that joins.
struct LamAlef {
    char32_t alef;
    char32_t ligatures[2];
};
constexpr LamAlef LamAlefs[] = {
    {0x0622, {0xFEF5, 0xFEF6}}, {0x0623, {0xFEF7, 0xFEF8}}, {0x0625, {0xFEF9, 0xFEFA}}, {0x0627, {0xFEFB, 0xFEFC}}};

constexpr struct {
    char32_t first, last;
} Marks[] = {{0x0591, 0x05C7}, {0x0610, 0x0615}, {0x0617, 0x061A}, {0x064B, 0x065F}, {0x0670, 0x0670}, {0x0674, 0x0674},
             {0x06D6, 0x06DC}, {0x06DF, 0x06E8}, {0x06EA, 0x06ED}, {0xFE70, 0xFE74}, {0xFE76, 0xFE7F}};

// The four forms, or those that the letter has.
std::array<char32_t, 4> FormsOf(char32_t letter) {
    for (const ScatteredLetter& scattered : ScatteredLetters)
        if (scattered.letter == letter)
            return std::to_array(scattered.forms);
    const auto found = std::ranges::lower_bound(Letters, letter, {}, &Letter::letter);
    std::array<char32_t, 4> forms{};
    if (found != std::end(Letters) && found->letter == letter)
        for (int i = 0; i < found->formCount; ++i)
            forms[i] = found->isolatedForm + i;
    return forms;
}

bool IsMark(char32_t character) {
    return std::ranges::any_of(Marks, [&](const auto& range) { return character >= range.first && character <= range.last; });
}

bool JoinsLetterBefore(char32_t letter) {
    return FormsOf(letter)[Final] != 0;
}

} // namespace

std::u32string JoinArabicLetters(std::u32string_view text) {
    std::u32string result;
    bool isJoined = false; // with the letter before, past marks
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (IsMark(text[i])) {
            result += text[i];
            continue;
        }
        std::size_t next = i + 1;
        while (next < text.size() && IsMark(text[next]))
            ++next;
        const char32_t nextLetter = next < text.size() ? text[next] : 0;

        const auto lamAlef = std::ranges::find(LamAlefs, nextLetter, &LamAlef::alef);
        if (text[i] == Lam && lamAlef != std::end(LamAlefs)) {
            result += lamAlef->ligatures[isJoined];
            result += text.substr(i + 1, next - i - 1);
            isJoined = false;
            i = next;
            continue;
        }

        const std::array<char32_t, 4> forms = FormsOf(text[i]);
        const bool joinsNext = forms[Initial] && JoinsLetterBefore(nextLetter);
        const Position position = isJoined ? (joinsNext ? Medial : Final) : (joinsNext ? Initial : Isolated);
        result += forms[Isolated] ? forms[position] : text[i];
        isJoined = joinsNext;
    }
    return result;
}

} // namespace RTLService
