#pragma once

#include <memory>
#include <optional>
#include <string_view>

// A regular expression over Unicode texts.
class Pattern {
public:
    // None when the text isn't a valid expression.
    static std::optional<Pattern> TryParse(std::string_view expression);

    // Anywhere in the text.
    bool Matches(std::string_view text) const;

private:
    struct Library;

    std::shared_ptr<const Library> library;
};
