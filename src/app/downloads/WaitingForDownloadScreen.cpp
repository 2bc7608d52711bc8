#include "app/downloads/WaitingForDownloadScreen.h"

#include "content/bundles/AssetBundleManager.h"
#include "content/downloads/ThreadedDownloadManager.h"
#include "core/logger/NLog.h"
#include "settings/localization/NLocalization.h"
#include "settings/modules/OptionalModulesSettingsZU.h"
#include "ui/components/NGroup.h"
#include "ui/controls/bars/NProgressBar.h"
#include "ui/effects/FadeAnimator.h"
#include "ui/popups/AlertPopupUtil.h"
#include "ui/popups/Screenshot.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(WaitingForDownloadScreen) {
    type.Base<BehaviourProxyEventDispatcher>()
        PRIVATE_FIELDS(WaitingForDownloadScreen, progress, progressLabel);
}

void WaitingForDownloadScreen::Show(const Ptr<BatchFetcher>& fetcher, Action onComplete, const Ref<Screenshot>& backdrop) {
    if (currentFetcher)
        return NLog::Logger().Error("Fetcher already in progress! Returning...");
    NLog::Logger().Info("Opening download scene");
    currentFetcher = fetcher;
    onCompleteAction = std::move(onComplete);
    currentScreenshot = backdrop;
    fetcher->Fetch();
}

void WaitingForDownloadScreen::HandleStart() {
    BehaviourProxyEventDispatcher::HandleStart();
    myComponent = GetComponent<NGroup>();
    myComponent->SetAlpha(0);
    if (currentScreenshot)
        currentScreenshot->FadeOut(0.2f);
    const auto* const modules = dynamic_cast<OptionalModulesSettingsZU*>(&OptionalModulesSettings::Instance());
    if (modules && modules->EnabledUnloadingOfAssetBundles)
        UnloadUnneededBundles();
    FadeAnimator::FadeIn(myComponent, 0.2f);
    ShowProgress(0);
    if (!currentFetcher)
        return NLog::Logger().Error("WTF? Not started download?");
    const Ref<IEventDispatcher> fetcher(currentFetcher.Get());
    SafeSubscribe(fetcher, BatchFetcher::Events::BatchFailed, Bind<&WaitingForDownloadScreen::OnFailed>(this));
    SafeSubscribe(fetcher, BatchFetcher::Events::BatchFinishedSuccessfully, Bind<&WaitingForDownloadScreen::OnFinished>(this));
    ThreadedDownloadManager::Instance().SetPriorityOnAllDownloads(ThreadPriority::High);
    switch (currentFetcher->FetchingStatus()) {
    case BatchFetcher::Status::NotStarted: NLog::Logger().Error("WTF? Not started download?"); break;
    case BatchFetcher::Status::Fetching: break;
    case BatchFetcher::Status::Failed: OnFailed(); break;
    case BatchFetcher::Status::FinishedSuccessfully: OnFinished(); break;
    }
}

void WaitingForDownloadScreen::HandleUpdate() {
    BehaviourProxyEventDispatcher::HandleUpdate();
    if (!currentFetcher || currentFetcher->FetchingStatus() != BatchFetcher::Status::Fetching)
        return;
    const int requested = currentFetcher->RequestedResourcesCount();
    ShowProgress(requested > 0 ? currentFetcher->FetchedResourcesCount() / float(requested) : 0);
}

void WaitingForDownloadScreen::ShowProgress(float share) {
    progress->SetPosition(share);
    progressLabel->SetText(NLocalization::Get("DownloadScreen_DescriptionLabelText", {std::to_string(int(share * 100))}));
}

void WaitingForDownloadScreen::OnFinished() {
    NLog::Logger().Info("Everything downloaded.");
    ShowProgress(1);
    if (onCompleteAction)
        FadeAnimator::FadeOut(myComponent, 0.5f, 0, std::exchange(onCompleteAction, nullptr));
    Clear();
}

void WaitingForDownloadScreen::OnFailed() {
    NLog::Logger().Info("Failed download...");
    if (++tryCount < RetryCount)
        currentFetcher->Fetch();
    else
        AskForRetry();
}

void WaitingForDownloadScreen::AskForRetry() {
    AlertPopupInfo info = AlertPopupInfo::OkPopup;
    info.Title = NLocalization::Get("downloadAssetsScene_FailToDownloadPopup_Title");
    info.Message = NLocalization::Get("downloadAssetsScene_FailToDownloadPopup_Text");
    info.ConfirmButtonString = NLocalization::Get("downloadAssetsScene_FailToDownloadPopup_ButtonText");
    AlertPopupUtil::Show(info, Bind(this, [this](PopupButtonType) {
                             tryCount = 0;
                             if (currentFetcher)
                                 currentFetcher->Fetch();
                         }));
}

void WaitingForDownloadScreen::Clear() {
    if (!currentFetcher)
        return;
    currentFetcher->Unsubscribe(BatchFetcher::Events::BatchFailed, Bind<&WaitingForDownloadScreen::OnFailed>(this));
    currentFetcher->Unsubscribe(BatchFetcher::Events::BatchFinishedSuccessfully, Bind<&WaitingForDownloadScreen::OnFinished>(this));
    currentFetcher = nullptr;
}

void WaitingForDownloadScreen::HandleDestroy() {
    ThreadedDownloadManager::Instance().SetPriorityOnAllDownloads(ThreadPriority::Mid);
    Clear();
    BehaviourProxyEventDispatcher::HandleDestroy();
}

// What only later parts of the game use makes room.
void WaitingForDownloadScreen::UnloadUnneededBundles() {
    auto& bundles = AssetBundleManager::AssetBundles();
    std::erase_if(bundles, [](const auto& entry) {
        const auto& [name, bundle] = entry;
        if (AssetBundleManager::Paths::IsEmbedded(name) || name.starts_with("ftue") || name == "game_mechanics" || !bundle->Bundle())
            return false;
        try {
            bundle->Unload();
        } catch (...) {
            NLog::CurrentFatalError("Failed to unload bundle for " + name);
            return false;
        }
        return true;
    });
}
