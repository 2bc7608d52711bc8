#pragma once

#include "engine/records/UserResource.h"
#include "net/catalogue/CurrencyType.h"
#include "net/catalogue/UpgradeCurrency.h"

#include <string>

namespace Kavrin::UserResourceManagement {

// A currency of the game world.
class CurrencyResource final : public UserResourceInt {
public:
    explicit CurrencyResource(Communication::CurrencyType type) : Type(type) {}

    const Communication::CurrencyType Type;

    const std::string& ResourceKey(); // of its name
    std::string ResourceName();

private:
    std::string cachedResourceNameLocalizationKey;
};

// What cards are upgraded with there.
class UpgradeItem final : public UserResourceInt {
public:
    using UpgradeCurrencyClass = Communication::UpgradeCurrencyClass;
    using UpgradeCurrencyTier = Communication::UpgradeCurrencyTier;

    UpgradeItem(UpgradeCurrencyClass itemClass, UpgradeCurrencyTier tier, int amount = 0);
    explicit UpgradeItem(const Communication::UpgradeCurrency& message)
        : UpgradeItem(message.upgradeClass, message.tier, message.amount) {}

    const UpgradeCurrencyClass ItemClass;
    const UpgradeCurrencyTier Tier;

    std::string ResourceKey() const;
    std::string ToString() const; // "Realm Small 3"
};

} // namespace Kavrin::UserResourceManagement
