/*
 * Fills placeholders such as "{0,8:N2}" in a text with values written in their own formats.
 * FormatValues reads the placeholders and hands each value its format; FormatArgument::ToString
 * then chooses the way of writing by the kind of value. Numbers become a Decimal first, so that
 * rounding and layout work on decimal digits and not on binary fractions. WriteNumber then takes
 * either a standard format of one letter or a Picture, with the separators coming from the
 * culture.
 */
#include "platform/base/Format.h"

#include "platform/base/Exception.h"
#include "platform/base/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace {

// Bounds both the index and the width in a placeholder, which keeps the reading of digits from
// overflowing and the padding from growing without limit.
constexpr int MostWidth = 1'000'000;
constexpr int MostDigits = 99;

[[noreturn]] void ThrowWrongFormat() {
    throw FormatException("Input string was not in a correct format.");
}

// 0.DIGITS x 10^point, the way a person would write the number down.
struct Decimal {
    bool isNegative = false;
    std::string digits; // none for 0, and no zeros at either end
    // Counted from the front of the digits: 123.45 is "12345" with 3, and 0.05 is "5" with -1. It
    // must be 0 for a zero, since the writers take it as the number of whole places.
    int point = 0;

    char DigitAt(int weight) const { // 0 for ones, 1 for tens, -1 for tenths
        // In 123.45 the ones are at index 3 - 1 - 0 = 2, the digit 3. Places before or behind the
        // stored digits read as 0.
        const int index = point - 1 - weight;
        return index < 0 || index >= int(digits.size()) ? '0' : digits[std::size_t(index)];
    }

    // Leading zeros move the point, trailing ones don't: "00120" with point 5 becomes "12" with
    // point 3. If all are zeros, the search finds nothing, npos + 1 wraps to 0 and the digits end
    // up empty.
    void DropZeros() {
        const std::size_t first = std::min(digits.find_first_not_of('0'), digits.size());
        digits.erase(0, first);
        point -= int(first);
        digits.resize(digits.find_last_not_of('0') + 1);
        if (digits.empty())
            point = 0;
    }

    // Halves go away from zero.
    void Round(int decimals) {
        // How many stored digits survive. The decimals may be negative, which rounds before the
        // point: 1234.5 to -2 keeps 4 - 2 = 2 digits and becomes 1200.
        const int kept = point + decimals;
        if (kept >= int(digits.size()))
            return;
        // The first digit lies below the one that decides the rounding, as with 0.04 to no
        // decimals, so nothing is left.
        if (kept < 0) {
            digits.clear();
        } else {
            const bool up = digits[std::size_t(kept)] >= '5';
            digits.resize(std::size_t(kept));
            if (up) {
                // The extra zero in front takes the carry and stops the loop below. 9.96 to one
                // decimal: "99" becomes "099" with point 2, then "100", which is 10. Without a
                // carry DropZeros takes the zero away again.
                digits.insert(0, 1, '0');
                ++point;
                std::size_t i = digits.size() - 1;
                for (; digits[i] == '9'; --i)
                    digits[i] = '0';
                ++digits[i];
            }
        }
        DropZeros();
    }
};

// Takes the size apart from the sign, so that the lowest 64-bit number fits as well. 1200 becomes
// "12" with point 4.
Decimal DecimalOf(bool isNegative, std::uint64_t size) {
    Decimal decimal{isNegative, std::to_string(size), 0};
    decimal.point = int(decimal.digits.size());
    decimal.DropZeros();
    return decimal;
}

// Floats keep all digits that tell them from their neighbours, doubles the 15 that are always right.
template <class T>
Decimal DecimalOf(T number) {
    // Room enough: 15 digits with point and exponent take about 21 characters. The number must be
    // finite, as the text of an infinity or NaN has no exponent to read; WriteFloat sorts those
    // out beforehand.
    char text[64];
    const auto [end, error] = std::is_same_v<T, float>
                                  ? std::to_chars(text, text + sizeof text, std::abs(number), std::chars_format::scientific)
                                  : std::to_chars(text, text + sizeof text, std::abs(number), std::chars_format::scientific, 14);
    const std::string_view written(text, std::size_t(end - text));
    const std::size_t exponentAt = written.find('e');
    Decimal decimal{std::signbit(number), std::string(written.substr(0, exponentAt)), 0};
    std::erase(decimal.digits, '.');
    const bool small = written[exponentAt + 1] == '-';
    // Starts behind the sign of the exponent, because from_chars accepts no plus.
    std::from_chars(written.data() + exponentAt + 2, written.data() + written.size(), decimal.point);
    // Scientific form has one digit before the point, Decimal has none, hence the 1 more: 150 is
    // written as 1.5e+02 and becomes "15" with point 3.
    decimal.point = (small ? -decimal.point : decimal.point) + 1;
    decimal.DropZeros();
    return decimal;
}

// A zero gets no minus, whether it was a negative zero from the start or came from rounding, as
// -0.001 does with two decimals.
std::string WithSign(const Decimal& number, std::string text) {
    return number.isNegative && !number.digits.empty() ? "-" + text : text;
}

std::string Fixed(Decimal number, int decimals, bool grouped, const Culture& culture) {
    // Has to come before the layout, since rounding can add a whole place: 999.5 without decimals
    // has four.
    number.Round(decimals);
    std::string text;
    // Starts at the ones at the latest, so that 0.5 gets its leading 0. Group separators follow
    // the weights 6, 3 and so on, never the ones.
    for (int weight = std::max(number.point, 1) - 1; weight >= 0; --weight) {
        text += number.DigitAt(weight);
        if (grouped && weight > 0 && weight % 3 == 0)
            text += culture.GroupSeparator();
    }
    if (decimals > 0)
        text += culture.DecimalSeparator();
    for (int weight = -1; weight >= -decimals; --weight)
        text += number.DigitAt(weight);
    return WithSign(number, std::move(text));
}

// Plain digits; for very large and small numbers "1.5E+20". At most so many digits, or all when 0.
std::string General(Decimal number, int precision, int longest, const Culture& culture) {
    if (precision > 0) {
        // Turns a count of significant digits into one of decimals, negative if the number has
        // more whole places than that.
        number.Round(precision - number.point);
        longest = precision;
    }
    const int exponent = number.point - 1;
    // Numbers from 0.0001 up to the longest stay plain, and so do longer ones whose digits reach
    // the ones: the float 16777216 has 8 digits and is written out although its longest is 7.
    // 0.00001 becomes "1E-05".
    if (number.digits.empty() || (exponent >= -4 && exponent < std::max(longest, int(number.digits.size()))))
        return Fixed(number, std::max(0, int(number.digits.size()) - number.point), false, culture);
    std::string text = number.digits.substr(0, 1);
    if (number.digits.size() > 1)
        text += culture.DecimalSeparator() + number.digits.substr(1);
    text += exponent < 0 ? "E-" : "E+";
    // The exponent has at least two digits.
    if (std::abs(exponent) < 10)
        text += '0';
    return WithSign(number, text + std::to_string(std::abs(exponent)));
}

// A picture of a number: "#,##0.00", "000", "0.0%", with parts for negative numbers and zero behind semicolons.
class Picture {
public:
    // Goes through the picture once to count its places; Write goes through it again with the same
    // ForEach, so both agree on which letters have a meaning.
    explicit Picture(std::string_view text) : text(text) {
        ForEach([&](char letter) {
            if (letter == '.') {
                hasPoint = true;
            } else if (letter == '0' || letter == '#') {
                if (hasPoint) {
                    ++decimals;
                    if (letter == '0')
                        leastDecimals = decimals;
                } else {
                    // Commas group only when another place follows them, as in "#,##0". Those
                    // still waiting at the point or the end divide instead.
                    grouped = grouped || commas > 0;
                    commas = 0;
                    ++places;
                    // From the first 0 on, each place must be filled, also a "#" behind it:
                    // "#,##0" needs 1 digit, "0##" needs 3.
                    if (letter == '0' || leastPlaces > 0)
                        ++leastPlaces;
                }
            } else if (letter == ',') {
                commas += places > 0 && !hasPoint;
            } else if (letter == '%') {
                shift += 2;
            }
        }, [](std::string_view) {});
        // "0,," has two such commas and shifts by -6, so that 12345678 is written as "12".
        shift -= 3 * commas; // commas behind the last place divide by a thousand each
    }

    // Shifts before rounding, as the decimals of the picture are those of the shifted number:
    // 0.256 in "0%" is 25.6 and then 26. A zero isn't shifted, because its point must stay 0.
    Decimal Prepared(Decimal number) const {
        if (!number.digits.empty())
            number.point += shift;
        number.Round(decimals);
        return number;
    }

    // Needs a number that went through Prepared. The sign isn't written here; WritePicture adds
    // it.
    std::string Write(const Decimal& number, const Culture& culture) const {
        std::string result;
        int weight = places; // of the place written last
        int decimal = 0;
        // The decimals the number really has, but no fewer than the picture demands. 3 in "0.##"
        // has none, so its decimal point is left out too.
        const int shownDecimals = std::max(leastDecimals, int(number.digits.size()) - number.point);
        const auto writeDigit = [&](int at) {
            result += number.DigitAt(at);
            if (grouped && at > 0 && at % 3 == 0)
                result += culture.GroupSeparator();
        };
        ForEach([&](char letter) {
            if (letter == '%') {
                result += '%';
            } else if (letter == '.') {
                if (decimals > 0 && shownDecimals > 0)
                    result += culture.DecimalSeparator();
                // From here on this is the position of the next decimal, 1 for tenths; 0 means
                // that whole places are being written.
                decimal = 1;
            } else if (letter == ',') {
                return;
            } else if (decimal > 0) {
                if (decimal <= shownDecimals)
                    result += number.DigitAt(-decimal);
                ++decimal;
            } else {
                // 12345 in "0" writes 1234 here, and the 5 goes to the place itself.
                if (weight == places) // the first place takes the digits that have none of their own
                    for (int at = number.point - 1; at >= places; --at)
                        writeDigit(at);
                --weight;
                // Places above the number stay empty unless a 0 demands them: 5 is "5" in "#,##0"
                // but "005" in "000". A zero in "#" therefore writes nothing.
                if (weight < std::max(number.point, leastPlaces))
                    writeDigit(weight);
            }
        }, [&](std::string_view literal) { result += literal; });
        return result;
    }

private:
    // Tells the letters with a meaning from the stretches that stand for themselves.
    template <class OnLetter, class OnLiteral>
    void ForEach(OnLetter onLetter, OnLiteral onLiteral) const {
        // Further points are dropped, so one picture has at most one.
        bool pointSeen = false;
        for (std::size_t i = 0; i < text.size(); ++i) {
            const char letter = text[i];
            if (letter == '\'' || letter == '"') {
                // A quote that is never closed reaches to the end of the picture.
                const std::size_t end = std::min(text.find(letter, i + 1), text.size());
                onLiteral(text.substr(i + 1, end - i - 1));
                i = end;
            } else if (letter == '\\') {
                // The letter behind a backslash stands for itself; a backslash at the very end
                // adds nothing.
                onLiteral(text.substr(std::min(++i, text.size()), 1));
            } else if (letter == '.') {
                if (!pointSeen)
                    onLetter('.');
                pointSeen = true;
            } else if (letter == '0' || letter == '#' || letter == ',' || letter == '%') {
                onLetter(letter);
            } else {
                onLiteral(text.substr(i, 1));
            }
        }
    }

    // Only a view, so the format must outlive the picture.
    std::string_view text;
    int places = 0;
    int leastPlaces = 0;
    int decimals = 0;
    int leastDecimals = 0;
    // Commas since the last whole place, not yet known to group or to divide.
    int commas = 0;
    // Powers of ten by which the number is multiplied before it is written.
    int shift = 0;
    bool hasPoint = false;
    bool grouped = false;
};

// Semicolons in quotes or behind a backslash don't split. There is at least one section, if only
// an empty one, so callers may use the first unchecked.
std::vector<std::string_view> SplitSections(std::string_view format) {
    std::vector<std::string_view> sections;
    std::size_t start = 0;
    char quote = 0;
    for (std::size_t i = 0; i < format.size(); ++i) {
        const char letter = format[i];
        if (quote) {
            quote = letter == quote ? 0 : quote;
        } else if (letter == '\\') {
            ++i;
        } else if (letter == '\'' || letter == '"') {
            quote = letter;
        } else if (letter == ';') {
            sections.push_back(format.substr(start, i - start));
            start = i + 1;
        }
    }
    sections.push_back(format.substr(start));
    return sections;
}

std::string WritePicture(const Decimal& number, std::string_view format, const Culture& culture) {
    const std::vector<std::string_view> sections = SplitSections(format);
    // A section for negative numbers brings its own sign, so "0;(0)" writes -5 as "(5)". If it is
    // empty, the first section is used with a minus.
    const bool ownNegative = number.isNegative && sections.size() > 1 && !sections[1].empty();
    const Picture picture(sections[ownNegative ? 1 : 0]);
    const Decimal prepared = picture.Prepared(number);
    // Judged after rounding, so 0.001 in "0.0;-0.0;none" is written as "none".
    if (prepared.digits.empty() && sections.size() > 2 && !sections[2].empty())
        return Picture(sections[2]).Write(prepared, culture);
    const std::string text = picture.Write(prepared, culture);
    return ownNegative ? text : WithSign(prepared, text);
}

struct StandardFormat {
    char letter;
    int digits; // -1 when none are given
};

// A letter with up to two digits; anything else is a picture.
std::optional<StandardFormat> ReadStandardFormat(std::string_view format) {
    if (format.empty())
        return StandardFormat{'G', -1};
    const char letter = format[0];
    // The digits can't pass two, so "N2" is a standard format, while "dd" and "0.0" are pictures.
    if (format.size() > 3 || !((letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z')))
        return std::nullopt;
    int digits = format.size() > 1 ? 0 : -1;
    for (const char digit : format.substr(1)) {
        if (digit < '0' || digit > '9')
            return std::nullopt;
        digits = digits * 10 + (digit - '0');
    }
    return StandardFormat{letter, std::min(digits, MostDigits)};
}

std::string PadWithZeros(std::string digits, int width) {
    // The size is compared as an int because the width is -1 when the format gave none; unsigned,
    // that would be huge.
    if (int(digits.size()) < width)
        digits.insert(0, std::size_t(width) - digits.size(), '0');
    return digits;
}

// What whole and broken numbers have in common.
std::string WriteNumber(const Decimal& number, std::string_view format, int longest, const Culture& culture) {
    const auto standard = ReadStandardFormat(format);
    if (!standard)
        return WritePicture(number, format, culture);
    // Used by F, N and P. G gets the digits as given, since a missing count means all of them
    // there.
    const int decimals = standard->digits < 0 ? 2 : standard->digits;
    switch (standard->letter) {
    case 'G':
    case 'g':
    case 'R':
    case 'r': return General(number, standard->digits, longest, culture);
    case 'F':
    case 'f': return Fixed(number, decimals, false, culture);
    case 'N':
    case 'n': return Fixed(number, decimals, true, culture);
    case 'P':
    case 'p': {
        Decimal hundredfold = number;
        // Moving the point by two multiplies by a hundred without loss, 0.256 giving "25.60%". A
        // zero keeps its point, or it would come out with two whole places.
        hundredfold.point += number.digits.empty() ? 0 : 2;
        return Fixed(hundredfold, decimals, true, culture) + "%";
    }
    // Whole numbers have D and X handled before they get here, so those letters fail only for
    // floats and doubles.
    default: ThrowWrongFormat();
    }
}

std::string Hexadecimal(std::uint64_t number, bool upperCase) {
    // 16 digits hold all 64 bits. to_chars adds no closing zero, so the end comes from its result.
    char text[16];
    std::string digits(text, std::to_chars(text, text + sizeof text, number, 16).ptr);
    if (upperCase)
        std::transform(digits.begin(), digits.end(), digits.begin(), [](char c) { return c >= 'a' ? char(c - 'a' + 'A') : c; });
    return digits;
}

template <class T>
std::string WriteFloat(T number, std::string_view format, const Culture& culture) {
    if (std::isnan(number))
        return "NaN";
    if (std::isinf(number))
        return number < 0 ? "-Infinity" : "Infinity";
    // From 7 or 15 whole places on, G may turn to an exponent: the double 1E+14 is written
    // plainly, 1E+15 is not.
    return WriteNumber(DecimalOf(number), format, std::is_same_v<T, float> ? 7 : 15, culture);
}

} // namespace

std::string FormatArgument::CharacterText(char32_t character) {
    return ToUtf8(character);
}

std::string FormatArgument::ToString(std::string_view format, const Culture& culture) const {
    // One overload for each kind of value that can be stored; std::visit picks it. Flags and texts
    // ignore the format.
    struct Writer {
        std::string_view format;
        const Culture& culture;

        std::string operator()(std::monostate) const { return {}; }
        std::string operator()(bool flag) const { return flag ? "True" : "False"; }
        std::string operator()(const std::string& text) const { return text; }
        std::string operator()(float number) const { return WriteFloat(number, format, culture); }
        std::string operator()(double number) const { return WriteFloat(number, format, culture); }
        std::string operator()(DateTime moment) const { return moment.ToString(format, culture); }

        std::string operator()(const Integer& integer) const {
            const std::string sign = integer.isNegative ? "-" : "";
            if (format.empty())
                return sign + std::to_string(integer.size);
            const auto standard = ReadStandardFormat(format);
            if (standard && (standard->letter == 'D' || standard->letter == 'd'))
                return sign + PadWithZeros(std::to_string(integer.size), standard->digits);
            if (standard && (standard->letter == 'X' || standard->letter == 'x')) {
                // Rebuilds the two's complement from the size and cuts it to the width of the
                // type, so -1 in 4 bytes is FFFFFFFF. Eight bytes need no mask, and a shift by 64
                // would be undefined.
                const std::uint64_t bits = integer.isNegative ? 0 - integer.size : integer.size;
                const std::uint64_t shown = integer.bytes == 8 ? bits : bits & ((std::uint64_t(1) << integer.bytes * 8) - 1);
                return PadWithZeros(Hexadecimal(shown, standard->letter == 'X'), standard->digits);
            }
            // A 64-bit number has at most 20 digits, so G without a precision never writes a whole
            // number with an exponent.
            return WriteNumber(DecimalOf(integer.isNegative, integer.size), format, 20, culture);
        }

        std::string operator()(const Enumeration& enumeration) const {
            const EnumerationValue* known = enumeration.type->FindEnumerationValue(enumeration.number);
            if (known && (format.empty() || format == "G" || format == "g"))
                return known->name;
            // Numbers without a name, and formats other than G, are written as the plain number.
            return FormatArgument(enumeration.number).ToString(format, culture);
        }
    };
    return std::visit(Writer{format, culture}, value);
}

// Each round copies the text up to the next brace and then handles that brace. "{0,6:N1}" with
// 12.34 reads index 0, width 6 and format "N1", and puts two blanks before "12.3".
std::string FormatValues(const Culture& culture, std::string_view format, std::span<const FormatArgument> values) {
    std::string result;
    std::size_t at = 0;
    const auto skipBlanks = [&] {
        while (at < format.size() && format[at] == ' ')
            ++at;
    };
    const auto readNumber = [&] {
        const std::size_t start = at;
        int number = 0;
        // Stops at the limit before the int can overflow: a number below 1,000,000 grows to at
        // most 9,999,999 in one step.
        for (; at < format.size() && format[at] >= '0' && format[at] <= '9' && number < MostWidth; ++at)
            number = number * 10 + (format[at] - '0');
        if (at == start || number >= MostWidth)
            ThrowWrongFormat();
        return number;
    };

    while (at < format.size()) {
        const std::size_t brace = std::min(format.find_first_of("{}", at), format.size());
        result += format.substr(at, brace - at);
        at = brace + 1;
        if (brace == format.size())
            break;
        // A doubled brace stands for a single one.
        if (at < format.size() && format[at] == format[brace]) {
            result += format[at++];
            continue;
        }
        if (format[brace] == '}')
            ThrowWrongFormat();

        const int index = readNumber();
        skipBlanks();
        int width = 0;
        bool alignsLeft = false;
        if (at < format.size() && format[at] == ',') {
            ++at;
            skipBlanks();
            alignsLeft = at < format.size() && format[at] == '-';
            at += alignsLeft;
            width = readNumber();
            skipBlanks();
        }
        std::string_view valueFormat;
        if (at < format.size() && format[at] == ':') {
            // The value's format ends at the next brace of either kind, so it can't contain any;
            // an opening one fails the check below.
            const std::size_t end = std::min(format.find_first_of("{}", at), format.size());
            valueFormat = format.substr(at + 1, end - at - 1);
            at = end;
        }
        if (at >= format.size() || format[at] != '}')
            ThrowWrongFormat();
        ++at;
        if (index >= int(values.size()))
            throw FormatException("Index (zero based) must be greater than or equal to zero and less than the size of the argument list.");

        const std::string text = values[std::size_t(index)].ToString(valueFormat, culture);
        // Counts UTF-16 units instead of the bytes of the UTF-8 text. Longer texts aren't cut but
        // simply get no padding.
        const std::size_t padding = std::size_t(std::max(0, width > 0 ? width - Utf16Length(text) : 0));
        if (!alignsLeft)
            result.append(padding, ' ');
        result += text;
        if (alignsLeft)
            result.append(padding, ' ');
    }
    return result;
}
