#include "gameworld/login/AbstractLoginController.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"

DESCRIBE(AbstractLoginController) {
    type.Base<BehaviourProxyEventDispatcher>();
}

void AbstractLoginController::HandleStart() {
    OnBeforeStart();
    if (!std::exchange(initialLoginTrackSent, true))
        AnalyticsUtilTracker::SceneChangeEnded(LoginSceneInfo().SceneID(), true);
    loginManager = BuildLoginManager();
    loginManager->BeginLogin();
    OnStartFinished();
}

void AbstractLoginController::HandleDestroy() {
    if (loginManager)
        loginManager->Destroy();
    BehaviourProxyEventDispatcher::HandleDestroy();
}
