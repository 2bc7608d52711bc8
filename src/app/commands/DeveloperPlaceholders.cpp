#include "app/commands/DeveloperPlaceholders.h"

#include "engine/debug/Commands.h"
#include "platform/device/Preferences.h"

static constexpr const char* RedDotKey = "UserTestingRedDot";

DESCRIBE(DisplayUserClick) {
    type.Base<Component>();
    type MEMBER_COMMANDS(DisplayUserClick, Enable, Disable);
}

DESCRIBE(FPSPerformances) {
    type.Mark<ExecutableAttribute>(ExposeAccessor::Public).Base<Component>();
}

DESCRIBE(DummyMethodsDoNotTouch) {
    type.Base<Component>();
}

void DisplayUserClick::Enable() {
    Preferences::SetInt(RedDotKey, 1);
}

void DisplayUserClick::Disable() {
    Preferences::SetInt(RedDotKey, 0);
}

Ptr<Kavrin::Payments::TokenOffer>
DummyPaymentProviderZu::GetTokenOfferForIdentifier(const std::string& identifier) const {
    for (const Ptr<TokenOffer>& offer : TokenOffers)
        if (offer->ProductId == identifier)
            return offer;
    return nullptr;
}
