#include "EngineTest.h"

#include "engine/notifications/DeepLinkManager.h"
#include "engine/notifications/NativeNotificationManager.h"
#include "engine/notifications/NativeShare.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/Folders.h"
#include "platform/device/services/PushMessages.h"
#include "platform/input/Clipboard.h"
#include "platform/scene/FrameLoop.h"

using testing::ElementsAre;

namespace {

// The folders are chosen before the engine starts.
struct OwnFolders {
    ScratchFolders folders;
};
class Notifications : OwnFolders, public EngineTest {};

class TestMessages final : public PushMessages {
public:
    void CheckDependencies(Answer answer) override {
        AnswerInNextFrame([answer] { answer(true); });
    }
    void SubscribeToTopic(const std::string& topic, Answer answer) override {
        topics.push_back(topic);
        AnswerInNextFrame([answer] { answer(true); });
    }
    void RequestPermission() override { ++requests; }

    std::vector<std::string> topics;
    int requests = 0;
};

TEST_F(Notifications, PermissionIsAskedForOnceMessagesWork) {
    const auto messages = MakePtr<TestMessages>();
    PushMessages::Set(messages);
    NativeNotificationManager& manager = NativeNotificationManager::Instance();
    manager.RequestPermissionForSendingPushNotifications();
    Step(3);
    EXPECT_THAT(messages->topics, ElementsAre("All"));
    EXPECT_EQ(messages->requests, 1);
    EXPECT_EQ(manager.DeviceToken(), "");
    messages->TokenReceived().Tell("token");
    EXPECT_EQ(manager.DeviceToken(), "token");
    EXPECT_EQ(AndroidNotificationManager().DeviceToken(), "token"); // as in a later run
}

TEST_F(Notifications, WithoutTheServiceNothingIsAskedAndNothingFails) {
    NativeNotificationManager& manager = NativeNotificationManager::Instance();
    manager.RequestPermissionForSendingPushNotifications();
    manager.ScheduleLocalNotification({.Id = 1, .Title = "Come back", .Seconds = 60});
    Step(3);
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
    EXPECT_EQ(log.Count(LogLevel::Error) + log.Count(LogLevel::Exception), 0);
}

TEST_F(Notifications, SharedTextsCanBePasted) {
    EXPECT_FALSE(NativeShare::ShareText("Beat me!\n\n", "https://example.com/?a=1&b=2", "Title"));
    EXPECT_EQ(Clipboard::Text(), "Beat me!\n\nhttps://example.com/?a=1&b=2");
}

TEST_F(Notifications, TheOpeningLinkIsGivenOnceForEachReturnToTheGame) {
    DeviceFacts::Set({.activationPath = "pvp/"});
    DeepLinkManager& links = DeepLinkManager::Instance();
    EXPECT_EQ(links.GetAndClearPath(), "pvp/");
    EXPECT_EQ(links.GetAndClearPath(), "");
    DeviceFacts::Set({.activationPath = "shop"});
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
    EXPECT_EQ(links.GetAndClearPath(), "shop");
}

TEST_F(Notifications, LinksAreTakenApart) {
    struct Case {
        const char* url;
        const char* path;
        const char* source;
        const char* medium;
        const char* campaign;
        const char* viralId;
    };
    const Case cases[] = {
        {"game://h/a/b?utm_source=fb&UTM_MEDIUM=ad", "h/a/", "fb", "ad", "unknown", ""},
        {"game://h/a?viral_id=12", "h/a", "", "", "", "12"},
        {"https://me@Host.com:80/?utm_source=a+b%2Bc%4&utm_medium=x=y", "host.com", "a b+c%4", "", "unknown", ""},
        {"game://h", "h", "", "", "", ""},
        // The rest of a broken link doesn't count.
        {"game://other?utm_source=1&utm_source=2", "other", "before", "before", "before", "before"},
        {"no address", "before", "before", "before", "before", "before"},
    };
    DeepLinkManager& links = DeepLinkManager::Instance();
    for (const Case& expected : cases) {
        links.SetPath("before");
        links.Source = links.Medium = links.Campaign = links.ViralId = "before";
        EXPECT_TRUE(SceneObject::SendMessage("DeepLinkManager", "OnGetDeepLinkComplete", expected.url));
        EXPECT_EQ(links.GetAndClearPath(), expected.path) << expected.url;
        EXPECT_EQ(links.Source, expected.source) << expected.url;
        EXPECT_EQ(links.Medium, expected.medium) << expected.url;
        EXPECT_EQ(links.Campaign, expected.campaign) << expected.url;
        EXPECT_EQ(links.ViralId, expected.viralId) << expected.url;
    }
}

TEST_F(Notifications, MessagesReachEveryListener) {
    static std::vector<std::string> received;
    DeepLinkManager& links = DeepLinkManager::Instance();
    const DeepLinkManager::RemoteNotificationAction note = [](const std::string& data) { received.push_back(data); };
    links.RegisterActionForRemoteNotification([](const std::string&) { throw Exception("broken"); });
    links.RegisterActionForRemoteNotification(note);
    links.RegisterActionForRemoteNotification(note);
    SceneObject::SendMessage("DeepLinkManager", "OnDidReceiveRemoteNotification", "1");
    links.UnregisterActionForRemoteNotification(note);
    SceneObject::SendMessage("DeepLinkManager", "OnDidReceiveRemoteNotification", "2");
    EXPECT_THAT(received, ElementsAre("1", "1", "2"));
}

} // namespace
