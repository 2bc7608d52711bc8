/*
 * Maps layer numbers to names and back, from a table that is loaded from the asset store on first
 * use and shared by all the functions here.
 */
#include "platform/scene/Layers.h"

#include "platform/assets/AssetStore.h"
#include "platform/assets/DataAsset.h"

#include <algorithm>

namespace {

class LayerNames : public DataAsset {
    REFLECTED(LayerNames);

public:
    std::vector<std::string> names;
};

DESCRIBE(LayerNames) {
    type.Base<DataAsset>().Field("names", &LayerNames::names);
}

std::vector<std::string>& GetNames() {
    static auto& names = *[] {
        const Ref<LayerNames> stored = AssetStore::Get().Load<LayerNames>("layers");
        auto* result = new std::vector<std::string>(stored ? stored->names : std::vector<std::string>{"Default"});
        // With exactly 32 entries, a number outside 0 to 31 makes at() throw, and what Find
        // returns can be used as a bit position. Missing names become empty, surplus ones are cut
        // off.
        result->resize(Layers::Count);
        return result;
    }();
    return names;
}

} // namespace

void Layers::SetName(int layer, std::string name) {
    GetNames().at(std::size_t(layer)) = std::move(name);
}

const std::string& Layers::NameOf(int layer) {
    return GetNames().at(std::size_t(layer));
}

int Layers::Find(std::string_view name) {
    const auto& names = GetNames();
    // An empty name would otherwise match the first layer without one. Of equal names the lowest
    // layer wins.
    const auto found = name.empty() ? names.end() : std::find(names.begin(), names.end(), name);
    return found == names.end() ? -1 : int(found - names.begin());
}

unsigned Layers::Mask(std::initializer_list<std::string_view> names) {
    unsigned mask = 0;
    for (const std::string_view name : names) {
        const int layer = Find(name);
        if (layer < 0)
            throw ArgumentException("There is no layer called " + std::string(name));
        // Layers 0 and 3 give 1 | 8 = 9; naming one twice changes nothing.
        mask |= 1u << layer;
    }
    return mask;
}
