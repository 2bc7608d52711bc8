#include "gameworld/wallet/WalletModel.h"

#include "gameworld/sessions/SessionZu.h"
#include "net/catalogue/CurrencyTransaction.h"
#include "net/catalogue/Wallet.h"
#include "platform/base/Exception.h"

#include <cmath>

using namespace Kavrin::Communication;
using Kavrin::UserResourceManagement::UserResourceEvent;

namespace {

constexpr int WalletCode = 2;
constexpr int CurrencyTransactionCode = 903;

} // namespace

void WalletModel::Subscribe() {
    SessionZu::GameworldServer().Subscribe(WalletCode, Bind<&WalletModel::OnWallet>(this));
    for (CurrencyResource* currency : {&SoftCurrency, &HardCurrency})
        currency->Subscribe(UserResourceEvent::ReservationUpdated, Bind<&WalletModel::DispatchModelUpdated>(this));
}

void WalletModel::Clear() {
    GameModel::Clear();
    SoftCurrency.Clear();
    HardCurrency.Clear();
    upgradeItems.clear();
}

void WalletModel::OnWallet(int, const ProtoObject& message) {
    if (const Ptr<Wallet> wallet = message.As<Wallet>())
        Update(*wallet);
}

void WalletModel::Update(const Wallet& wallet) {
    SoftCurrency.SetAmount(wallet.softCurrency);
    HardCurrency.SetAmount(wallet.hardCurrency);
    for (const UpgradeCurrency& currency : wallet.upgradeCurrencies)
        GetUpgradeItem(currency).SetAmount(currency.amount);
    GoldCapTimeReset = wallet.nextSoftCurrencyCapResetTimestamp;
    GoldCapRemaining = wallet.remainingDailySoftCurrency;
    DispatchModelUpdated();
}

WalletModel::CurrencyResource& WalletModel::GetCurrency(CurrencyType type) {
    if (type == CurrencyType::Soft)
        return SoftCurrency;
    if (type == CurrencyType::Hard)
        return HardCurrency;
    throw ArgumentOutOfRangeException("type");
}

void WalletModel::Give(CurrencyType type, int gain, float boosterCoefficient, const Reason& reason) {
    if (gain == 0)
        return;
    const int amount = int(std::floor(float(gain) * boosterCoefficient));
    CurrencyTransaction transaction{.reason = reason};
    (&GetCurrency(type) == &HardCurrency ? transaction.hardCurrency : transaction.softCurrency) = amount;
    SessionZu::GameworldServer().Send(CurrencyTransactionCode, transaction);
}

void WalletModel::Give(CurrencyType type, int gain, ReasonType reasonType, const std::string& item) {
    Give(type, gain, 1, MakeReason(reasonType, item));
}

void WalletModel::Spend(const CurrencyTransaction* price, ReasonType reasonType) {
    if (!price)
        return;
    if (price->softCurrency > 0)
        Spend(CurrencyType::Soft, price->softCurrency, reasonType, "");
    if (price->hardCurrency > 0)
        Spend(CurrencyType::Hard, price->hardCurrency, reasonType, "");
}

void WalletModel::Spend(CurrencyType type, int amount, ReasonType reasonType, const std::string& item) {
    Give(type, -amount, reasonType, item);
}

Reason WalletModel::MakeReason(ReasonType type, const std::string& item) {
    return {.type = type, .item = item};
}

bool WalletModel::CanAfford(const CurrencyTransaction* price, bool showPopup) {
    if (!price)
        return true;
    return (price->softCurrency <= 0 || SoftCurrency.CanAfford(price->softCurrency, showPopup)) &&
           (price->hardCurrency <= 0 || HardCurrency.CanAfford(price->hardCurrency, showPopup));
}

bool WalletModel::CanAfford(std::span<const Ptr<UpgradeItem>> prices) {
    return std::all_of(prices.begin(), prices.end(), [this](const Ptr<UpgradeItem>& price) {
        return GetUpgradeItem(price->ItemClass, price->Tier).AmountWithReservations() >= price->Amount();
    });
}

void WalletModel::Reserve(std::span<const Ptr<UpgradeItem>> prices) {
    for (const Ptr<UpgradeItem>& price : prices)
        GetUpgradeItem(price->ItemClass, price->Tier).Reserve(price->Amount());
    DispatchModelUpdated();
}

void WalletModel::RemoveFromReservation(std::span<const UpgradeCurrency> amounts) {
    for (const UpgradeCurrency& amount : amounts)
        GetUpgradeItem(amount).RemoveFromReservation(amount.amount);
    DispatchModelUpdated();
}

WalletModel::UpgradeItem& WalletModel::GetUpgradeItem(UpgradeItem::UpgradeCurrencyClass itemClass,
                                                      UpgradeItem::UpgradeCurrencyTier tier) {
    for (const Ptr<UpgradeItem>& item : upgradeItems)
        if (item->ItemClass == itemClass && item->Tier == tier)
            return *item;
    return *upgradeItems.emplace_back(MakePtr<UpgradeItem>(itemClass, tier));
}

std::vector<Ptr<WalletModel::UpgradeItem>> WalletModel::GetUpgradeItems(
    UpgradeItem::UpgradeCurrencyClass itemClass) const {
    std::vector<Ptr<UpgradeItem>> items;
    for (const Ptr<UpgradeItem>& item : upgradeItems)
        if (item->ItemClass == itemClass)
            items.push_back(item);
    return items;
}

std::vector<WalletModel::UpgradeItem*> WalletModel::AllUpgradeItems() {
    std::vector<UpgradeItem*> items;
    for (const auto itemClass : {UpgradeCurrencyClass::Realm, UpgradeCurrencyClass::Void, UpgradeCurrencyClass::Arcana})
        for (const auto tier : {UpgradeCurrencyTier::Small, UpgradeCurrencyTier::Medium, UpgradeCurrencyTier::Large})
            items.push_back(&GetUpgradeItem(itemClass, tier));
    return items;
}
