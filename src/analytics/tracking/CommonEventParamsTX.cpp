#include "analytics/tracking/CommonEventParamsTX.h"

#include "analytics/tracking/TXAnalytics.h"
#include "platform/scene/SceneManager.h"

void CommonEventParamsTX::AddMandatoryParamsImpl(std::vector<Kavrin::Analytics::EventParam>& parameters) {
    CommonEventParams::AddMandatoryParamsImpl(parameters);
    parameters.emplace_back("tracking_session_id", TXAnalytics::TrackingSessionId);
    parameters.emplace_back("sceneName", SceneManager::Active().Name());
}
