#include "analytics/tracking/CommonEventParamsTX.h"

#include "analytics/tracking/TXAnalytics.h"
#include "platform/scene/SceneManager.h"
#include "ui/components/NComponent.h"
#include "ui/popups/PopupManager.h"

// From the bottom up: "ShopPopup,AlertPopup".
static std::string NamesOfOpenPopups() {
    const PopupManager& popups = PopupManager::Instance();
    std::string names;
    if (!popups.IsAnyPopupOpened())
        return names;
    for (const Ref<NComponent>& popup : popups.OpenedPopups())
        names += (popup ? popup->Name() : "(destroyed)") + ",";
    names.pop_back();
    return names;
}

void CommonEventParamsTX::AddMandatoryParamsImpl(std::vector<Kavrin::Analytics::EventParam>& parameters) {
    CommonEventParams::AddMandatoryParamsImpl(parameters);
    parameters.emplace_back("tracking_session_id", TXAnalytics::TrackingSessionId);
    parameters.emplace_back("sceneName", SceneManager::Active().Name());
    if (std::string names = NamesOfOpenPopups(); !names.empty())
        parameters.emplace_back("popups", std::move(names));
}
