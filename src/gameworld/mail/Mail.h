#pragma once

#include "platform/base/Reflect.h"

#include <string>
#include <vector>

namespace Kavrin::Util::Postman {

// A mail that the game's makers sent to the player: a message, a survey or a reward.
class Mail {
public:
    int Id() const { return id; }
    const std::string& Type() const { return type; } // "message", "survey" or "reward"
    const std::vector<std::string>& Visibility() const { return visibility; } // "inbox", "popup"
    const std::string& ImagePath() const { return imagePath; }
    const std::string& ButtonAction() const { return buttonAction; } // "goToUrl", "openUrl" or "watchVideo"
    const std::string& UrlToOpen() const { return urlToOpen; }
    const std::string& QuestionType() const { return questionType; }
    int RewardType() const { return rewardType; }
    int RewardSubtype() const { return rewardSubtype; }
    int RewardAmount() const { return rewardAmount; }
    const std::string& Status() const { return status; } // "new", "read" or "completed"
    void SetStatus(std::string value) { status = std::move(value); }

    bool IsRead() const { return status != "new"; }
    bool IsCompleted() const { return status == "completed"; }
    // In its own words, else in those of the game.
    std::string Title() const { return Words(titleText, titleKey); }
    std::string Message() const { return Words(messageText, messageKey); }
    std::string ButtonCaption() const { return Words(buttonText, buttonKey); }

private:
    static std::string Words(const std::string& text, const std::string& key);

    int id = 0;
    std::string type;
    std::vector<std::string> visibility;
    std::string buttonKey;
    std::string titleKey;
    std::string messageKey;
    std::string buttonText;
    std::string titleText;
    std::string messageText;
    std::string imagePath;
    std::string buttonAction;
    std::string urlToOpen;
    std::string questionType;
    int rewardType = 0;
    int rewardSubtype = 0;
    int rewardAmount = 0;
    std::string status;

    REFLECTED(Mail);
};

struct MailsContainer {
    std::vector<Ptr<Mail>> Mails;

    REFLECT(MailsContainer, Mails);
};

} // namespace Kavrin::Util::Postman
