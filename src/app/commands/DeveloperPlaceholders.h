#pragma once

#include "engine/components/BehaviourProxy.h"
#include "engine/singletons/GenericSingleton.h"
#include "records/store/TokenOffer.h"

// Names that developers' scenes and scripts may use; the game has nothing behind them.

// Would show where a tester touches the screen.
class DisplayUserClick final : public Component {
public:
    static constexpr bool IsEnabledByDefault = false;

    static void Initialize() {}
    static void Enable();
    static void Disable();

    REFLECTED(DisplayUserClick);
};

class FPSPerformances final : public Component {
    REFLECTED(FPSPerformances);
};

class DummyMethodsDoNotTouch final : public Component {
    REFLECTED(DummyMethodsDoNotTouch);
};

struct IPodHandler {
    static constexpr bool Active = false;
};

struct DiskSpaceChecker {
    static void CheckFreeDiskSpace() {}
};

// A store that sells nothing.
class DummyPaymentProviderZu final : public Kavrin::Util::Singleton::GenericSingleton<DummyPaymentProviderZu> {
public:
    using TokenOffer = Kavrin::Payments::TokenOffer;

    std::vector<Ptr<TokenOffer>> TokenOffers;

    // May be none.
    Ptr<TokenOffer> GetTokenOfferForIdentifier(const std::string& identifier) const;
    void Purchase(const std::string& /*productId*/, int /*amount*/, const std::string& /*price*/,
                  const std::string& /*currency*/) {}
};
