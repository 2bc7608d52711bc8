#include "gameworld/mail/Mail.h"

#include "platform/base/Text.h"
#include "settings/localization/NLocalization.h"

namespace Kavrin::Util::Postman {

DESCRIBE(Mail) {
    type.Field("id", &Mail::id)
        .Field("type", &Mail::type)
        .Field("visibility", &Mail::visibility)
        .Field("buttonKey", &Mail::buttonKey)
        .Field("titleKey", &Mail::titleKey)
        .Field("messageKey", &Mail::messageKey)
        .Field("buttonText", &Mail::buttonText)
        .Field("titleText", &Mail::titleText)
        .Field("messageText", &Mail::messageText)
        .Field("imagePath", &Mail::imagePath)
        .Field("buttonAction", &Mail::buttonAction)
        .Field("urlToOpen", &Mail::urlToOpen)
        .Field("questionType", &Mail::questionType)
        .Field("rewardType", &Mail::rewardType)
        .Field("rewardSubtype", &Mail::rewardSubtype)
        .Field("rewardAmount", &Mail::rewardAmount)
        .Field("status", &Mail::status);
}

std::string Mail::Words(const std::string& text, const std::string& key) {
    return IsWhiteSpace(text) ? NLocalization::Get(key) : text;
}

} // namespace Kavrin::Util::Postman
