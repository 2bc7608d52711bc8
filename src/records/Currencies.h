#pragma once

#include "platform/base/Reflect.h"

#include <cstdint>

enum class CurrencyType {
    Coins = 0,
    Gems = 1,
};
REFLECT_ENUM(CurrencyType, Coins, Gems);

namespace CurrencyTypeExtensions {

// Its picture in a text.
constexpr const char* GetLabelPlaceholder(CurrencyType type) { return type == CurrencyType::Coins ? "{c}" : "{g}"; }

} // namespace CurrencyTypeExtensions

struct Currencies {
    std::int64_t coins = 0;
    std::int64_t gems = 0;

    REFLECT(Currencies, coins, gems);
};
