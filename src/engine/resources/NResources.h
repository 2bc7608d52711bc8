#pragma once

#include "platform/assets/AssetStore.h"

namespace Kavrin::Util::EngineLib {

// The one way by which the game loads an asset by its logical path.
class NResources {
public:
    // None when it is missing. A component is taken from the root of the template at the path.
    template <class T>
    static Ref<T> Load(std::string_view path) {
        return AssetStore::Get().Load<T>(path);
    }
    static bool IsValid(std::string_view path) { return AssetStore::Get().Contains(path); }
};

} // namespace Kavrin::Util::EngineLib
