#include "records/events/EventInfo.h"

#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "platform/base/Format.h"

using namespace Kavrin::Util::BaseLib;

std::int64_t EventInfo::Now() { return TimeUtils::ToEpochTimestamp(NTime::UtcNow()); }

bool EventInfo::IsActive() const { return Now() < endTimestamp; }

EventPhase EventInfo::CurrentPhase() const {
    const std::int64_t now = Now();
    return now < startTimestamp ? EventPhase::Announcement : now < endTimestamp ? EventPhase::InProgress : EventPhase::Finished;
}

std::int64_t EventInfo::CurrentPhaseEndTimestamp() const {
    const std::int64_t now = Now();
    if (now < startTimestamp)
        return startTimestamp;
    return claimTimestamp && now >= endTimestamp ? *claimTimestamp : endTimestamp;
}

bool EventInfo::IsFinished() const { return Now() >= claimTimestamp.value_or(endTimestamp); }

std::string EventInfo::TypeName() const { return ToInvariantText(typeId); }
