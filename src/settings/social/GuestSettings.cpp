#include "settings/social/GuestSettings.h"

#include "platform/base/Text.h"

#include <algorithm>

namespace {

constexpr std::string_view SharedSerials[] = {
    "0123456789ABCDEF", "0123456789",   "00000000000000000000", "Unavailable",
    "Default0string",   "MSM8225QSKUD", "LenovoTAB2A8",         "1234567890ABCDEF",
    "1234567890",       "00000000",     "0000000000000000",     "C4F12FDD949F22F",
};
constexpr std::string_view SharedAndroidIds[] = {"e78ffe4c50967b89", "9774d56d682e549c", "0000000000000000"};

constexpr int ShortestGoodId = 8;

bool IsBad(std::string_view id, std::span<const std::string_view> shared, std::span<const std::string> sharedToo) {
    return IsWhiteSpace(id) || Utf16Length(id) < ShortestGoodId ||
           std::find(shared.begin(), shared.end(), id) != shared.end() ||
           std::find(sharedToo.begin(), sharedToo.end(), id) != sharedToo.end();
}

} // namespace

bool GuestSettings::IsSerialBad(std::string_view serial) const {
    return IsBad(serial, SharedSerials, BadSerialIdsArray);
}

bool GuestSettings::IsAndroidIdBad(std::string_view androidId) const {
    return IsBad(androidId, SharedAndroidIds, BadAndroidIdsArray);
}
