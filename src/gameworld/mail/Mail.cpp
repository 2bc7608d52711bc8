#include "gameworld/mail/Mail.h"

#include "platform/base/Text.h"
#include "settings/localization/NLocalization.h"

namespace Kavrin::Util::Postman {

DESCRIBE(Mail) {
    type.Field("id", &Mail::id)
        FIELDS(Mail, type, visibility, buttonKey, titleKey, messageKey, buttonText, titleText, messageText, imagePath,
               buttonAction, urlToOpen, questionType, rewardType, rewardSubtype, rewardAmount, status);
}

std::string Mail::Words(const std::string& text, const std::string& key) {
    return IsWhiteSpace(text) ? NLocalization::Get(key) : text;
}

} // namespace Kavrin::Util::Postman
