#include "store/videos/LocalVideos.h"

#include "settings/deployment/Deployment.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NRoot.h"
#include "ui/controls/NLabel.h"
#include "ui/input/InputEventManager.h"
#include "ui/navigation/BackButtonNavigation.h"
#include "ui/render/text/UILabel.h"

namespace {

// What is shown, above everything else. Neither a touch nor the back key reaches what lies below.
class LocalVideoScreen final : public NRoot {
public:
    void Play(Callback<void()> onEnd) {
        ended = std::move(onEnd);
        block = MouseInputBlock(false);
        BackButtonNavigation::Instance().Register(Ref<NComponent>(this), [](const Ref<NComponent>&) {});
        Count(LocalVideos::Seconds);
    }

protected:
    void HandleDestroy() override {
        BackButtonNavigation::Instance().Unregister(Ref<NComponent>(this));
        NRoot::HandleDestroy();
    }

private:
    void Count(int secondsLeft) {
        if (secondsLeft == 0) {
            Destroy(&GetSceneObject());
            ended();
            return;
        }
        countdown->SetText(std::to_string(secondsLeft));
        InvokeAfterSeconds(1, Bind(this, [this, secondsLeft] { Count(secondsLeft - 1); }));
    }

    Ref<UILabel> countdown;
    Callback<void()> ended;
    MouseInputBlock block;

    REFLECTED(LocalVideoScreen);
};

DESCRIBE(LocalVideoScreen) { type.Base<NRoot>().PrivateField("countdown", &LocalVideoScreen::countdown); }

class LocalVideo final : public RewardedVideoAd {
public:
    void Load() override {
        AnswerInNextFrame(Bind(this, [this] {
            isLoaded = true;
            DidLoad().Tell();
        }));
    }
    bool IsValid() const override { return isLoaded; }
    void Show() override {
        isLoaded = false;
        GuiUtil::InstantiateNComponent(nullptr, "store/videos/local_video").As<LocalVideoScreen>()->Play(Bind(this, [this] {
            DidClose().Tell();
        }));
    }

private:
    bool isLoaded = false;
};

} // namespace

void LocalVideos::Install() {
    if (Deployment::Get().localPort > 0 && !IsSet())
        Set(MakePtr<LocalVideos>());
}

Ptr<RewardedVideoAd> LocalVideos::Create(const std::string&, const RewardData&) { return MakePtr<LocalVideo>(); }
