#include "../net/session/Peer.h"

#include "engine/preferences/Storage.h"
#include "engine/startup/AppInitializer.h"
#include "gameworld/accounts/CredentialStore.h"
#include "gameworld/login/AbstractLoginController.h"
#include "gameworld/login/GWLoginNode.h"
#include "gameworld/login/LinkingManager.h"
#include "gameworld/login/ProgressBarController.h"
#include "net/catalogue/GWLoginRequest.h"
#include "net/catalogue/GWLoginResponse.h"
#include "net/catalogue/LinkSNRequest.h"
#include "net/catalogue/OSLoginRequest.h"
#include "net/catalogue/OSLoginResponse.h"
#include "net/catalogue/TypeModel.h"
#include "net/session/HandlerCode.h"
#include "net/session/SerializationStrategyZU.h"
#include "platform/app/EngineHost.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/Folders.h"
#include "platform/device/services/GameServices.h"
#include "settings/application/AppSettings.h"
#include "settings/application/LocationSettings.h"
#include "settings/deployment/Deployment.h"
#include "ui/controls/NLabel.h"
#include "ui/controls/bars/NProgressBar.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/AlertPopup.h"
#include "ui/render/text/UILabel.h"

#include <gmock/gmock.h>

using namespace Kavrin::Communication;
using Kavrin::Util::EngineLib::Storage;
using testing::ElementsAre;

namespace {

// A game that has nothing of its own to ask for.
class PlainLogin final : public AbstractLoginController {
public:
    Ptr<ISerializationStrategy> GetSerializationStrategy() override { return MakePtr<SerializationStrategyZU>(); }
    void DoCustomServerRequests(const GWLoginModel& model) override {
        loginId = model.LoginId;
        CustomServerRequestsFinished();
    }
    void OnLoginDone() override { ++logins; }
    Kavrin::Util::EngineLib::SceneInfo LoginSceneInfo() const override { return {"Login", 1}; }
    LoginManager& Manager() const { return *loginManager; }

    std::int64_t loginId = 0;
    int logins = 0;

    REFLECTED(PlainLogin);
};
DESCRIBE(PlainLogin) {
    type.Base<AbstractLoginController>();
}

struct Player final : GameServices {
    bool IsSignedIn() const override { return true; }
    void SignIn(Answer answer) override {
        AnswerInNextFrame([answer] { answer(true); });
    }
    GameServices::Player GetPlayer() const override { return {"g-1", "Ada", ""}; }
};

class LoginFlowTest : public testing::Test {
protected:
    LoginFlowTest() {
        GameServices::Set(player);
        DeviceFacts facts = DeviceFacts::Find();
        facts.network = NetworkKind::LocalArea;
        DeviceFacts::Set(facts);
        Deployment::Set({});
        Kavrin::Util::AppInitialization::AppInitializer::Start();
        AppSettings::Instance().LoadDynamicSettings = false;
        LocationSettings::Instance().ServerAddress = "127.0.0.1";
        LocationSettings::Instance().ServerPort = loginServer.Port();
    }

    void Begin() {
        login = SceneObject::Create("Login")->AddComponent<PlainLogin>();
        login->Subscribe(LoginEvents::LoginProgressChanged, Bind(&host, [this](PlainLogin::EventArgs& args) {
                             progress.push_back(int(static_cast<const LoginProgressChangedArgs&>(args).LoginProgress));
                         }));
        host.Step(); // past the time in which a return to the game excuses
                     // everything
        host.Step(1, 2);
    }
    std::unique_ptr<Peer> Accept(Listener& listener) {
        std::unique_ptr<Peer> peer;
        if (!host.StepUntil([&] { return (peer = listener.Accept()) != nullptr; }))
            throw std::runtime_error("Nobody has connected.");
        return peer;
    }
    // The next request, and the answer to it.
    template <class Request, class Answer>
    Request Serve(Peer& peer, Answer answer) {
        std::optional<Frame> frame;
        if (!host.StepUntil([&] { return (frame = peer.Read()).has_value(); }))
            throw std::runtime_error("The client says nothing.");
        peer.Write({Response, frame->id, frame->code, Serializer().Serialize(std::move(answer))});
        return *Serializer().Deserialize(ProtoTypeOf<Request>(), frame->payload).template As<Request>();
    }
    OSLoginResponse AnswerOfLoginServer(OSLoginStatus status) const {
        OSLoginResponse answer;
        answer.status = status;
        GameworldInfo world;
        world.address = "127.0.0.1";
        world.port = gameworld.Port();
        answer.gameworld = world;
        answer.availableGameworlds = {world, world};
        return answer;
    }
    static GWLoginResponse AnswerOfGameworld(GWLoginStatus status) {
        GWLoginResponse answer;
        answer.status = status;
        answer.loginId = 77;
        SocialNetworkLoginInfo identity;
        identity.snType = SocialNetworkType::KAVRIN_LOGIN_ID;
        identity.snId = "77";
        identity.validationData = "proof";
        answer.loginInfoList = {identity};
        return answer;
    }
    static std::string AlertText() {
        const auto alerts = FindAll<AlertPopup>();
        return alerts.empty() ? "" : alerts.front()->MessageLabel()->Label()->Text();
    }
    void Confirm() {
        host.Step(5);
        FindAll<AlertPopup>().front()->ConfirmButton()->Dispatch(MouseEvents::OnClick);
    }

    ScratchFolders folders;
    const Ptr<Player> player = MakePtr<Player>();
    Listener loginServer;
    Listener gameworld;
    EngineHost host{EngineHost::Options{}};
    Ref<PlainLogin> login;
    std::vector<int> progress;
};

// The first game world hangs up on him; the second takes him. The next login knows him.
TEST_F(LoginFlowTest, ANewPlayerIsRegisteredAndKnownAfterwards) {
    Begin();
    const auto asNew = Serve<OSLoginRequest>(*Accept(loginServer), AnswerOfLoginServer(OSLoginStatus::REGISTER));
    EXPECT_EQ(asNew.loginInfo->snType, SocialNetworkType::GOOGLE_PLUS);
    EXPECT_EQ(asNew.loginInfo->snId, "g-1");
    Accept(gameworld).reset();
    auto world = Accept(gameworld);
    const auto request = Serve<GWLoginRequest>(*world, AnswerOfGameworld(GWLoginStatus::REGISTRATION_SUCCESS));
    EXPECT_EQ(request.loginInfo->snId, "g-1");
    EXPECT_FALSE(request.trackingInfo->store.empty());
    ASSERT_TRUE(host.StepUntil([&] { return login->logins == 1; }));
    EXPECT_EQ(login->loginId, 77);
    EXPECT_THAT(progress, ElementsAre(0, 1, 2, 3, 4, 5));
    EXPECT_EQ(Storage::Instance().GetStringForKey("LAST_ID"), "77");

    // Whoever is in hears nothing of a lost connection from the login any more.
    world = nullptr;
    host.Step(5);
    EXPECT_EQ(AlertText(), "");

    progress.clear();
    login->Manager().LoginDone = false;
    login->Manager().BeginLogin();
    const auto again = Serve<OSLoginRequest>(*Accept(loginServer), AnswerOfLoginServer(OSLoginStatus::LOGIN));
    EXPECT_EQ(again.loginInfo->snType, SocialNetworkType::KAVRIN_LOGIN_ID);
    EXPECT_EQ(again.loginInfo->snId, "77");
    EXPECT_EQ(again.loginInfo->validationData, "proof");
    world = Accept(gameworld);
    Serve<GWLoginRequest>(*world, AnswerOfGameworld(GWLoginStatus::LOGIN_SUCCESS));
    ASSERT_TRUE(host.StepUntil([&] { return login->logins == 2; }));
    EXPECT_THAT(progress, ElementsAre(0, 1, 2, 3, 4, 5));

    // And links his account elsewhere.
    Ptr<LinkSNResponse> linked;
    LinkingManager::Link(
        SocialNetworkType::GUEST, {"g-2"},
        Bind(&host, [&](const Ptr<LinkSNResponse>& response, int, SocialNetworkType) { linked = response; }));
    LinkSNResponse answer;
    answer.status = LinkStatus::OK;
    EXPECT_THAT(Serve<LinkSNRequest>(*world, answer).friendSnIds, ElementsAre("g-2"));
    ASSERT_TRUE(host.StepUntil([&] { return linked != nullptr; }));
    EXPECT_EQ(linked->status, LinkStatus::OK);
}

// What is saved can be wrong in three ways. Each leads back to the network's login.
TEST_F(LoginFlowTest, ASavedIdentityThatIsRefusedIsForgotten) {
    Storage::Instance().StoreStringForKey("LAST_ID", "12");
    CredentialStore::StoreStringForKey("LAST_VALIDATION_DATA", "old");
    Begin();
    EXPECT_EQ(Serve<OSLoginRequest>(*Accept(loginServer), AnswerOfLoginServer(OSLoginStatus::REGISTER)).loginInfo->snId,
              "12")
        << "unknown to the login server";
    EXPECT_EQ(Serve<OSLoginRequest>(*Accept(loginServer), AnswerOfLoginServer(OSLoginStatus::LOGIN)).loginInfo->snId,
              "g-1");
    EXPECT_FALSE(CredentialStore::HasKey("LAST_VALIDATION_DATA"));

    Storage::Instance().StoreStringForKey("LAST_ID", "13");
    Serve<GWLoginRequest>(*Accept(gameworld), AnswerOfGameworld(GWLoginStatus::KAVRIN_LOGIN_ID_VALIDATION_FAILED));
    EXPECT_EQ(Serve<OSLoginRequest>(*Accept(loginServer), AnswerOfLoginServer(OSLoginStatus::GAMEWORLD_OFFLINE))
                  .loginInfo->snId,
              "g-1");
    EXPECT_FALSE(Storage::Instance().HasKey("LAST_ID"));

    ASSERT_TRUE(host.StepUntil([] { return !AlertText().empty(); }));
    Storage::Instance().StoreStringForKey("LAST_ID", "twelve");
    Confirm();
    EXPECT_EQ(Serve<OSLoginRequest>(*Accept(loginServer), AnswerOfLoginServer(OSLoginStatus::LOGIN)).loginInfo->snId,
              "g-1");
}

TEST_F(LoginFlowTest, EachFailureIsToldOnceAndConfirmingBeginsAnew) {
    Begin();
    const auto expectAlert = [&](const std::string& words) {
        ASSERT_TRUE(host.StepUntil([] { return !AlertText().empty(); })) << words;
        EXPECT_THAT(AlertText(), testing::HasSubstr(words));
        Confirm();
        EXPECT_EQ(FindAll<AlertPopup>().size(), 1u) << words;
        host.StepUntil([] { return AlertText().empty(); });
    };
    for (const auto& [status, words] : {std::pair(OSLoginStatus::GAMEWORLD_OFFLINE, "taking a break"),
                                        std::pair(OSLoginStatus::GAMEWORLD_MAINTENANCE, "looking after"),
                                        std::pair(OSLoginStatus::GAMEWORLD_UNKNOWN, "taking a break")}) {
        Serve<OSLoginRequest>(*Accept(loginServer), AnswerOfLoginServer(status));
        expectAlert(words);
    }
    Accept(loginServer).reset();
    expectAlert("reach the game server");

    const auto refuse = [&](GWLoginStatus status) {
        Serve<OSLoginRequest>(*Accept(loginServer), AnswerOfLoginServer(OSLoginStatus::LOGIN));
        Serve<GWLoginRequest>(*Accept(gameworld), AnswerOfGameworld(status));
    };
    refuse(GWLoginStatus::LOGIN_FAILED);
    expectAlert("reach the game server");
    refuse(GWLoginStatus::REGISTRATIONS_CLOSED);
    expectAlert("No new players");
    refuse(GWLoginStatus::PREVIOUS_SESSION_ACTIVE);
    expectAlert("another device");
    EXPECT_TRUE(Serve<GWLoginRequest>(*Accept(gameworld), AnswerOfGameworld(GWLoginStatus::LOGIN_SUCCESS)).forceLogin);
    ASSERT_TRUE(host.StepUntil([&] { return login->logins == 1; }));
}

TEST_F(LoginFlowTest, TheBarFinishesAStepAndCreepsOn) {
    const auto controller = SceneObject::Create("Bar")->AddComponent<ProgressBarController>();
    const auto dispatcher =
        SceneObject::Create("Source")->AddComponent<Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher>();
    const auto bar = SceneObject::Create("Progress")->AddComponent<NProgressBar>();
    const Type& type = TypeOf<ProgressBarController>(); // as a scene would
    *static_cast<Ref<Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher>*>(
        type.FindField("eventDispatcher")->In(&*controller)) = dispatcher;
    *static_cast<Ref<NProgressBar>*>(type.FindField("progressBar")->In(&*controller)) = bar;
    host.Step();
    const auto tell = [&](LoginProgress step) {
        LoginProgressChangedArgs args(&*dispatcher, step);
        dispatcher->Dispatch(LoginEvents::LoginProgressChanged, args);
    };
    constexpr float Step = 0.95f / 6;
    tell(LoginProgress::LoadDynamicSettings);
    host.Step(60);
    EXPECT_NEAR(bar->Position(), Step / 2, 0.01f);
    tell(LoginProgress::LoginToOveerseer);
    host.Step(8);
    EXPECT_NEAR(bar->Position(), 2 * Step, 0.01f);
    host.Step(600);
    EXPECT_NEAR(bar->Position(), 2.94f * Step, 0.01f);
    tell(LoginProgress::ProgressStopped);
    host.Step(60);
    EXPECT_NEAR(bar->Position(), 2.94f * Step, 0.01f);
    tell(LoginProgress::FinishLogin);
    host.Step(8);
    EXPECT_EQ(bar->Position(), 1);
}

} // namespace
