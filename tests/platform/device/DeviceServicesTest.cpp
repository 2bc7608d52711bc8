#include "platform/app/EngineHost.h"
#include "platform/base/Reflect.h"
#include "platform/device/services/CrashReports.h"
#include "platform/device/services/GameServices.h"
#include "platform/device/services/InstallAttribution.h"
#include "platform/device/services/PushMessages.h"
#include "platform/device/services/RewardedVideos.h"
#include "platform/device/services/SocialNetwork.h"
#include "platform/device/services/WebView.h"

#include <gmock/gmock.h>

namespace {

std::vector<std::string> answers;

class Tracker final : public Component {
public:
    void Failed(std::string) { answers.push_back("attribution"); }

    REFLECTED(Tracker);
};

DESCRIBE(Tracker) {
    type.Base<Component>().Method<&Tracker::Failed>("Failed");
}

// Callers wait without a time limit: whatever they ask is answered, once, in the next frame.
TEST(DeviceServices, AnswerOnceAlsoWhereTheyAreMissing) {
    EngineHost host({});
    const Callback<void(bool)> refused = [](bool success) { answers.push_back(success ? "yes" : "no"); };
    const SocialNetwork::Answer failed = [](const SocialNetwork::Result& result) {
        answers.push_back(result.error.empty() ? "yes" : "network");
    };
    SceneObject::Create("Tracker")->AddComponent<Tracker>();

    GameServices::Get().SignIn(refused);
    GameServices::Get().ReportProgress("goals", 100, refused);
    PushMessages::Get().CheckDependencies(refused);
    SocialNetwork::Get().Initialize([] { answers.push_back("ready"); });
    SocialNetwork::Get().LogIn({"email"}, failed);
    SocialNetwork::Get().Request("me", SocialNetwork::Method::Get, {}, failed);
    InstallAttribution::Get().LoadConversionData("Tracker", "Loaded", "Failed");
    const Ptr<RewardedVideoAd> video = RewardedVideos::Get().Create("lives", {});
    video->DidFail().Add([](const std::string&) { answers.push_back("video"); });
    video->Load();
    const Ptr<WebView> page = WebViews::Get().Create();
    page->loadCompleted = [](bool, const std::string&) { answers.push_back("page"); };
    page->Load("https://example.com");
    WebViews::Get().Create()->Load("https://example.com"); // gone before it could answer

    EXPECT_THAT(answers, testing::ElementsAre());
    host.Step(3);
    EXPECT_THAT(answers,
                testing::ElementsAre("no", "no", "no", "ready", "network", "network", "attribution", "video", "page"));
    EXPECT_TRUE(SocialNetwork::Get().IsInitialized());
    EXPECT_THROW(video->Show(), InvalidOperationException);
}

class SignedIn final : public GameServices {
public:
    bool IsSignedIn() const override { return true; }
};

TEST(DeviceServices, CanBeReplaced) {
    EXPECT_FALSE(GameServices::Get().IsSignedIn());
    GameServices::Set(MakePtr<SignedIn>());
    EXPECT_TRUE(GameServices::Get().IsSignedIn());
}

} // namespace
