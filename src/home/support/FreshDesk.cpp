#include "home/support/FreshDesk.h"

#include "core/logger/NLog.h"
#include "engine/preferences/PreferenceVariables.h"
#include "platform/base/Encoding.h"
#include "platform/base/Format.h"
#include "platform/base/Parse.h"
#include "settings/deployment/Deployment.h"

using Kavrin::Util::EngineLib::PreferenceVariables;

namespace {

constexpr int Ok = 200;
constexpr int Created = 201;
constexpr int RatingSource = 6; // of a conversation's entry
constexpr const char* Tickets = "api/v2/tickets/";
constexpr const char* Contacts = "api/v2/contacts/";

// Under which id the desk knows a player. Several may have played on this device.
auto& ContactOf(const std::string& userId) { return PreferenceVariables::GetLong("FreshdeskUserId" + userId, true); }

// The desk writes numbers and flags also as texts.
std::int64_t IntegerOf(const Json& value) {
    if (value.IsInteger())
        return value.Integer();
    if (const auto number = value.IsText() ? TryParse<std::int64_t>(value.Text()) : std::nullopt)
        return *number;
    throw FormatException("The support desk sent no number where one belongs");
}

bool FlagOf(const Json& value) {
    if (value.IsBool())
        return value.Bool();
    if (const std::string text = value.Text(); text == "true" || text == "false")
        return text == "true";
    throw FormatException("The support desk sent no flag where one belongs");
}

const std::vector<Json>& ListOf(const Json& value) {
    if (!value.IsList() && !value.IsNull())
        throw FormatException("The support desk sent no list where one belongs");
    return value.Items();
}

DateTime TimeOf(const Json& value) {
    if (const auto time = DateTime::TryParseIso(value.Text(), DateTimeKind::Utc))
        return time->ToLocal();
    throw FormatException("The support desk sent no time where one belongs");
}

} // namespace

void FreshDesk::Initialize(const std::string& key, const std::string& user, const std::string& name, const std::string& title) {
    if (initialized)
        Clear();
    apiKey = key;
    tpUserId = user;
    userName = name;
    ticketTitle = title;
    headers = {{"Authorization", "Basic " + ToBase64(apiKey + ":X")}, {"Content-Type", "application/json"}};
    initialized = true;
}

void FreshDesk::Clear() {
    initialized = false;
    ++session;
    apiKey.clear();
    tpUserId.clear();
    userName.clear();
    ticketTitle.clear();
    headers.clear();
    latest = nullptr;
    undelivered.clear();
}

bool FreshDesk::IsUserCached(const std::string& userId) { return ContactOf(userId).HasValue(); }

void FreshDesk::RequireInitialized() const {
    if (!initialized)
        throw InvalidOperationException("Freshdesk should be initialized first");
}

// --- Requests ---

void FreshDesk::Get(const std::string& path, const HTTPRequest::KeyDataPairs& pairs, Answered answered) {
    const std::string& desk = Deployment::Get().supportDeskUrl;
    if (desk.empty())
        return Dispatch(ActionFailed);
    HTTPRequest::Instance().SendGetRequestWithHeaders(desk + path, headers, pairs, HandlerFor(Ok, std::move(answered), {}));
}

void FreshDesk::Post(const std::string& path, const Json& body, Answered answered, const std::string& words) {
    const std::string& desk = Deployment::Get().supportDeskUrl;
    if (desk.empty())
        return Fail(words);
    HTTPRequest::Instance().SendPostJsonRequestWithHeaders(desk + path, headers, body,
                                                           HandlerFor(Created, std::move(answered), words));
}

void FreshDesk::Fail(const std::string& words) {
    if (!words.empty())
        undelivered.push_back(words);
    Dispatch(ActionFailed);
}

HTTPRequest::Handler FreshDesk::HandlerFor(int expectedStatus, Answered answered, std::string words) {
    return Bind(this, [=, this, of = session](const WebRequest& request) {
        if (of != session)
            return; // another player's
        const int status = request.HasNetworkError() ? 0 : request.StatusCode();
        if (status != expectedStatus) {
            NLog::Logger().Error(
                FormatInvariant("Freshdesk: Expected status code {0} but {1} returned", expectedStatus, status));
            return Fail(words);
        }
        try {
            answered(Json::Parse(request.Text()));
        } catch (const std::exception& exception) {
            NLog::Logger().Error(std::string("The support desk's answer can't be read. ") + exception.what());
            Fail(words);
        }
    });
}

void FreshDesk::GetFDUserId(std::function<void(bool)> found) {
    if (ContactOf(tpUserId).HasValue())
        return found(true);
    Get(Contacts, {"phone", tpUserId}, [this, found](const Json& answer) {
        const std::vector<Json>& contacts = ListOf(answer);
        const bool isKnown = contacts.size() == 1 && !contacts.front().Members().empty();
        if (isKnown)
            ContactOf(tpUserId).SetValue(IntegerOf(contacts.front()["id"]));
        found(isKnown);
    });
}

// --- What was written so far ---

const std::vector<FreshDesk::Message>* FreshDesk::GetOrFetchLatestTicketMessages(bool refresh) {
    RequireInitialized();
    if (latest && latest->MessagesFetched && !refresh)
        return &latest->Messages;
    GetFDUserId([this, refresh](bool isKnown) {
        if (!isKnown) {
            latest = std::make_shared<Conversation>();
            latest->MessagesFetched = true;
            return Dispatch(MessagesFetched);
        }
        if (!latest || refresh)
            return GetLatestTicket();
        latest = std::make_shared<Conversation>(*latest); // an answer on its way is for the old one
        latest->ClearMessages();
        latest->AddMessage(latest->StartingMessage);
        GetConversations();
    });
    return nullptr;
}

void FreshDesk::GetLatestTicket() {
    const std::int64_t contact = ContactOf(tpUserId).Value();
    Get(Tickets, {"requester_id", std::to_string(contact)}, [this, contact](const Json& answer) {
        const std::vector<Json>& tickets = ListOf(answer);
        auto conversation = std::make_shared<Conversation>();
        if (tickets.empty()) {
            conversation->MessagesFetched = true;
            latest = std::move(conversation);
            return EndFetch();
        }
        const Json& ticket = tickets.front();
        conversation->Id = IntegerOf(ticket["id"]);
        conversation->IsClosed = IntegerOf(ticket["status"]) == int(Status::Closed);
        conversation->PrevConversationId = tickets.size() > 1 ? IntegerOf(tickets[1]["id"]) : -1;
        conversation->StartingMessage = {.Content = ticket["description_text"].Text(),
                                         .Incoming = false,
                                         .UserId = contact,
                                         .Time = TimeOf(ticket["created_at"]),
                                         .MessageId = std::to_string(conversation->Id)};
        conversation->AddMessage(conversation->StartingMessage);
        latest = std::move(conversation);
        GetConversations();
    });
}

void FreshDesk::GetConversations() {
    GetTicketMessages(latest->Id, true, [this] {
        if (latest->PrevConversationId > 0)
            GetTicketMessages(latest->PrevConversationId, false, [this] { EndFetch(); });
        else
            EndFetch();
    });
}

void FreshDesk::GetTicketMessages(std::int64_t ticketId, bool setRatingFlag, std::function<void()> next) {
    Get(Tickets + std::to_string(ticketId) + "/conversations", {},
        [this, setRatingFlag, next = std::move(next), conversation = latest](const Json& answer) {
            if (conversation != latest)
                return; // a later one was fetched or begun since
            std::vector<Message> messages;
            bool isRated = false;
            for (const Json& entry : ListOf(answer)) {
                if (FlagOf(entry["private"]))
                    continue;
                if (IntegerOf(entry["source"]) == RatingSource) {
                    isRated = isRated || setRatingFlag;
                    continue;
                }
                messages.push_back({.Content = entry["body_text"].Text(),
                                    .Incoming = !FlagOf(entry["incoming"]),
                                    .UserId = IntegerOf(entry["user_id"]),
                                    .Time = TimeOf(entry["created_at"]),
                                    .MessageId = std::to_string(IntegerOf(entry["id"]))});
            }
            latest->MessagesFetched = true;
            latest->IsRated = latest->IsRated || isRated;
            latest->AddMessages(messages);
            next();
        });
}

void FreshDesk::EndFetch() {
    std::stable_sort(latest->Messages.begin(), latest->Messages.end(),
                     [](const Message& left, const Message& right) { return left.Time < right.Time; });
    Dispatch(MessagesFetched);
}

// --- What the player writes ---

void FreshDesk::PostMessage(const std::string& content, const std::vector<std::string>& tags) {
    RequireInitialized();
    if (!latest || latest->IsEmpty() || latest->IsClosed)
        PostTicket(content, tags);
    else
        PostNote(content);
}

void FreshDesk::PostTicket(const std::string& content, const std::vector<std::string>& tags) {
    Json tagList = Json::List();
    for (const std::string& tag : tags)
        tagList.Add(tag);
    const Json body = Json::Object()
                          .Set("phone", tpUserId)
                          .Set("subject", ticketTitle)
                          .Set("description", content)
                          .Set("name", userName)
                          .Set("priority", int(Priority::Medium))
                          .Set("status", int(Status::Open))
                          .Set("tags", std::move(tagList));
    Post(Tickets, body, [this, content](const Json& answer) {
        const std::int64_t requester = IntegerOf(answer["requester_id"]);
        auto conversation = std::make_shared<Conversation>();
        conversation->Id = IntegerOf(answer["id"]);
        conversation->MessagesFetched = true;
        if (latest)
            conversation->AddMessages(latest->Messages);
        conversation->AddMessage({.Content = content, .UserId = requester, .Time = DateTime::Now(), .MessageId = {}});
        if (!ContactOf(tpUserId).HasValue())
            ContactOf(tpUserId).SetValue(requester);
        latest = std::move(conversation);
        Dispatch(MessageSent);
    }, content);
}

void FreshDesk::PostNote(const std::string& content) {
    const std::int64_t contact = ContactOf(tpUserId).Value();
    const Json body =
        Json::Object().Set("incoming", true).Set("private", false).Set("user_id", contact).Set("body", content);
    Post(Tickets + std::to_string(latest->Id) + "/notes", body, [this, content, contact](const Json&) {
        latest->AddMessage({.Content = content, .UserId = contact, .Time = DateTime::Now(), .MessageId = {}});
        latest->IsClosed = false;
        Dispatch(MessageSent);
    }, content);
}

// --- Ratings ---

bool FreshDesk::ShouldPostRating() const {
    RequireInitialized();
    return latest && latest->IsClosed && !latest->IsRated;
}

void FreshDesk::PostRating(FreshDesk::Rating rating) {
    if (!ShouldPostRating())
        throw InvalidOperationException("Support is not supposed to be rated now");
    PostRating(latest->Id, rating);
}

void FreshDesk::PostRating(std::int64_t conversationId, FreshDesk::Rating rating) {
    RequireInitialized();
    PostRating(conversationId, rating, Bind(this, [this](bool) { Dispatch(RatingPosted); }));
}

void FreshDesk::PostRating(std::int64_t ticketId, FreshDesk::Rating rating, Callback<void(bool)> callback) {
    Post(Tickets + std::to_string(ticketId) + "/satisfaction_ratings",
         Json::Object().Set("ratings", Json::Object().Set("default_question", int(rating))), [this, callback](const Json&) {
             if (latest)
                 latest->IsRated = true;
             if (callback)
                 callback(true);
         }, {});
}
