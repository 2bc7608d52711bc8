#pragma once

#include "platform/base/Ptr.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

enum class Gender { Female = 0, Male = 1, Unknown = 2 };

// How much of a user was loaded.
enum class SocialNetworkFields { None = 0, Basic = 1, Extended = 2 };

// A user of a social network.
struct SocialNetworkUser {
    using Users = std::vector<Ptr<SocialNetworkUser>>;

    virtual ~SocialNetworkUser() = default;

    SocialNetworkFields FieldsLoaded = SocialNetworkFields::None;
    std::string Id; // within the network
    // With it the network's servers can tell that the user was really there.
    std::string ValidationData;
    std::string Username;
    std::string FirstName;
    std::string LastName;
    std::string Name;
    ::Gender Gender = ::Gender::Female;
    std::string Email;
    int BirthdayMonth = 0;
    int BirthdayDay = 0;
    int BirthdayYear = 0;
    std::string PictureUri;
    std::string Locale;
    Users Friends;
    std::vector<std::string> UserIdsThatSentRequests;
    std::vector<std::map<std::string, std::string>> CustomAppRequestParams;

    // "12/31/1990". What can't be read stays as it was.
    void SetBirthday(std::string_view text);
};

using ISocialNetworkUser = SocialNetworkUser;
using SocialNetworkUsers = SocialNetworkUser::Users;

// Stands in for one who can't be loaded.
struct UnavailableUser final : SocialNetworkUser {
    UnavailableUser(std::string id, int /*imageSize*/) {
        Id = std::move(id);
        Name = "Unknown user";
    }
};
