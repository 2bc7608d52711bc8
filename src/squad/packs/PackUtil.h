#pragma once

#include "records/squad/PackRecords.h"

#include <string>

// The names of packs.
struct PackUtil {
    static std::string GetLocalizationKey(PackType type) { return "packs_match_type_" + std::to_string(int(type)); }
    static std::string GetUppercaseLocalizationKey(PackType type) { return GetLocalizationKey(type) + "_uppercase"; }
    // In two lines.
    static std::string GetLocalizationInTowRowsKey(PackType type) { return "new_ui_" + GetLocalizationKey(type) + "_two_rows"; }
    static std::string GetLocalizedName(PackType type);
    static std::string GetUppercaseLocalizedName(PackType type);
};
