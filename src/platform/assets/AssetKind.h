#pragma once

#include "platform/base/Exception.h"
#include "platform/base/Type.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

class FilePack;

// A file of the asset store.
struct AssetFile {
    std::string path; // as code and scenes name it: "ui/Button"
    std::filesystem::path file;
    std::shared_ptr<const FilePack> pack; // where the file is in there

    // Throw IOException.
    std::string ReadText() const;
    std::vector<std::uint8_t> ReadBytes() const;

    // Another one of its folder, which may be missing.
    AssetFile Beside(const std::string& name) const;
    bool Exists() const;
};

// A fault in a file, whose message names file and line.
DEFINE_EXCEPTION(AssetFormatException, FormatException);

// An asset that holds others, which are named like files in a folder: "models/stadium/Goal" is a part of
// "models/stadium".
class IAssetParts {
public:
    virtual ~IAssetParts() = default;

    // Shows those with the name until one is accepted.
    virtual bool VisitParts(std::string_view name, const std::function<bool(Object&)>& accept) = 0;
};

// The mark by which a class of engine objects says which files it is made from:
//
//     DESCRIBE(Texture) {
//         type.Mark<AssetKind>("png jpg", &LoadTexture);
//     }
struct AssetKind : Attribute {
    using Loader = std::unique_ptr<Object> (*)(const AssetFile& file);

    AssetKind(const char* extensions, Loader load) : extensions(extensions), load(load) {}

    std::string extensions; // in lower case, with spaces between
    Loader load; // throws when the file is broken
};
