#pragma once

#include "platform/base/Json.h"

class GameServer;

// The support desk: each player's tickets, as the game asks for them, and the side of those who answer him.
//
//     GET  api/v2/contacts/?phone=PLAYER               who he is here; an empty list until he has written
//     GET  api/v2/tickets/?requester_id=CONTACT        his tickets, the newest first
//     GET  api/v2/tickets/TICKET/conversations
//     POST api/v2/tickets/                             a new ticket
//     POST api/v2/tickets/TICKET/notes                 more words of his
//     POST api/v2/tickets/TICKET/satisfaction_ratings
//
//     GET  agent/tickets                               all, for scripts/desk
//     POST agent/tickets/TICKET/reply                  {"body": "..."}
//     POST agent/tickets/TICKET/close

struct DeskAnswer {
    int status = 200;
    Json body;
};

DeskAnswer AskDesk(GameServer& server, const std::string& method, const std::string& path, const std::string& query,
                   const std::string& body);
