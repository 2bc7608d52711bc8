#include "analytics/identifiers/AndroidIdsProvider.h"

#include "core/math/RandomUtil.h"
#include "engine/device/NAndroidJavaClass.h"
#include "engine/preferences/Storage.h"
#include "platform/base/DateTime.h"
#include "platform/base/Text.h"
#include "settings/social/GuestSettings.h"

using namespace Kavrin::Util::EngineLib;

std::string AndroidIdsProvider::AndroidSerial() {
    return std::string(Trim(NAndroidJavaClass("android.os.Build").GetStaticSafe<std::string>("SERIAL")));
}

std::string AndroidIdsProvider::AndroidId() {
    const auto resolver = NAndroidJavaObject::GetEngineActivitySafe().CallSafe<NAndroidJavaObject>("getContentResolver");
    const NAndroidJavaClass settings("android.provider.Settings$Secure");
    return std::string(Trim(settings.CallStaticSafe<std::string>("getString", {resolver, "android_id"})));
}

std::string AndroidIdsProvider::AndroidLoginId() {
    Storage::StorageApi& storage = Storage::Instance();
    if (const std::string known = storage.GetStringForKey(AndroidLoginIdKey); !Trim(known).empty())
        return known;
    const GuestSettings& guests = GuestSettings::Instance();
    std::string id = AndroidSerial();
    if (guests.IsSerialBad(id)) {
        id = AndroidId();
        if (guests.IsAndroidIdBad(id))
            id = "NEWA" + std::to_string(DateTime::UtcNow().EpochMilliseconds()) +
                 std::to_string(Kavrin::Util::BaseLib::RandomUtil::GetRandomInt(10, 9999));
    }
    storage.StoreStringForKey(AndroidLoginIdKey, id);
    return id;
}
