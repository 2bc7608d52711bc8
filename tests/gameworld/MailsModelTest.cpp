#include "gameworld/mail/MailsModel.h"

#include "../net/session/Peer.h"

#include "engine/startup/AppInitializer.h"
#include "net/catalogue/StringMessage.h"
#include "net/catalogue/TypeModel.h"
#include "net/session/HandlerCode.h"
#include "net/session/SerializationStrategyZU.h"
#include "net/session/Session.h"
#include "net/settings/ServerType.h"
#include "net/settings/SessionSettings.h"
#include "platform/app/EngineHost.h"
#include "platform/base/Log.h"
#include "platform/device/Folders.h"
#include "settings/deployment/Deployment.h"

#include <gtest/gtest.h>

using namespace Kavrin::Communication;
using Kavrin::Util::Postman::Mail;
using Kavrin::Util::Postman::MailsModel;

namespace {

class MailsModelTest : public testing::Test {
protected:
    MailsModelTest() {
        Deployment::Set({});
        Kavrin::Util::AppInitialization::AppInitializer::Start();
        MailsModel::Instance().Initialize();
        MailsModel::Instance().Subscribe(MailsModel::OnMailsReceived, Bind(&host, [this] { ++broadcasts; }));
        Session::Instance()[ServerType::Gameworld]->Connect("127.0.0.1", world.Port(), {}, MakePtr<SerializationStrategyZU>(), true);
        if (!host.StepUntil([this] { return (peer = world.Accept()) != nullptr; }))
            throw std::runtime_error("Nobody has connected.");
        host.Step(5);
    }
    void Send(const std::string& mails) {
        StringMessage message;
        message.message = mails;
        peer->Write({Broadcast, 0, HandlerCode::MAILS_BROADCAST, Serializer().Serialize(std::move(message))});
        host.StepUntil([this, before = broadcasts] { return broadcasts > before; }, 1);
    }
    // The mail's number, as the game world gets it with the code.
    std::string NextFor(int code) {
        std::optional<Frame> frame;
        host.StepUntil([&] { return (frame = peer->Read()).has_value(); }, 1);
        if (!frame || frame->code != code)
            return "(nothing)";
        return Serializer().Deserialize(ProtoTypeOf<StringMessage>(), frame->payload).As<StringMessage>()->message;
    }

    ScratchFolders folders;
    LogCollector log;
    Listener world;
    EngineHost host{EngineHost::Options{}};
    std::unique_ptr<Peer> peer;
    int broadcasts = 0;
};

TEST_F(MailsModelTest, MailsLieWhereTheyAreToBeSeen) {
    MailsModel& mails = MailsModel::Instance();
    Send(R"([{"id":7,"visibility":["inbox","popup"],"status":"new","titleText":" ","titleKey":"caption_support_title","messageText":"Hello"},
             {"id":8,"visibility":["inbox"],"status":"completed","unknown":[1]}, {"id":9}])");
    ASSERT_EQ(mails.GetMailsFor("inbox").size(), 2u);
    ASSERT_EQ(mails.GetMailsFor("popup").size(), 1u);
    EXPECT_TRUE(mails.GetMailsFor("elsewhere").empty());
    Mail& first = *mails.GetMailsFor("popup").front();
    EXPECT_EQ(first.Title(), "Support");
    EXPECT_EQ(first.Message(), "Hello");

    mails.MarkAsRead(first);
    EXPECT_EQ(NextFor(HandlerCode::MAIL_MARK_AS_READ), "7");
    EXPECT_TRUE(first.IsRead());
    mails.MarkAsComplete(first);
    EXPECT_EQ(NextFor(HandlerCode::MAIL_MARK_AS_COMPLETED), "7");
    mails.MarkAsRead(*mails.GetMailsFor("inbox").back()); // is done with already
    EXPECT_EQ(NextFor(HandlerCode::MAIL_MARK_AS_READ), "(nothing)");

    Send("[{]");
    EXPECT_EQ(mails.GetMailsFor("inbox").size(), 2u) << "what can't be read changes nothing";
    Send("[]");
    EXPECT_TRUE(mails.GetMailsFor("inbox").empty());
    EXPECT_EQ(broadcasts, 2);
}

} // namespace
