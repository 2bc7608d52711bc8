#include "core/delegates/NDelegateSafeSubscriber.h"

#include "platform/base/Exception.h"

namespace Kavrin::Util::BaseLib {

void NDelegateSafeSubscriber::UnsubscribeAll() {
    for (const auto& unsubscribe : std::exchange(delegateSubscriptions, {}))
        unsubscribe();
}

void NDelegateSafeSubscriber::RequireDelegateBase(bool isOne) {
    if (!isOne)
        throw ArgumentException("Because of implementation, all INDelegates that are passed to NDelegateSafeSubscriber "
                                "have to extend NDelegateBase or NOrderedDelegateBase");
}

void NDelegateSafeSubscriber::RequireOrderedDelegateBase(bool isOne) {
    if (!isOne)
        throw ArgumentException("Because of implementation, all INOrderedDelegate that are passed to "
                                "NDelegateSafeSubscriber have to extend NOrderedDelegateBase");
}

} // namespace Kavrin::Util::BaseLib
