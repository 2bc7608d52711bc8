/*
 * Ties four kinds of text file to a loader that keeps their text unparsed.
 */
#include "platform/assets/TextAsset.h"

#include "platform/assets/AssetKind.h"

DESCRIBE(TextAsset) {
    type.Mark<AssetKind>("txt json csv xml", [](const AssetFile& file) -> std::unique_ptr<Object> {
        return std::make_unique<TextAsset>(file.ReadText());
    });
}
