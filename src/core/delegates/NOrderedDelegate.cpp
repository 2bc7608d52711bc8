#include "core/delegates/NOrderedDelegate.h"

#include "platform/base/Exception.h"

namespace Kavrin::Util::BaseLib {

void NOrderedDelegateBase::ThrowOtherOrder(int requested, int held) {
    throw InvalidOperationException("Trying to subscribe same handler with different order (" +
                                    std::to_string(requested) + ") than it is already subscribed (" +
                                    std::to_string(held) + ")");
}

} // namespace Kavrin::Util::BaseLib
