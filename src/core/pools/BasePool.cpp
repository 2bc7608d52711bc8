/*
 * Logs the exception being handled, so it is meant for catch blocks.
 */
#include "core/pools/BasePool.h"

#include "platform/base/Log.h"

namespace Kavrin::Util::BaseLib::PoolDetail {

void ReportFailedAction() { EngineLog::CurrentException(); }

} // namespace Kavrin::Util::BaseLib::PoolDetail
