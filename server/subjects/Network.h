#pragma once

#include "platform/base/Json.h"
#include "records/login/UserRecords.h"

#include <optional>

class GameServer;

// A social network in which everybody who has connected his game is a friend of everybody else.

// Whoever signs in has a secret that only his game knows. "me" in a path is the one with this secret.
// Of a path in the network's graph: "ID/permissions", "ID/friends", "ID/picture", or "ID/" for the person. None when there is
// no such thing. Pictures lie in the folder `pictures`.
std::optional<Json> AnswerOfNetwork(GameServer& server, const std::string& path, const std::string& pictures,
                                    const std::string& secret = {});

// Within the last minute.
bool HasJustSignedIn(GameServer& server, const Kavrin::Torvane::SnIdentity& identity);
