#include "core/containers/OrderedList.h"

#include "platform/base/Exception.h"
#include "platform/base/Log.h"

namespace Kavrin::Util::BaseLib::OrderedListDetail {

void ReportFailedSort() { EngineLog::CurrentException(); }

void ThrowModified() {
    throw InvalidOperationException("Collection was modified; enumeration operation may not execute.");
}

void ThrowOutOfRange() { throw ArgumentOutOfRangeException("index"); }

} // namespace Kavrin::Util::BaseLib::OrderedListDetail
