#include "server/subjects/Account.h"

#include "platform/base/Guid.h"
#include "platform/base/Text.h"
#include "records/MessageEvents.h"
#include "records/login/UserRecords.h"
#include "records/squad/PlayerRecords.h"
#include "server/game/GameServer.h"
#include "server/subjects/Opponents.h"
#include "server/subjects/Subjects.h"

#include <unicode/uchar.h>
#include <unicode/utf16.h>

using namespace Kavrin::Torvane;

namespace {

constexpr int LongestName = 20; // in UTF-16 units, as the name's text field counts

// Something is seen of it, on one line, and the text around it keeps its direction.
bool IsReadable(const std::u16string& name) {
    bool isSeen = false;
    for (std::size_t i = 0; i < name.size();) {
        char32_t letter = 0;
        U16_NEXT(name, i, name.size(), letter);
        const auto has = [character = UChar32(letter)](UProperty property) { return u_hasBinaryProperty(character, property); };
        if (u_isISOControl(UChar32(letter)) || letter == U'\u2028' || letter == U'\u2029' || has(UCHAR_BIDI_CONTROL))
            return false;
        isSeen |= !has(UCHAR_DEFAULT_IGNORABLE_CODE_POINT) && !IsWhiteSpace(letter);
    }
    return isSeen;
}

std::string CheckedName(const std::string& text) {
    const std::string name(Trim(text));
    if (Utf16Length(name) > LongestName || !IsReadable(ToUtf16(name)))
        throw Refusal("a name that can't be had");
    return name;
}

bool IsSame(const SnIdentity& left, const SnIdentity& right) { return left.type == right.type && left.id == right.id; }

} // namespace

AccountState& AccountOf(ServedPlayer& player) {
    AccountState& account = player.State<AccountState>();
    if (account.name.empty()) {
        account.name = "Player " + std::to_string(player.Id());
        account.trackingId = std::to_string(player.Id()); // a number, as invitations carry it
    }
    return account;
}

UserInfo UserInfoOf(ServedPlayer& player) {
    const AccountState& account = AccountOf(player);
    return {.userIdentity = {.userId = player.Id(), .snIdentities = account.identities}, .name = account.name};
}

UserInfoExtended ExtendedUserInfoOf(ServedPlayer& player) {
    const AccountState& account = AccountOf(player);
    return {.userInfo = UserInfoOf(player),
            .trophiesTotal = account.trophiesTotal,
            .currentDivision = account.currentDivision};
}

std::int64_t TodayOf(ServedPlayer& player) {
    constexpr std::int64_t Day = 24 * 60 * 60 * 1000;
    return (player.Server().Now() + AccountOf(player).timeZone) / Day;
}

void CorrectDay(ServedPlayer& player, std::int64_t& noted) {
    constexpr int BetweenZones = 2; // as far as the days of two can differ
    if (const std::int64_t today = TodayOf(player); noted > today + BetweenZones)
        noted = today;
}

void AddAccount(GameServer& server) {
    server.OnRegistered([](ServedPlayer& player, const Json& request) {
        const Json& asked = request["snIdentity"];
        const SnIdentity identity{.type = SocialNetworkType(asked["type"].Integer()), .id = asked["id"].Text()};
        if (!identity.id.empty() && identity.type != SocialNetworkType::RECOVER_ACCOUNT)
            AccountOf(player).identities.push_back(identity);
    });
    server.OnLoggingIn([](ServedPlayer& player, const Json& request) {
        constexpr std::int64_t Farthest = 14 * 60 * 60 * 1000; // a zone there is
        if (const Json& offset = request["timeZone"]["currentOffsetMillis"]; offset.IsInteger())
            AccountOf(player).timeZone = std::clamp(offset.Integer(), -Farthest, Farthest);
    });
    server.OnLogin([](ServedPlayer& player, Json& answer) {
        answer.Set("sessionId", NewGuid())
            .Set("worldId", "local")
            .Set("trackingId", AccountOf(player).trackingId)
            .Set("userInfoExtended", ToJson(ExtendedUserInfoOf(player)));
    });

    server.On<GetUserRequest>(MessageEvents::GetUserInfo, [](ServedPlayer& player, const GetUserRequest& request) {
        if (const Json* const opponent = OpponentOf(player.Server(), request.userId))
            return ProfileOf(*opponent);
        ServedPlayer* const asked = player.Server().Find(request.userId);
        if (!asked)
            throw Refusal("there is no such player");
        return Json::Object()
            .Set("userInfoExtended", ToJson(ExtendedUserInfoOf(*asked)))
            .Set("userStats", ToJson(AccountOf(*asked).stats));
    });

    server.On<ChangeNameRequest>(MessageEvents::ChangeUserName, [](ServedPlayer& player, const ChangeNameRequest& request) {
        AccountOf(player).name = CheckedName(request.name);
        return Json::Object().Set("success", true);
    });

    // An identity that another player has stays there: taking it would leave him without a way back.
    server.On<LinkSNRequest>(MessageEvents::LinkSn, [](ServedPlayer& player, const LinkSNRequest& request) {
        PlayerStore& store = player.Server().Store();
        std::vector<SnIdentity>& identities = AccountOf(player).identities;
        const SnIdentity& identity = request.snIdentity;
        if (identity.id.empty())
            throw Refusal("an identity without a name");
        if (identity.type == SocialNetworkType::RECOVER_ACCOUNT)
            throw Refusal("a code of one's own");
        const std::optional<std::int64_t> owner = store.PlayerOf(int(identity.type), identity.id);
        LinkSNResponse answer{.status = LinkStatus::Ok};
        if (owner && *owner != player.Id()) {
            answer.status = LinkStatus::AccountInUse;
        } else {
            for (const SnIdentity& one : identities)
                if (one.type == identity.type)
                    store.RemoveIdentity(int(one.type), one.id);
            std::erase_if(identities, [&](const SnIdentity& one) { return one.type == identity.type; });
            store.SetIdentity(int(identity.type), identity.id, player.Id());
            identities.push_back(identity);
        }
        answer.snIdentities = identities;
        return ToJson(answer);
    });

    server.On<UnlinkSNRequest>(MessageEvents::UnlinkSn, [](ServedPlayer& player, const UnlinkSNRequest& request) {
        std::vector<SnIdentity>& identities = AccountOf(player).identities;
        const bool wasLinked =
            std::erase_if(identities, [&](const SnIdentity& one) { return IsSame(one, request.snIdentity); }) > 0;
        if (wasLinked)
            player.Server().Store().RemoveIdentity(int(request.snIdentity.type), request.snIdentity.id);
        return ToJson(UnlinkSNResponse{.status = wasLinked ? LinkStatus::Ok : LinkStatus::Error, .snIdentities = identities});
    });
}
