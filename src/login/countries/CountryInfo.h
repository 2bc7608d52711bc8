#pragma once

#include <span>
#include <string>
#include <string_view>

// A country where the game is played.
struct CountryInfo {
    const char* Name; // in English
    const char* Code2;
    const char* Code3;
    int Id;
    int GeoId; // of GeoNames

    static const CountryInfo International;
    static const CountryInfo Undefined;

    static std::span<const CountryInfo> AllCountries();
    // Nullptr when there is none. Throws for a code of another length.
    static const CountryInfo* GetByCountryCode2(std::string_view code);
    static bool SortByNameAsc(const CountryInfo& a, const CountryInfo& b) {
        return std::string_view(a.Name) < std::string_view(b.Name);
    }

    std::string LocalizedName() const;
};
