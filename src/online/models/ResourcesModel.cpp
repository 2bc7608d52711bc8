#include "online/models/ResourcesModel.h"

#include "online/channel/SocketIOSession.h"
#include "records/LoginRecords.h"

std::map<CurrencyType, std::int64_t>& ResourcesModel::CurrenciesAmount() {
    static auto& amounts = *new std::map<CurrencyType, std::int64_t>;
    return amounts;
}

std::int64_t ResourcesModel::Amount(CurrencyType type) {
    const auto found = CurrenciesAmount().find(type);
    return found == CurrenciesAmount().end() ? 0 : found->second;
}

void ResourcesModel::Initialize(const LoginResponse& response) {
    UpdateCurrencies(response.currencies);
    SocketIOSession::Instance().Subscribe(MessageEvents::UpdateCurrencies,
                                          Bind<&ResourcesModel::OnUpdateCurrenciesReceived>(this));
}

void ResourcesModel::OnUpdateCurrenciesReceived(const std::string& json) {
    UpdateCurrencies(ReadJson<Currencies>(json));
}

void ResourcesModel::UpdateCurrencies(const std::optional<Currencies>& currencies) {
    if (!currencies)
        return;
    SetGemsAmount(currencies->gems);
    SetCoinsAmount(currencies->coins);
    Dispatch(ResourcesChanged);
}

void ResourcesModel::Add(CurrencyType type, std::int64_t amount) {
    CurrenciesAmount()[type] += amount;
    Dispatch(ResourcesChanged);
}

void ResourcesModel::Remove(CurrencyType type, std::int64_t amount) {
    Add(type, -amount);
}
