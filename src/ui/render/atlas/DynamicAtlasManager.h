#pragma once

#include "engine/singletons/GenericSingleton.h"
#include "platform/base/Ptr.h"
#include "platform/math/Vector2.h"

#include <map>
#include <string>
#include <string_view>

class DynamicAtlas;

// The atlases that components find by their names.
class DynamicAtlasManager final : public Kavrin::Util::Singleton::GenericSingleton<DynamicAtlasManager> {
public:
    DynamicAtlasManager();

    void Register(const Ptr<DynamicAtlas>& atlas);
    // None when there is no such atlas.
    Ptr<DynamicAtlas> GetAtlasByName(std::string_view name) const;
    // Gives one for pictures of the same size room for so many, until it has its first.
    void ChangeGridAtlasSize(std::string_view atlasName, int maxNumberOfTextures, const Vector2& textureSize,
                             int maxAtlasWidth);

private:
    void ApplicationQuitHandler();

    std::map<std::string, Ptr<DynamicAtlas>, std::less<>> atlasDictionary;
};
