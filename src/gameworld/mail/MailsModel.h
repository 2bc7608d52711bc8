#pragma once

#include "engine/singletons/BaseModel.h"
#include "gameworld/mail/Mail.h"

#include <map>

namespace Kavrin::Communication {
class ProtoObject;
}

namespace Kavrin::Util::Postman {

// The player's mails, by where they are to be seen. They come from the game world, which the game doesn't connect to yet, and
// nothing starts this model.
class MailsModel final : public BaseMVC::BaseModel<MailsModel> {
public:
    inline static const EventType OnMailsReceived = EventManagement::EventManager::CreateEventType();

    void Initialize();
    void Clear() override;

    std::vector<Ptr<Mail>> GetMailsFor(const std::string& visibility) const;
    void MarkAsRead(Mail& mail);
    void MarkAsComplete(Mail& mail);

private:
    void OnMailsBroadcast(int code, const Communication::ProtoObject& message);
    static void Tell(int code, const Mail& mail);

    std::map<std::string, std::vector<Ptr<Mail>>> mailsPerVisibility;
};

} // namespace Kavrin::Util::Postman
