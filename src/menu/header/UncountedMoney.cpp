#include "menu/header/UncountedMoney.h"

#include "menu/header/Header.h"

void UncountedMoney::Hold(CurrencyType type, std::int64_t amount) {
    Release();
    const Ref<Header> header = Header::Instance();
    if (!header)
        return;
    place = type == CurrencyType::Gems ? header->FlyingGemsTarget : header->FlyingCoinsTarget;
    held = int(amount);
    place->SetIncomingAmount(place->IncomingAmount() + held);
}

void UncountedMoney::Release() {
    if (const Ref<FlyingCurrencyTargetDummy> counted = std::exchange(place, nullptr))
        counted->SetIncomingAmount(counted->IncomingAmount() - held);
}
