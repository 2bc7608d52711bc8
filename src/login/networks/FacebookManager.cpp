#include "login/networks/FacebookManager.h"

#include "core/logger/NLog.h"
#include "core/text/StringExtensions.h"
#include "platform/base/DateTime.h"
#include "platform/base/Exception.h"
#include "platform/base/Text.h"

using Kavrin::Util::BaseLib::StringExtensions::IsNullOrWhiteSpace;

namespace {

constexpr const char* LogTag = "FacebookManager";
constexpr int UserPictureWidth = 200;

void Log(const char* text) {
    NLog::Logger().Info(text, LogTag);
}

std::string Join(const std::vector<std::string>& list, const char* separator) {
    std::string text;
    for (const std::string& item : list)
        text += (text.empty() ? "" : separator) + item;
    return text;
}

std::string AsText(const Json& value) {
    return value.IsText() ? value.Text() : value.Write();
}

// None for an error, and for what can't be read.
std::optional<Json> ReadAnswer(const SocialNetwork::Result& result) {
    if (!result.error.empty())
        return std::nullopt;
    try {
        return Json::Parse(result.text);
    } catch (const FormatException& exception) {
        NLog::Logger().Error("The network's answer can't be read: " + exception.Message(), LogTag);
        return std::nullopt;
    }
}

void ReadParameters(std::string_view text, ISocialNetworkUser& user) {
    if (IsNullOrWhiteSpace(text) || EqualsIgnoreCase(text, "NULL"))
        return;
    try {
        const Json object = Json::Parse(text);
        if (!object.IsObject())
            throw FormatException("It is no object");
        std::map<std::string, std::string>& parameters = user.CustomAppRequestParams.emplace_back();
        for (const Json::Member& member : object.Members())
            parameters[member.key] = AsText(member.value);
    } catch (const std::exception& exception) {
        NLog::FatalError("Error parsing custom params from Facebook app request", exception, LogTag);
    }
}

// What friends have sent in the last days: "NloginId=123;customParams={...}".
void ReadAppRequest(const Json& request, ISocialNetworkUser& user) {
    const std::optional<DateTime> created = DateTime::TryParseIso(request["created_time"].Text());
    constexpr int ValidDays = FacebookManager::AppRequestValidPeriodInDays;
    if (!created || *created + TimeSpan::FromDays(ValidDays) < DateTime::Now())
        return;
    const std::string data = request["data"].Text();
    std::string_view rest = data;
    if (IsNullOrWhiteSpace(rest))
        return;
    if (rest.starts_with('N'))
        rest.remove_prefix(1);
    while (!rest.empty()) {
        std::string_view part = rest.substr(0, rest.find(';'));
        rest.remove_prefix(std::min(part.size() + 1, rest.size()));
        constexpr std::string_view Sender = "loginId=";
        constexpr std::string_view Parameters = "customParams=";
        if (part.starts_with(Sender))
            user.UserIdsThatSentRequests.emplace_back(part.substr(Sender.size()));
        else if (part.starts_with(Parameters))
            ReadParameters(part.substr(Parameters.size()), user);
    }
}

} // namespace

bool FacebookManager::IsLoggedIn() const {
    return SocialNetwork::Get().IsLoggedIn();
}

std::string FacebookManager::AccessToken() const {
    return SocialNetwork::Get().CurrentAccessToken().text;
}

void FacebookManager::Init(Done initCallback, Done onError) {
    if (State() == SocialManagerState::Initialized)
        return InvokeIfNotNull(initCallback);
    if (State() == SocialManagerState::Initializing)
        return InvokeIfNotNull(onError);
    const auto finish = [this, initCallback] {
        SetState(SocialManagerState::Initialized);
        InvokeIfNotNull(initCallback);
    };
    if (SocialNetwork::Get().IsInitialized())
        return finish();
    SetState(SocialManagerState::Initializing);
    SocialNetwork::Get().Initialize(Bind(this, finish));
}

void FacebookManager::Login(Done loginCallback, Done onError, bool forceLogin) {
    Login(Friends | Email, loginCallback, onError, forceLogin);
}

void FacebookManager::Login(int permissions, Done loginCallback, Done onError, bool forceLogin) {
    PermissionNames names;
    if (permissions & Friends)
        names.emplace_back(PermissionUserFriends);
    if (permissions & Email)
        names.emplace_back(PermissionEmail);
    if (!names.empty())
        names.emplace_back(PermissionPublicProfile);
    Login(names, loginCallback, onError, forceLogin);
}

void FacebookManager::Login(const PermissionNames& permissions, Done loginCallback, Done onError, bool forceLogin) {
    Log("### FacebookManager LoginInternal");
    if (IsLoggedIn() && !forceLogin)
        return GetLoggedInUserPermissions(loginCallback, onError);
    SocialNetwork::Get().LogIn(
        permissions, Bind(this, [this, loginCallback, onError](const SocialNetwork::Result& result) {
            if (result.error.empty() && IsLoggedIn())
                return GetLoggedInUserPermissions(loginCallback, onError);
            SocialNetwork::Get().LogOut();
            InvokeIfNotNull(onError);
        }));
}

void FacebookManager::GetLoggedInUserPermissions(Done callback, Done onError) {
    CallApi({.query = "me/permissions?limit=" + std::to_string(LoggedInUserPermissionsLimit),
             .callback = Bind(this,
                              [this, callback, onError](const Json& answer) {
                                  if (!answer["data"].IsList())
                                      return InvokeIfNotNull(onError);
                                  loggedInUserPermissions.clear();
                                  for (const Json& entry : answer["data"].Items())
                                      if (entry["status"].Text() == "granted")
                                          loggedInUserPermissions.insert(entry["permission"].Text());
                                  InvokeIfNotNull(callback);
                              }),
             .onError = onError});
}

void FacebookManager::CheckAndUpdatePermissionsSilent(const PermissionNames& permissions, Done loginCallback,
                                                      Done onError) {
    GetLoggedInUserPermissions(
        Bind(this,
             [=, this] {
                 const bool hasAll = std::all_of(permissions.begin(), permissions.end(), [this](const std::string& name) {
                     return loggedInUserPermissions.contains(name);
                 });
                 if (hasAll)
                     InvokeIfNotNull(loginCallback);
                 else
                     Login(permissions, loginCallback, onError, true);
             }),
        onError);
}

void FacebookManager::CallApi(FbApiContext context) {
    const auto answered = [this, context](const SocialNetwork::Result& result) {
        if (const std::optional<Json> answer = ReadAnswer(result))
            return context.callback(*answer);
        if (context.retryCount >= 1) {
            FbApiContext again = context;
            --again.retryCount;
            return CallApi(std::move(again));
        }
        SocialNetwork::Get().LogOut();
        InvokeIfNotNull(context.onError);
    };
    SocialNetwork::Get().Request(context.query, context.method, context.formData, Bind(this, answered));
}

std::string FacebookManager::FieldsOf(Fields fields, int pictureWidth) {
    const std::string width = std::to_string(pictureWidth);
    const std::string picture = "picture.width(" + width + ").height(" + width + ").type(square)";
    if (fields == Fields::Basic)
        return "id,name,first_name,last_name,gender," + picture;
    return "id,name,first_name,last_name,gender,third_party_id,email,birthday,locale," + picture + ",apprequests.limit(" +
           std::to_string(NumberOfAppRequest) + ")";
}

void FacebookManager::LoadUserInfo(UserReceived callback, Done onError) {
    GetUser(SocialNetwork::Get().CurrentAccessToken().userId,
            Bind(this,
                 [this, callback](const Ptr<ISocialNetworkUser>& user) {
                     loggedInUser = user;
                     InvokeIfNotNull(callback, user);
                 }),
            onError, Fields::Extended, UserPictureWidth, {});
}

void FacebookManager::Logout() {
    // Whatever the manager's own state says: each logout resets it.
    if (SocialNetwork::Get().IsInitialized())
        SocialNetwork::Get().LogOut();
    Clear();
}

void FacebookManager::Clear() {
    AbstractSocialNetworkManager::Clear();
    SetState(SocialManagerState::None);
    loggedInUserPermissions.clear();
    cachedProfileImages.clear();
}

void FacebookManager::GetUser(const std::string& id, UserReceived callback, Done onError, Fields fields,
                              int pictureWidth, const Parameters&) {
    Log("### FacebookManager GetUser");
    if (const auto found = cachedUsers.find(id); found != cachedUsers.end() && found->second->FieldsLoaded >= fields)
        return Call(callback, found->second);
    CallApi({.query = id + "/?fields=" + FieldsOf(fields, pictureWidth),
             .callback = Bind(this,
                              [this, callback, fields](const Json& answer) {
                                  const auto user = CreateFacebookUser(answer, fields);
                                  CacheUser(user);
                                  InvokeIfNotNull(callback, user);
                              }),
             .onError = onError});
}

// What is known more fully stays.
void FacebookManager::CacheUser(const Ptr<ISocialNetworkUser>& user) {
    Ptr<ISocialNetworkUser>& known = cachedUsers[user->Id];
    if (!known || known->FieldsLoaded < user->FieldsLoaded)
        known = user;
}

void FacebookManager::GetMultipleUsers(const std::vector<std::string>& ids, UsersReceived callback, Done,
                                       Fields fields, int pictureWidth) {
    SocialNetworkUsers users;
    std::vector<std::string> missing;
    for (const std::string& id : ids) {
        const auto found = cachedUsers.find(id);
        if (found != cachedUsers.end() && found->second->FieldsLoaded >= fields)
            users.push_back(found->second);
        else
            missing.push_back(id);
    }
    if (missing.empty())
        return InvokeIfNotNull(callback, users);
    SocialNetwork::Get().Request(
        "?ids=" + Join(missing, ",") + "&fields=" + FieldsOf(fields, pictureWidth), SocialNetwork::Method::Get, {},
        Bind(this, [this, users, callback, fields](const SocialNetwork::Result& result) mutable {
            const Json answer = ReadAnswer(result).value_or(Json());
            for (const Json::Member& member : answer.Members()) {
                users.push_back(CreateFacebookUser(member.value, fields));
                CacheUser(users.back());
            }
            InvokeIfNotNull(callback, users);
        }));
}

void FacebookManager::GetPlayingFriendsForUser(UsersReceived callback, Done onError) {
    CallApi({.query = "me/friends?limit=" + std::to_string(LoggedInUserPermissionsLimit) +
                      "&fields=" + FieldsOf(Fields::Basic, UserPictureWidth),
             .callback = Bind(this,
                              [this, callback](const Json& answer) {
                                  SocialNetworkUsers friends;
                                  for (const Json& one : answer["data"].Items()) {
                                      friends.push_back(CreateFacebookUser(one, Fields::Basic));
                                      CacheUser(friends.back());
                                  }
                                  if (loggedInUser)
                                      loggedInUser->Friends = friends;
                                  InvokeIfNotNull(callback, friends);
                              }),
             .onError = onError});
}

void FacebookManager::GetProfileImageUrl(const std::string& snId, TextReceived callback, int pictureWidth) {
    Log("### FacebookManager GetProfileImageUrl");
    if (const auto found = cachedProfileImages.find(snId); found != cachedProfileImages.end())
        Call(callback, found->second);
    const std::string width = std::to_string(pictureWidth);
    CallApi({.query = snId + "/picture?type=square&height=" + width + "&width=" + width + "&redirect=0",
             .callback = Bind(this,
                              [this, callback, snId](const Json& answer) {
                                  const std::string url = answer["data"]["url"].Text();
                                  cachedProfileImages[snId] = url;
                                  InvokeIfNotNull(callback, url);
                              }),
             .onError = Bind(this, [callback] { InvokeIfNotNull(callback, std::nullopt); })});
}

void FacebookManager::SendNotification(const std::vector<std::string>& toFriends, const std::string& title,
                                       const std::string& message, const std::string& objectId, Done callback,
                                       Done onError) {
    if (!IsLoggedIn() || !loggedInUser)
        return InvokeIfNotNull(onError);
    SocialNetwork::Get().SendAppRequest(
        {.message = message, .actionType = "send", .objectId = objectId, .recipients = toFriends,
         .data = "NloginId=" + loggedInUser->Id, .title = title},
        Bind(this, [callback, onError](const SocialNetwork::Result& result) {
            InvokeIfNotNull(result.error.empty() ? callback : onError);
        }));
}

Ptr<ISocialNetworkUser> FacebookManager::CreateFacebookUser(const Json& source, Fields fields) {
    const auto user = MakePtr<SocialNetworkUser>();
    user->FieldsLoaded = fields;
    user->Id = source["id"].Text();
    user->ValidationData = source["third_party_id"].Text();
    user->Username = source["username"].Text();
    user->FirstName = source["first_name"].Text();
    user->LastName = source["last_name"].Text();
    user->Name = source["name"].Text();
    user->Email = source["email"].Text();
    if (source["birthday"].IsText())
        user->SetBirthday(source["birthday"].Text());
    user->Locale = source["locale"].Text();
    user->PictureUri = source["picture"]["data"]["url"].Text();
    if (const Json& gender = source["gender"]; !gender.IsNull())
        user->Gender = EqualsIgnoreCase(gender.Text(), "male")     ? Gender::Male
                       : EqualsIgnoreCase(gender.Text(), "female") ? Gender::Female
                                                                   : Gender::Unknown;
    for (const Json& request : source["apprequests"]["data"].Items())
        ReadAppRequest(request, *user);
    return user;
}
