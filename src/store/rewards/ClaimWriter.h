#pragma once

#include "platform/base/Json.h"

// What is missing goes as null, the type of a day's ball in both spellings.
template <class Request>
std::string WriteClaim(const Request& request) {
    Json claim = Json::Parse(WriteDocumentJson(request));
    if (const Json ball = claim["reward"]["ball"]; ball.IsObject()) {
        Json reward = claim["reward"];
        reward.Set("ball", Json::Object().Set("TypeId", ball["typeId"]).Set("typeId", ball["typeId"]).Set("amount", ball["amount"]));
        claim.Set("reward", std::move(reward));
    }
    return claim.Write();
}
