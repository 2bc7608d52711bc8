#pragma once

#include "platform/base/Ptr.h"
#include "platform/base/Reflect.h"

#include <string>
#include <vector>

// What the content network has of one version for one platform: manifest.json there.
struct CDNManifest {
    enum class ContentsType {
        Raw = 0,     // the bytes as they are
        Deflate = 1, // packed with gzip
    };
    REFLECT_NESTED_ENUM(ContentsType, Raw, Deflate);

    struct Data {
        struct PatchVersion {
            int version = 0;
            CDNManifest::ContentsType type = CDNManifest::ContentsType::Raw;

            REFLECT(PatchVersion, version, type);
        };

        std::string BundleName; // of raw files the path
        int CRC = 0;            // Crc32 of the whole file, unpacked
        std::vector<PatchVersion> AvailablePatchVersions; // older ones that a patch leads from
        CDNManifest::ContentsType ContentsType = CDNManifest::ContentsType::Raw;

        REFLECT(Data, BundleName, CRC, AvailablePatchVersions, ContentsType);
    };

    int Version = 0;
    std::vector<Data> BundleData;
    std::vector<Data> RawData;

    // Throws FormatException. Paths of raw files get slashes, whatever they came with.
    static Ptr<CDNManifest> Read(std::string_view json);

    // The first with the name; nullptr when there is none.
    static const Data* Find(const std::vector<Data>& list, std::string_view name);

    REFLECT(CDNManifest, Version, BundleData, RawData);
};
