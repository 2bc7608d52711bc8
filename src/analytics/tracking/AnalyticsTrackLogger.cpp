/*
 * Turns an event's parameters into text grouped by type, and finds the tracker method that is
 * running. AppendParameters asks GetParamType about each key and writes those of the wanted type,
 * so a full text takes one call for each type.
 */
#include "analytics/tracking/AnalyticsTrackLogger.h"

#include "analytics/tracking/CommonEventParams.h"
#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"
#include "core/logger/StackTraceUtil.h"
#include "net/catalogue/Event.h"

namespace Kavrin::Analytics {

AnalyticsTrackLogger::ParamType AnalyticsTrackLogger::GetParamType(const std::string& key) {
    CommonEventParams& common = CommonEventParams::Instance();
    // Mandatory is asked first, so a key that is in both sets counts as mandatory.
    if (common.IsMandatoryParameter(key))
        return ParamType::Mandatory;
    return common.IsAppStartParameter(key) ? ParamType::AppStart : ParamType::Custom;
}

std::string AnalyticsTrackLogger::GetParamsHeaderForMessage(ParamType type) {
    switch (type) {
    case ParamType::Mandatory:
        return "Mandatory params: {";
    case ParamType::AppStart:
        return "AppStart params: {";
    case ParamType::Custom:
        return "Custom params: {";
    }
    return "Params: {";
}

void AnalyticsTrackLogger::AppendParameters(std::string& text, const Event& event, ParamType type) {
    bool isFirst = true;
    for (const Event::Pair& pair : event.pairs) {
        const std::string key = pair.key.value_or("");
        if (GetParamType(key) != type)
            continue;
        // The header is written only with the first match, and isFirst then also tells whether a
        // closing brace is due.
        text += isFirst ? "\n" + GetParamsHeaderForMessage(type) : ", ";
        text += "\"" + key + "\":\"" + pair.value.value_or("") + "\"";
        isFirst = false;
    }
    if (!isFirst)
        text += "}";
}

static bool IsTracker(const std::string& typeName) {
    // The base class itself doesn't count; otherwise its own frames would hide the tracker that
    // called it.
    const Type* type = TypeRegistry::Find(typeName);
    const Type& trackers = TypeOf<KavrinAnalyticsTrackerBase>();
    return type && type != &trackers && type->DerivesFrom(trackers);
}

// Takes the first tracker among at most ten frames, or nothing when none of them belongs to one.
std::optional<std::string> AnalyticsTrackLogger::GetTrackerMethodName() {
    constexpr int MostFrames = 10;
    for (const StackFrame& frame : Util::Logger::StackTraceUtil::GetCurrentExecutionStackTrace(0, MostFrames).Resolve())
        if (IsTracker(frame.typeName))
            return frame.methodName;
    return std::nullopt;
}

} // namespace Kavrin::Analytics
