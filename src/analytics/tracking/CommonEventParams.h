#pragma once

#include "analytics/tracking/EventParam.h"
#include "engine/singletons/GenericSingleton.h"

#include <optional>
#include <unordered_set>

namespace Kavrin::Analytics {

// What events have in common. The start-up registers the game's own.
class CommonEventParams : public Util::Singleton::GenericSingleton<CommonEventParams> {
public:
    virtual ~CommonEventParams() = default;

    // What every event tells.
    void AddMandatoryParams(std::vector<EventParam>& parameters);
    // Whether any event has told it so far.
    bool IsMandatoryParameter(const std::string& key) const { return mandatoryParamsKeys.contains(key); }

    // What events about the start of the game tell. These stay the same until the process ends.
    const std::vector<EventParam>& AppStartParams();
    bool IsAppStartParameter(const std::string& key);
    // Tells the runs of the game apart.
    const EventParam& AnalyticsUniqueId();

protected:
    virtual void AddMandatoryParamsImpl(std::vector<EventParam>& parameters);
    virtual std::string DeviceId() const;
    virtual std::vector<EventParam> CreateAppStartParams();

private:
    std::unordered_set<std::string> mandatoryParamsKeys;
    std::optional<EventParam> analyticsUniqueIdEventParam;
    std::optional<std::vector<EventParam>> appStartParams;
    std::unordered_set<std::string> appStartParamsKeys;
};

} // namespace Kavrin::Analytics
