#pragma once

#include "online/models/GameModel.h"
#include "records/Currencies.h"

#include <map>
#include <optional>
#include <string>

// The player's coins and gems.
class ResourcesModel final : public GameModel<ResourcesModel> {
public:
    inline static const EventType ResourcesChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType();

    // They read 0 before the first login, and keep their values until the next one.
    static std::map<CurrencyType, std::int64_t>& CurrenciesAmount();
    std::int64_t CoinsAmount() const { return Amount(CurrencyType::Coins); }
    std::int64_t GemsAmount() const { return Amount(CurrencyType::Gems); }
    // Tell nobody.
    void SetCoinsAmount(std::int64_t value) { CurrenciesAmount()[CurrencyType::Coins] = value; }
    void SetGemsAmount(std::int64_t value) { CurrenciesAmount()[CurrencyType::Gems] = value; }

    void Initialize(const LoginResponse& response) override;
    void OnUpdateCurrenciesReceived(const std::string& json);

    // For every answer that carries the amounts. None changes nothing.
    void UpdateCurrencies(const std::optional<Currencies>& currencies);
    bool HasEnough(CurrencyType type, std::int64_t requiredAmount) const { return Amount(type) >= requiredAmount; }
    void Add(CurrencyType type, std::int64_t amount);
    void Remove(CurrencyType type, std::int64_t amount);

private:
    static std::int64_t Amount(CurrencyType type);
};
