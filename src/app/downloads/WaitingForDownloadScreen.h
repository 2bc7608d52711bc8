#pragma once

#include "content/batches/BatchFetcher.h"
#include "engine/components/BehaviourProxy.h"

class NGroup;
class NProgressBar;
class Screenshot;
class UILabel;

// Shows how a download goes that the game can't do without, and tries again for as long as it fails. It comes with the scene
// "Download":
//
//     WaitingForDownloadScreen::Show(fetcher, Bind(...));   // then open the scene
class WaitingForDownloadScreen final : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher {
public:
    static constexpr int RetryCount = 3; // before the player is asked

    // Starts the download. One at a time.
    static void Show(const Ptr<BatchFetcher>& fetcher, Action onComplete, const Ref<Screenshot>& backdrop = nullptr);

protected:
    void HandleStart() override;
    void HandleUpdate() override;
    void HandleDestroy() override;

private:
    void ShowProgress(float share);
    void OnFinished();
    void OnFailed();
    void AskForRetry();
    void Clear();
    static void UnloadUnneededBundles();

    Ref<NProgressBar> progress;
    Ref<UILabel> progressLabel;
    Ref<NGroup> myComponent;
    int tryCount = 0;

    inline static Ptr<BatchFetcher> currentFetcher;
    inline static Action onCompleteAction;
    inline static Ref<Screenshot> currentScreenshot;

    REFLECTED(WaitingForDownloadScreen);
};
