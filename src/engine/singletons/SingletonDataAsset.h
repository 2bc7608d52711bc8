#pragma once

#include "engine/resources/NResources.h"
#include "platform/assets/DataAsset.h"

namespace Kavrin::Util::Singleton {

// A data record that exists once, in a file that bears the name of its class:
//
//     class AppInfo : public SingletonDataAsset<AppInfo> { ... REFLECTED(AppInfo); };
//     DESCRIBE(AppInfo) { type.Base<DataAsset>() ... }
//     assets/DataAssetSingletons/AppInfo.data
template <class T>
class SingletonDataAsset : public DataAsset {
public:
    // None while the file is missing.
    static Ref<T> I() {
        if (!asset)
            asset = EngineLib::NResources::Load<T>("DataAssetSingletons/" + SimpleNameOf(FullNameOf<T>()));
        return asset;
    }

private:
    inline static Ref<T> asset;
};

// For records that always come with the program.
template <class T>
using SingletonDataAssetResources = SingletonDataAsset<T>;

} // namespace Kavrin::Util::Singleton
