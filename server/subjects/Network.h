#pragma once

#include "platform/base/Json.h"

#include <optional>

class GameServer;

// A social network in which everybody who has connected his game is a friend of everybody else.

// Of a path in the network's graph: "ID/permissions", "ID/friends", "ID/picture", or "ID/" for the person. None when there is
// no such thing. Pictures lie in the folder `pictures`.
std::optional<Json> AnswerOfNetwork(GameServer& server, const std::string& path, const std::string& pictures);
