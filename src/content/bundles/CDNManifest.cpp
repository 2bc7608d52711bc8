/*
 * Reads a manifest from JSON, evens out its raw file paths, and finds entries by exact name.
 */
#include "content/bundles/CDNManifest.h"

#include "platform/base/Json.h"
#include "platform/base/Text.h"

Ptr<CDNManifest> CDNManifest::Read(std::string_view json) {
    auto manifest = MakePtr<CDNManifest>(ReadJson<CDNManifest>(json));
    // Double backslashes are reduced first; otherwise each pair would end as two slashes instead
    // of one.
    for (Data& file : manifest->RawData)
        file.BundleName = ReplaceAll(ReplaceAll(file.BundleName, "\\\\", "\\"), "\\", "/");
    return manifest;
}

const CDNManifest::Data* CDNManifest::Find(const std::vector<Data>& list, std::string_view name) {
    const auto found = std::ranges::find(list, name, &Data::BundleName);
    return found == list.end() ? nullptr : &*found;
}
