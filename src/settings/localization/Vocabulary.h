#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

// The texts of one language file. Each line is a key, an equals sign and a text; the last sign of a line counts, "\n" in
// a text starts a new line, and lines that begin with "#" are comments.
class Vocabulary {
public:
    // Nothing.
    Vocabulary() = default;
    explicit Vocabulary(std::string_view file);
    // From the game's own files. Logs a warning when there is none.
    static Vocabulary Load(const std::string& resourcePath);

    // Nullptr when the key is missing.
    const std::string* Get(const std::string& key) const;

private:
    std::unordered_map<std::string, std::string> localization;
};
