#include "content/resources/Listing.h"

#include "engine/resources/NResources.h"
#include "platform/assets/TextAsset.h"

std::vector<std::string> ReadListing(const std::string& id) {
    const std::string name = Kavrin::Util::EngineLib::NResources::GetListingFileName(id);
    const Ref<TextAsset> listing = AssetStore::Get().Load<TextAsset>(name);
    if (!listing)
        throw IOException("The build has no " + name);
    std::vector<std::string> lines;
    for (std::string_view rest = listing->Text(); !rest.empty();) {
        const std::string_view line = rest.substr(0, rest.find_first_of("\r\n"));
        rest.remove_prefix(std::min(line.size() + 1, rest.size()));
        if (!line.empty())
            lines.emplace_back(line);
    }
    return lines;
}
