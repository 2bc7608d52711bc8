#include "settings/localization/LocalizationFileParser.h"

#include "platform/base/Text.h"
#include "platform/base/Utf8.h"

namespace {

// Keys aren't decoded: each byte is the character of that number.
std::string ReadKey(std::string_view bytes) {
    std::string key;
    for (const char byte : bytes)
        key += ToUtf8(char32_t(static_cast<unsigned char>(byte)));
    return key;
}

} // namespace

void LocalizationTable::Reserve(std::size_t count) {
    entries.reserve(count);
    places.reserve(count);
}

void LocalizationTable::Set(std::string key, std::string text) {
    const auto [place, isNew] = places.try_emplace(key, entries.size());
    if (isNew)
        entries.emplace_back(std::move(key), std::move(text));
    else
        entries[place->second].second = std::move(text);
}

const std::string* LocalizationTable::Find(const std::string& key) const {
    const auto found = places.find(key);
    return found == places.end() ? nullptr : &entries[found->second].second;
}

LocalizationTable LocalizationFileParser::Parse(std::string_view file) {
    LocalizationTable table;
    table.Reserve(file.size() / 30);
    while (!file.empty()) {
        const std::string_view line = file.substr(0, file.find_first_of("\r\n"));
        file.remove_prefix(std::min(line.size() + 1, file.size()));
        const std::size_t split = line.rfind('=');
        if (!line.starts_with('#') && split != line.npos && split > 0)
            table.Set(ReadKey(line.substr(0, split)), ReplaceAll(EncodeToUTF8(line, split + 1), "\\n", "\n"));
    }
    return table;
}

std::string LocalizationFileParser::EncodeToUTF8(std::string_view line, std::size_t startIndex) {
    std::string text(line.substr(startIndex));
    ReplaceInvalidUtf8(text);
    return text;
}
