#pragma once

#include "engine/singletons/GenericSingleton.h"

#include <string>

enum class StoreType {
    GooglePlay = 0,
    ApplePlayStore = 1,
    Facebook = 2,
};

// The store that this build comes from. The start-up registers the game's own.
class StoreData : public Kavrin::Util::Singleton::GenericSingleton<StoreData> {
public:
    StoreData();
    virtual ~StoreData() = default;

    ::StoreType StoreType = StoreType::GooglePlay;
    std::string Name = "GooglePlay";
    int PlatformId; // for servers: 1 is a phone, 6 a tablet
    std::string AppId;
};
