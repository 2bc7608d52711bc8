#include "app/startup/InterfaceHooks.h"

#include "content/batches/AssetBundlesZu.h"
#include "engine/resources/NResources.h"
#include "home/settings/SettingsPopup.h"
#include "menu/ApplicationTX.h"
#include "menu/header/Header.h"
#include "menu/header/MenuBackdrop.h"
#include "menu/scenes/SceneManagerTX.h"
#include "online/channel/SocketIOSession.h"
#include "online/models/TutorialModel.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/SceneObject.h"
#include "settings/localization/NLocalization.h"
#include "store/promotion/CrossPromoPopup.h"
#include "ui/audio/AudioInitializer.h"
#include "ui/navigation/BackButtonNavigationTX.h"
#include "ui/popups/AlertPopupUtil.h"
#include "ui/popups/PopupController.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/SpinnerPopup.h"
#include "ui/render/atlas/UIAtlas.h"

using Kavrin::Torvane::Navigation;
using Kavrin::Torvane::ScenesTX;
using Kavrin::Util::EngineLib::NResources;

// Runs an action when its object goes, however that comes about.
class EndNotice final : public Component {
public:
    std::function<void()> action;

protected:
    void HandleDestroy() override {
        Component::HandleDestroy();
        if (!FrameLoop::IsQuitRequested())
            action();
    }

    REFLECTED(EndNotice);
};
DESCRIBE(EndNotice) { type.Base<Component>(); }

static void ShowConnectionAlert(const std::string& messageKey, const std::string& buttonKey, const std::string& titleKey,
                                Callback<void()> closed) {
    AlertPopupInfo info = AlertPopupInfo::OkPopup;
    info.Title = NLocalization::Get(titleKey);
    info.Message = NLocalization::Get(messageKey);
    info.ConfirmButtonString = NLocalization::Get(buttonKey);
    info.ImageURL = "no_signal";
    info.ImageAtlas = NResources::Load<UIAtlas>("Atlases/NewUIAtlas");
    if (const Ref<AlertPopup> alert = AlertPopup::Show(info, nullptr, MenuBackdrop::Blurred())) {
        PopupManager::Instance().KeepOnTop(alert->MyComponent()); // only its answer leads on
        alert->GetSceneObject().AddComponent<EndNotice>()->action = closed;
    } else {
        closed();
    }
}

static void ShowSpinner() {
    const Ref<SpinnerPopup> spinner = SpinnerPopup::Show();
    // The loading screen's own ball turns already, and nothing can be pressed there.
    if (SceneManager::Active().Name() == ScenesTX::Root().SceneName())
        spinner->MyComponent()->SetVisible(false);
}

void ConnectInterface() {
    SocketIOSession::GetHooks() = {.showSpinner = &ShowSpinner,
                                   .hideSpinner = [] { SpinnerPopup::Hide(); },
                                   .showAlert = &ShowConnectionAlert};
    Header::GetHooks() = {.showSettings = &SettingsPopup::Show, .showCrossPromotion = &CrossPromoPopup::Show};
    AlertPopupUtil::Backdrop() = [] { return MenuBackdrop::Blurred(); };
    PopupController::GetHooks() = {
        .isOnMainScene = [] { return SceneManager::Active().Name() == ScenesTX::MainMenu().SceneName(); },
        .isTutorialFinished = [] { return TutorialModel::Instance().AllTutorialsFinished(); }};
    AudioInitializer::IsFirstRunFetched = [] {
        return AssetBundlesZu::Instance().FetcherFirstRun().FetchingStatus() == BatchFetcher::Status::FinishedSuccessfully;
    };
    // The tab bar only while there is a step to go back.
    BackButtonNavigationTX::WantsTheKey() = [](const NComponent& component) {
        const auto* const navigation = dynamic_cast<const Navigation*>(&component);
        return !navigation || !navigation->Breadcrumbs.empty();
    };
}
