#include "login/networks/SocialNetworkUser.h"

#include "platform/base/Log.h"
#include "platform/base/Parse.h"

void SocialNetworkUser::SetBirthday(std::string_view text) {
    const struct {
        std::size_t shortest;
        std::size_t begin;
        std::size_t length;
        int& value;
    } parts[] = {{2, 0, 2, BirthdayMonth}, {5, 3, 2, BirthdayDay}, {6, 6, 4, BirthdayYear}};
    for (const auto& part : parts) {
        if (text.size() < part.shortest)
            return;
        const auto number = text.size() < part.begin + part.length
                                ? std::nullopt
                                : TryParse<int>(text.substr(part.begin, part.length));
        if (!number)
            return EngineLog::Error("The birthday of a social network's user can't be read");
        part.value = *number;
    }
}
