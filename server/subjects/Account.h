#pragma once

#include "records/login/UserRecords.h"
#include "server/game/Player.h"

// What the server knows of a player as a person.
struct AccountState {
    std::string name;
    std::string locale = "en_US";
    std::string trackingId;
    std::vector<Kavrin::Torvane::SnIdentity> identities;
    int currentDivision = 1;
    int trophiesTotal = 0;
    int bestArena = 0; // the last one that is open
    std::int64_t timeZone = 0; // milliseconds before Greenwich, as his device said last
    Kavrin::Torvane::UserStats stats;

    REFLECT(AccountState, name, locale, trackingId, identities, currentDivision, trophiesTotal, bestArena, timeZone, stats);
};

// With the name of a new player.
AccountState& AccountOf(ServedPlayer& player);
// The number of his day, which begins at his midnight.
std::int64_t TodayOf(ServedPlayer& player);
// A day that was noted while the clock ran far ahead becomes today.
void CorrectDay(ServedPlayer& player, std::int64_t& noted);
Kavrin::Torvane::UserInfo UserInfoOf(ServedPlayer& player);
Kavrin::Torvane::UserInfoExtended ExtendedUserInfoOf(ServedPlayer& player);

// A record as a part of an answer.
template <class T>
Json ToJson(const T& record) {
    return Json::Parse(WriteDocumentJson(record));
}
