#include "server/subjects/Desk.h"

#include "platform/base/Culture.h"
#include "platform/base/DateTime.h"
#include "platform/base/Parse.h"
#include "platform/base/Text.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"

#include <algorithm>

namespace {

constexpr int Open = 2, Closed = 5;   // a ticket's status
constexpr int Note = 2, Rating = 6;   // an entry's source
constexpr std::int64_t TicketsOfOne = 10'000; // of a player, and entries of a ticket
constexpr std::int64_t FirstContact = 50'000'000;
constexpr std::int64_t Agent = 1;
constexpr int LongestText = 20'000;

struct Entry {
    std::string text;
    bool isPlayers = false;
    int source = Note;
    std::int64_t time = 0;

    REFLECT(Entry, text, isPlayers, source, time);
};
struct Ticket {
    std::string subject;
    std::string text;
    std::vector<std::string> tags;
    int status = Open;
    std::int64_t time = 0;
    std::vector<Entry> entries;

    REFLECT(Ticket, subject, text, tags, status, time, entries);
};
struct SupportState {
    std::vector<Ticket> tickets; // the oldest first

    REFLECT(SupportState, tickets);
};

std::string IsoTime(std::int64_t milliseconds) {
    return DateTime::FromEpochMilliseconds(milliseconds).ToString("s", Culture::Invariant()) + "Z";
}

std::string Words(const Json& value) {
    const std::string text = value.Text();
    if (IsWhiteSpace(text) || Utf16Length(text) > LongestText)
        throw Refusal("no words, or too many");
    return text;
}

std::int64_t Number(const std::string& text) {
    const auto number = TryParse<std::int64_t>(text);
    if (!number || *number < 0)
        throw Refusal("no number");
    return *number;
}

std::string QueryValue(const std::string& query, const std::string& name) {
    const std::size_t start = ("&" + query).find("&" + name + "=");
    if (start == query.npos)
        throw Refusal(name + " is missing");
    const std::size_t value = start + name.size() + 1;
    return query.substr(value, query.find('&', value) - value);
}

// Its number is that of the player and its place among his.
std::int64_t NumberOf(const ServedPlayer& player, std::size_t index) { return player.Id() * TicketsOfOne + std::int64_t(index) + 1; }

struct Found {
    ServedPlayer& player;
    Ticket& ticket;
};
Found FindTicket(GameServer& server, std::int64_t number) {
    ServedPlayer* const player = server.Find(number / TicketsOfOne);
    const std::int64_t index = number % TicketsOfOne - 1;
    if (!player || index < 0 || index >= std::ssize(player->State<SupportState>().tickets))
        throw Refusal("there is no such ticket");
    return {*player, player->State<SupportState>().tickets[std::size_t(index)]};
}

std::int64_t ContactOf(const ServedPlayer& player) { return FirstContact + player.Id(); }

Json Contacts(GameServer& server, const std::string& query) {
    ServedPlayer* const player = server.Find(Number(QueryValue(query, "phone")));
    if (!player || player->State<SupportState>().tickets.empty())
        return Json::List();
    return Json::List({Json::Object()
                           .Set("id", ContactOf(*player))
                           .Set("name", AccountOf(*player).name)
                           .Set("phone", std::to_string(player->Id()))});
}

Json Tickets(GameServer& server, const std::string& query) {
    Json list = Json::List();
    ServedPlayer* const player = server.Find(Number(QueryValue(query, "requester_id")) - FirstContact);
    if (!player)
        return list;
    const std::vector<Ticket>& tickets = player->State<SupportState>().tickets;
    for (std::size_t i = tickets.size(); i-- > 0;)
        list.Add(Json::Object()
                     .Set("id", NumberOf(*player, i))
                     .Set("subject", tickets[i].subject)
                     .Set("status", tickets[i].status)
                     .Set("description_text", tickets[i].text)
                     .Set("created_at", IsoTime(tickets[i].time)));
    return list;
}

Json Conversation(GameServer& server, std::int64_t number) {
    const auto [player, ticket] = FindTicket(server, number);
    Json list = Json::List();
    for (std::size_t i = 0; i < ticket.entries.size(); ++i) {
        const Entry& entry = ticket.entries[i];
        list.Add(Json::Object()
                     .Set("id", number * TicketsOfOne + std::int64_t(i) + 1)
                     .Set("incoming", entry.isPlayers)
                     .Set("private", false)
                     .Set("source", entry.source)
                     .Set("user_id", entry.isPlayers ? ContactOf(player) : Agent)
                     .Set("body_text", entry.text)
                     .Set("created_at", IsoTime(entry.time)));
    }
    return list;
}

Json AddTicket(GameServer& server, const Json& body) {
    ServedPlayer* const player = server.Find(Number(body["phone"].Text()));
    if (!player)
        throw Refusal("nobody has that number");
    std::vector<Ticket>& tickets = player->State<SupportState>().tickets;
    if (std::ssize(tickets) + 1 >= TicketsOfOne)
        throw Refusal("he has written enough");
    tickets.push_back({.subject = body["subject"].Text(),
                       .text = Words(body["description"]),
                       .tags = body["tags"].As<std::vector<std::string>>(),
                       .time = server.Now(),
                       .entries = {}});
    return Json::Object().Set("id", NumberOf(*player, tickets.size() - 1)).Set("requester_id", ContactOf(*player));
}

Json AddEntry(GameServer& server, std::int64_t number, std::string text, bool isPlayers, int source) {
    Ticket& ticket = FindTicket(server, number).ticket;
    if (std::ssize(ticket.entries) + 1 >= TicketsOfOne)
        throw Refusal("the ticket is full");
    ticket.entries.push_back({std::move(text), isPlayers, source, server.Now()});
    if (source == Note)
        ticket.status = Open;
    return Json::Object().Set("id", number * TicketsOfOne + std::ssize(ticket.entries));
}

Json AllTickets(GameServer& server) {
    Json list = Json::List();
    for (const std::int64_t id : server.Store().Players()) {
        ServedPlayer& player = *server.Find(id);
        const std::vector<Ticket>& tickets = player.State<SupportState>().tickets;
        for (std::size_t i = 0; i < tickets.size(); ++i)
            list.Add(ToJson(tickets[i]).Set("id", NumberOf(player, i)).Set("player", AccountOf(player).name));
    }
    return list;
}

DeskAnswer Serve(GameServer& server, const std::string& method, const std::string& path, const std::string& query, const Json& body) {
    const bool isGet = method == "GET";
    if (isGet && path == "agent/tickets")
        return {200, AllTickets(server)};
    if (isGet && path == "api/v2/contacts/")
        return {200, Contacts(server, query)};
    if (path == "api/v2/tickets/")
        return isGet ? DeskAnswer{200, Tickets(server, query)} : DeskAnswer{201, AddTicket(server, body)};

    const std::size_t slash = path.rfind('/');
    const std::size_t before = path.rfind('/', slash - 1);
    if (slash == path.npos || before == path.npos)
        return {404, {}};
    const std::string folder = path.substr(0, before);
    const std::string what = path.substr(slash + 1);
    const std::int64_t ticket = Number(path.substr(before + 1, slash - before - 1));
    if (folder == "api/v2/tickets") {
        if (isGet && what == "conversations")
            return {200, Conversation(server, ticket)};
        if (!isGet && what == "notes")
            return {201, AddEntry(server, ticket, Words(body["body"]), true, Note)};
        if (!isGet && what == "satisfaction_ratings")
            return {201, AddEntry(server, ticket, std::to_string(body["ratings"]["default_question"].Integer()), true, Rating)};
    } else if (folder == "agent/tickets" && !isGet) {
        if (what == "reply")
            return {201, AddEntry(server, ticket, Words(body["body"]), false, Note)};
        if (what == "close") {
            FindTicket(server, ticket).ticket.status = Closed;
            return {200, Json::Object()};
        }
    }
    return {404, {}};
}

} // namespace

DeskAnswer AskDesk(GameServer& server, const std::string& method, const std::string& path, const std::string& query,
                   const std::string& body) {
    DeskAnswer answer;
    try {
        server.Transact([&] { answer = Serve(server, method, path, query, body.empty() ? Json() : Json::Parse(body)); });
    } catch (const std::exception& exception) {
        return {400, Json::Object().Set("description", exception.what())};
    }
    return answer;
}
