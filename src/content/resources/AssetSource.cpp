#include "content/resources/AssetSource.h"

#include "platform/base/Exception.h"
#include "platform/base/Text.h"

#include <istream>
#include <ostream>

bool AssetSource::LoadFromResources() const { return IsWhiteSpace(bundleName); }
bool AssetSource::IsValid() const { return !IsWhiteSpace(path); }

bool operator==(const AssetSource& left, const AssetSource& right) {
    return left.IsValid() == right.IsValid() && left.LoadFromResources() == right.LoadFromResources() &&
           (!left.IsValid() || left.path == right.path) &&
           (left.LoadFromResources() || left.bundleName == right.bundleName);
}

// Only of what the comparison looks at.
std::size_t AssetSource::GetHashCode() const {
    const std::hash<std::string> hash;
    return (LoadFromResources() ? 0 : hash(bundleName) * 397) ^ (IsValid() ? hash(path) : 0);
}

static void WriteText(std::ostream& writer, const std::string& text) {
    std::size_t length = text.size();
    for (; length > 0x7F; length >>= 7)
        writer.put(char(length | 0x80));
    writer.put(char(length));
    writer << text;
}

static std::string ReadText(std::istream& reader) {
    std::uint32_t length = 0;
    for (int shift = 0;; shift += 7) {
        const int byte = reader.get();
        if (!reader || shift > 28)
            throw IOException("An asset source isn't whole");
        length |= std::uint32_t(byte & 0x7F) << shift;
        if (!(byte & 0x80))
            break;
    }
    std::string text;
    // Bit by bit, since the length may be anything.
    for (char character = 0; text.size() < length; text += character)
        if (!reader.get(character))
            throw IOException("An asset source isn't whole");
    return text;
}

void AssetSourceSerializationSupport::WriteAssetSource(std::ostream& writer, const AssetSource& source) {
    WriteText(writer, source.Path());
    WriteText(writer, source.BundleName());
}

AssetSource AssetSourceSerializationSupport::ReadAssetSource(std::istream& reader) {
    const std::string path = ReadText(reader);
    return AssetSource(path, ReadText(reader));
}
