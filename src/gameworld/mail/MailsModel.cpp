#include "gameworld/mail/MailsModel.h"

#include "core/logger/NLog.h"
#include "net/catalogue/StringMessage.h"
#include "net/session/HandlerCode.h"
#include "net/session/Session.h"
#include "net/settings/ServerType.h"
#include "platform/base/Json.h"

using namespace Kavrin::Communication;

namespace Kavrin::Util::Postman {

static Session& GameWorld() { return *Session::Instance()[ServerType::Gameworld]; }

void MailsModel::Initialize() { GameWorld().Subscribe(HandlerCode::MAILS_BROADCAST, Bind<&MailsModel::OnMailsBroadcast>(this)); }

void MailsModel::Clear() {
    BaseModel::Clear();
    mailsPerVisibility.clear();
}

void MailsModel::OnMailsBroadcast(int, const ProtoObject& message) {
    try {
        const Ptr<StringMessage> text = message.As<StringMessage>();
        if (!text)
            throw FormatException("There is no message");
        const auto container = ReadJson<MailsContainer>("{\"Mails\":" + text->message + "}");
        mailsPerVisibility.clear();
        for (const Ptr<Mail>& mail : container.Mails)
            if (mail)
                for (const std::string& place : mail->Visibility())
                    mailsPerVisibility[place].push_back(mail);
        Dispatch(OnMailsReceived, EventArgs(this, true, true));
    } catch (const std::exception& exception) {
        NLog::Logger().Error(std::string("Mails that can't be read. ") + exception.what());
    }
}

std::vector<Ptr<Mail>> MailsModel::GetMailsFor(const std::string& visibility) const {
    const auto found = mailsPerVisibility.find(visibility);
    return found == mailsPerVisibility.end() ? std::vector<Ptr<Mail>>{} : found->second;
}

void MailsModel::Tell(int code, const Mail& mail) {
    StringMessage message;
    message.message = std::to_string(mail.Id());
    GameWorld().Send(code, message);
}

void MailsModel::MarkAsRead(Mail& mail) {
    if (mail.IsRead())
        return;
    mail.SetStatus("read");
    Tell(HandlerCode::MAIL_MARK_AS_READ, mail);
}

void MailsModel::MarkAsComplete(Mail& mail) {
    if (mail.IsCompleted())
        return;
    mail.SetStatus("completed");
    Tell(HandlerCode::MAIL_MARK_AS_COMPLETED, mail);
}

} // namespace Kavrin::Util::Postman
