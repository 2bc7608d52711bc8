#include "platform/assets/ZipArchive.h"

#include "platform/base/Exception.h"

#include <memory>
#include <zip.h>

namespace {

[[noreturn]] void ThrowDamaged(zip_error_t* error) {
    const std::string reason = zip_error_strerror(error);
    zip_error_fini(error);
    throw IOException("The archive can't be read: " + reason);
}

zip_t* Open(zip_source_t* source, zip_error_t& error) {
    zip_t* const archive = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
    if (!archive) {
        zip_source_free(source);
        ThrowDamaged(&error);
    }
    return archive;
}

} // namespace

ZipArchive::ZipArchive(const std::filesystem::path& path) {
    zip_error_t error;
    zip_error_init(&error);
    constexpr zip_int64_t ToTheEnd = -1;
    archive = Open(zip_source_file_create(path.c_str(), 0, ToTheEnd, &error), error);
}

ZipArchive::ZipArchive(std::span<const std::uint8_t> bytes) {
    zip_error_t error;
    zip_error_init(&error);
    archive = Open(zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error), error);
}

ZipArchive::~ZipArchive() {
    zip_discard(static_cast<zip_t*>(archive));
}

int ZipArchive::Count() const {
    return int(zip_get_num_entries(static_cast<zip_t*>(archive), 0));
}

std::string ZipArchive::NameOf(int entry) const {
    const char* const name = zip_get_name(static_cast<zip_t*>(archive), zip_uint64_t(entry), 0);
    return name ? name : "";
}

std::optional<int> ZipArchive::Find(const std::string& name) const {
    const zip_int64_t entry = zip_name_locate(static_cast<zip_t*>(archive), name.c_str(), 0);
    return entry < 0 ? std::nullopt : std::optional(int(entry));
}

std::vector<std::uint8_t> ZipArchive::Read(int entry, std::size_t maximumSize) const {
    zip_t* const library = static_cast<zip_t*>(archive);
    zip_stat_t facts;
    if (zip_stat_index(library, zip_uint64_t(entry), 0, &facts) != 0 || !(facts.valid & ZIP_STAT_SIZE))
        throw IOException("The archive has no entry " + std::to_string(entry));
    if (facts.size > maximumSize)
        throw IOException("An entry of the archive is too big: " + std::to_string(facts.size) + " bytes");
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(library, zip_uint64_t(entry), 0), &zip_fclose);
    std::vector<std::uint8_t> bytes(facts.size);
    std::uint8_t more = 0;
    // The sum of the bytes is checked where they end.
    if (!file || zip_fread(file.get(), bytes.data(), bytes.size()) != zip_int64_t(bytes.size()) ||
        zip_fread(file.get(), &more, 1) != 0)
        throw IOException("An entry of the archive is damaged: " + NameOf(entry));
    return bytes;
}
