#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

// Texts by their keys, in the order of the file.
class LocalizationTable {
public:
    using Entry = std::pair<std::string, std::string>;

    void Reserve(std::size_t count);
    // A later text takes the place of an earlier one.
    void Set(std::string key, std::string text);
    // Nullptr when the key is missing.
    const std::string* Find(const std::string& key) const;
    const std::vector<Entry>& Entries() const { return entries; }

private:
    std::vector<Entry> entries;
    std::unordered_map<std::string, std::size_t> places;
};

// Reads language files. Each line is a key, an equals sign and a text; the last sign of a line counts, and nothing is
// trimmed. "\n" in a text starts a new line, lines that begin with "#" are comments, and what is no entry is skipped.
class LocalizationFileParser {
public:
    static LocalizationTable Parse(std::string_view file);
    // What doesn't decode becomes the replacement character.
    static std::string EncodeToUTF8(std::string_view line, std::size_t startIndex);
};
