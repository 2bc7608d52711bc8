#pragma once

#include "platform/base/Exception.h"
#include "platform/base/Type.h"

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

// A file of the asset store.
struct AssetFile {
    std::string path; // as code and scenes name it: "ui/Button"
    std::filesystem::path file;

    // Throw IOException.
    std::string ReadText() const;
    std::vector<std::uint8_t> ReadBytes() const;
};

// A fault in a file, whose message names file and line.
DEFINE_EXCEPTION(AssetFormatException, FormatException);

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
