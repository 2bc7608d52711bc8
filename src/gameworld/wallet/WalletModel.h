#pragma once

#include "gameworld/wallet/UserResources.h"
#include "net/catalogue/ProtoObject.h"
#include "net/catalogue/ReasonType.h"
#include "online/models/GameModel.h"

#include <span>

namespace Kavrin::Communication {
struct CurrencyTransaction;
struct Reason;
struct Wallet;
} // namespace Kavrin::Communication

// What the player owns in the game world of the binary protocol. The game never connects to it, so everything here stays
// 0; coins and gems are in ResourcesModel.
class WalletModel final : public GameModel<WalletModel> {
public:
    using CurrencyType = Kavrin::Communication::CurrencyType;
    using CurrencyTransaction = Kavrin::Communication::CurrencyTransaction;
    using Reason = Kavrin::Communication::Reason;
    using ReasonType = Kavrin::Communication::ReasonType;
    using UpgradeCurrency = Kavrin::Communication::UpgradeCurrency;
    using CurrencyResource = Kavrin::UserResourceManagement::CurrencyResource;
    using UpgradeItem = Kavrin::UserResourceManagement::UpgradeItem;

    CurrencyResource SoftCurrency{CurrencyType::Soft};
    CurrencyResource HardCurrency{CurrencyType::Hard};
    std::int64_t GoldCapTimeReset = 0; // server's time
    int GoldCapRemaining = 0;          // soft currency that can still be earned today

    using GameModel::Subscribe;
    void Subscribe() override;
    void Clear() override;
    void Update(const Kavrin::Communication::Wallet& wallet);

    // Throw for other types than soft and hard.
    CurrencyResource& GetCurrency(CurrencyType type);
    // The amounts change when the server tells them.
    void Give(CurrencyType type, int gain, float boosterCoefficient, const Reason& reason);
    void Give(CurrencyType type, int gain, ReasonType reasonType, const std::string& item);
    void Spend(const CurrencyTransaction* price, ReasonType reasonType);
    void Spend(CurrencyType type, int amount, ReasonType reasonType, const std::string& item);
    static Reason MakeReason(ReasonType type, const std::string& item);

    bool CanAfford(const CurrencyTransaction* price, bool showPopup);
    bool CanAfford(std::span<const Ptr<UpgradeItem>> prices);
    void Reserve(std::span<const Ptr<UpgradeItem>> prices);
    void RemoveFromReservation(std::span<const UpgradeCurrency> amounts);

    // Made when it is missing.
    UpgradeItem& GetUpgradeItem(UpgradeItem::UpgradeCurrencyClass itemClass, UpgradeItem::UpgradeCurrencyTier tier);
    UpgradeItem& GetUpgradeItem(const UpgradeCurrency& message) { return GetUpgradeItem(message.upgradeClass, message.tier); }
    std::vector<Ptr<UpgradeItem>> GetUpgradeItems(UpgradeItem::UpgradeCurrencyClass itemClass) const;
    std::vector<UpgradeItem*> AllUpgradeItems();

private:
    void OnWallet(int handlerCode, const Kavrin::Communication::ProtoObject& message);

    std::vector<Ptr<UpgradeItem>> upgradeItems;
};
