#pragma once

#include "platform/base/CallbackList.h"
#include "platform/device/DeviceAnswers.h"
#include "platform/device/services/DeviceService.h"

#include <string>

// Messages that a server sends to the device while the game isn't running.
class PushMessages : public DeviceService<PushMessages> {
public:
    using Answer = Callback<void(bool)>;

    // Whether the device has what they need.
    virtual void CheckDependencies(Answer answer) {
        AnswerInNextFrame([answer] { answer(false); });
    }
    virtual void SetTokenRegistrationOnStart(bool) {}
    // Whether it was done.
    virtual void SubscribeToTopic(const std::string&, Answer answer) {
        AnswerInNextFrame([answer] { answer(false); });
    }
    // Asks the player.
    virtual void RequestPermission() {}

    // The device's address for them, told when it is new.
    CallbackList<const std::string&>& TokenReceived() { return tokenReceived; }

private:
    CallbackList<const std::string&> tokenReceived;
};
