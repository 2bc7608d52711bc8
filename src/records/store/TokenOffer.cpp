#include "records/store/TokenOffer.h"

#include "platform/base/Text.h"

namespace Kavrin::Payments {

static int PremiumIn(const std::map<std::string, int>& items) {
    const auto found = items.find("Premium");
    return found == items.end() ? 0 : found->second;
}

bool TokenOffer::HasPrice() const {
    return !IsWhiteSpace(Price);
}

int TokenOffer::PremiumCurrencyAmount() const {
    return PremiumIn(Items);
}

int TokenOffer::OldPremiumCurrencyAmount() const {
    return PremiumIn(OldItems);
}

int TokenOffer::CompareTokenPackagesByOrder(const Ptr<TokenOffer>& a, const Ptr<TokenOffer>& b) {
    if (!a || !b)
        return int(bool(a)) - int(bool(b));
    return (a->Index > b->Index) - (a->Index < b->Index);
}

} // namespace Kavrin::Payments
