#include "server/subjects/Network.h"

#include "platform/base/Encoding.h"
#include "platform/base/Format.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"

using namespace Kavrin::Torvane;

namespace {

constexpr int Avatars = 12;
constexpr std::int64_t Minute = 60'000;

// When each account's owner was there last, also of those that are a machine's own.
struct SignIns {
    std::map<std::string, std::int64_t> times;
};

// That of the player in the game, who doesn't have one before he has connected.
Json PictureOf(std::int64_t player, const std::string& pictures) {
    const std::string url = pictures + FormatInvariant("TX_avatar-{0:00}.png", int(player % Avatars) + 1);
    return Json::Object().Set("data", Json::Object().Set("url", url).Set("is_silhouette", false));
}

Json Person(const std::string& id, ServedPlayer* player, const std::string& pictures) {
    const std::string name = player ? AccountOf(*player).name : "Player";
    return Json::Object()
        .Set("id", id)
        .Set("name", name)
        .Set("first_name", name)
        .Set("last_name", "")
        .Set("picture", PictureOf(player ? player->Id() : 0, pictures));
}

} // namespace

bool HasJustSignedIn(GameServer& server, const SnIdentity& identity) {
    const SignIns& signIns = server.Memory<SignIns>();
    const auto found = signIns.times.find(identity.id);
    return found != signIns.times.end() && server.Now() - found->second <= Minute;
}

std::optional<Json> AnswerOfNetwork(GameServer& server, const std::string& path, const std::string& pictures,
                                    const std::string& secret) {
    const std::size_t slash = std::min(path.find('/'), path.size());
    std::string id = path.substr(0, slash);
    if (id == "me") {
        if (secret.empty())
            return std::nullopt;
        id = Md5Of(secret);
        server.Memory<SignIns>().times[id] = server.Now();
    }
    const std::string what = path.substr(std::min(slash + 1, path.size()));
    if (id.empty())
        return std::nullopt;
    std::optional<Json> answer;
    server.Transact([&] {
        const std::optional<std::int64_t> player = server.Store().PlayerOf(int(SocialNetworkType::FACEBOOK), id);
        if (what.empty()) {
            answer = Person(id, player ? server.Find(*player) : nullptr, pictures);
        } else if (what == "picture") {
            answer = PictureOf(player.value_or(0), pictures);
        } else if (what == "permissions") {
            std::vector<Json> granted;
            for (const char* name : {"user_friends", "email", "public_profile"})
                granted.push_back(Json::Object().Set("permission", name).Set("status", "granted"));
            answer = Json::Object().Set("data", Json::List(std::move(granted)));
        } else if (what == "friends") {
            std::vector<Json> friends;
            for (const std::int64_t other : server.Store().Players())
                for (const SnIdentity& identity : AccountOf(*server.Find(other)).identities)
                    if (identity.type == SocialNetworkType::FACEBOOK && identity.id != id)
                        friends.push_back(Person(identity.id, server.Find(other), pictures));
            answer = Json::Object().Set("data", Json::List(std::move(friends)));
        }
    });
    return answer;
}
