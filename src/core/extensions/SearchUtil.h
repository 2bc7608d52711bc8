#pragma once

#include "core/extensions/Held.h"
#include "core/text/StringExtensions.h"

#include <algorithm>
#include <vector>

namespace Kavrin::Util::BaseLib::SearchUtil {

// At white space.
std::vector<std::string> SplitIntoWords(std::string_view text);

// The items whose names hold every word of the search text, whatever the order, case and accents.
template <class C, class GetName>
std::vector<ElementOf<const C>> SearchItems(std::string_view searchText, const C& allItems,
                                            GetName&& getItemNameForSearch) {
    const std::vector<std::string> words = SplitIntoWords(searchText);
    std::vector<ElementOf<const C>> filteredItems;
    for (const auto& item : allItems) {
        const std::string name = getItemNameForSearch(item);
        if (std::all_of(words.begin(), words.end(), [&](const std::string& word) {
                return StringExtensions::IndexOfIgnoreCaseAndDiacritics(name, word) >= 0;
            }))
            filteredItems.push_back(item);
    }
    return filteredItems;
}

} // namespace Kavrin::Util::BaseLib::SearchUtil
