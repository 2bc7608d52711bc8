#include "gameworld/wallet/UserResources.h"

#include "settings/localization/NLocalization.h"

namespace Kavrin::UserResourceManagement {

namespace {

// The texts have the members' names in their keys.
std::string NameOf(Communication::CurrencyType type) {
    constexpr const char* Names[] = {"UndefinedCurrency", "Soft", "Hard", "RealMoney"};
    return Names[int(type)];
}
std::string NameOf(Communication::UpgradeCurrencyClass itemClass) {
    constexpr const char* Names[] = {"UndefinedClass", "Void", "Realm", "Arcana"};
    return Names[int(itemClass)];
}
std::string NameOf(Communication::UpgradeCurrencyTier tier) {
    constexpr const char* Names[] = {"UndefinedTier", "Small", "Medium", "Large"};
    return Names[int(tier)];
}

} // namespace

const std::string& CurrencyResource::ResourceKey() {
    if (cachedResourceNameLocalizationKey.empty())
        cachedResourceNameLocalizationKey = "resource_name_" + NameOf(Type);
    return cachedResourceNameLocalizationKey;
}

std::string CurrencyResource::ResourceName() {
    return NLocalization::Get(ResourceKey());
}

UpgradeItem::UpgradeItem(UpgradeCurrencyClass itemClass, UpgradeCurrencyTier tier, int amount)
    : ItemClass(itemClass), Tier(tier) {
    SetAmount(amount);
}

std::string UpgradeItem::ResourceKey() const {
    return "resource_name_" + NameOf(ItemClass) + "_" + NameOf(Tier);
}

std::string UpgradeItem::ToString() const {
    return NameOf(ItemClass) + " " + NameOf(Tier) + " " + std::to_string(Amount());
}

} // namespace Kavrin::UserResourceManagement
