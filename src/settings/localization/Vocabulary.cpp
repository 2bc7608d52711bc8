#include "settings/localization/Vocabulary.h"

#include "engine/resources/NResources.h"
#include "platform/assets/TextAsset.h"
#include "platform/base/Log.h"
#include "platform/base/Text.h"

namespace {

// Keys are compared byte by byte: each byte is the character of that number.
std::string ReadKey(std::string_view bytes) {
    std::string key;
    for (const char byte : bytes)
        key += ToUtf8(char32_t(static_cast<unsigned char>(byte)));
    return key;
}

// What doesn't decode becomes the replacement character.
std::string ReadText(std::string_view bytes) {
    return ReplaceAll(ToUtf8(ToUtf16(bytes)), "\\n", "\n");
}

} // namespace

Vocabulary::Vocabulary(std::string_view file) {
    localization.reserve(file.size() / 30);
    while (!file.empty()) {
        const std::string_view line = file.substr(0, file.find_first_of("\r\n"));
        file.remove_prefix(std::min(line.size() + 1, file.size()));
        const std::size_t split = line.rfind('=');
        if (!line.starts_with('#') && split != line.npos && split > 0)
            localization[ReadKey(line.substr(0, split))] = ReadText(line.substr(split + 1));
    }
}

Vocabulary Vocabulary::Load(const std::string& resourcePath) {
    if (const auto file = Kavrin::Util::EngineLib::NResources::Load<TextAsset>(resourcePath))
        return Vocabulary(file->Text());
    EngineLog::Warning("Cannot find Default Localization on path " + resourcePath +
                       ". You should probably run Embed Localizations.");
    return {};
}

const std::string* Vocabulary::Get(const std::string& key) const {
    const auto found = localization.find(key);
    return found == localization.end() ? nullptr : &found->second;
}
