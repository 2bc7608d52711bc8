#include "core/delegates/NDelegate.h"

#include "core/logger/NLog.h"

namespace Kavrin::Util::BaseLib {

void NDelegateBase::ReportHandlerException() {
    static const NLogger& logger = *new NLogger("NDelegate");
    logger.CurrentFatalError("Exception caught while executing an NDelegate handler");
}

} // namespace Kavrin::Util::BaseLib
