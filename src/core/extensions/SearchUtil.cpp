#include "core/extensions/SearchUtil.h"

namespace Kavrin::Util::BaseLib::SearchUtil {

std::vector<std::string> SplitIntoWords(std::string_view text) {
    std::vector<std::string> words;
    std::u16string word;
    for (const char16_t unit : ToUtf16(text) + u' ') {
        if (!IsWhiteSpace(char32_t(unit)))
            word += unit;
        else if (!word.empty())
            words.push_back(ToUtf8(std::exchange(word, {})));
    }
    return words;
}

} // namespace Kavrin::Util::BaseLib::SearchUtil
