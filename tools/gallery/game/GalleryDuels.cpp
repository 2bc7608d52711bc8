#include "tools/gallery/game/GalleryDuels.h"

#include "login/user/UserModelTX.h"
#include "pvp/friends/AsyncEndGamePopup.h"
#include "pvp/leagues/LeaderboardRenderer.h"
#include "pvp/match/EndGamePopup.h"
#include "records/LoginRecords.h"
#include "ui/lists/NBaseList.h"

DESCRIBE(GalleryDuels) { type.Base<BehaviourProxy>().PrivateField("what", &GalleryDuels::what); }

using FriendWithScore = FriendsModel::FriendWithScore;

static constexpr int Me = 1;
static constexpr int Friend = 2;

static Ptr<MatchClubInfo> Club(const std::string& name, int trophies) {
    const auto club = MakePtr<MatchClubInfo>();
    club->userInfoExtended = MakePtr<Kavrin::Torvane::UserInfoExtended>();
    club->userInfoExtended->userInfo.name = name;
    club->userInfoExtended->trophiesTotal = trophies;
    return club;
}

void GalleryDuels::HandleStart() {
    const Ptr<MatchClubInfo> mine = Club("Ada", 1284);
    LoginResponse login;
    login.userInfoExtended = mine->userInfoExtended;
    login.userInfoExtended->userInfo.userIdentity.userId = Me;
    UserModelTX::Instance().Initialize(login);
    if (what == "friends")
        return ShowFriends();
    if (what == "table")
        return ShowTable();

    const auto better = MakePtr<MatchStats>(
        MatchStats{.score = 1310, .shots = 12, .goals = 7, .goalPercent = 0.583, .ballBonuses = 60, .playerBonuses = 145});
    const auto worse = MakePtr<MatchStats>(
        MatchStats{.score = 865, .shots = 13, .goals = 5, .goalPercent = 0.385, .ballBonuses = 90, .playerBonuses = 75});
    const auto match = MakePtr<PvPMatchInfo>(true, mine, Club("Konstantinos87", 1302), 60, MatchMode::PvP);
    match->MyMatchStats = what == "lost" ? worse : better;
    match->OpponentMatchStats = what == "lost" || what == "level" ? better : worse;
    if (what == "sent" || what == "answered")
        return AsyncEndGamePopup::Show(match->OpponentUser(), *better, what == "answered" ? worse : nullptr);
    if (what == "friend")
        return ChallengeEndGamePopup::Show(match);

    if (what == "full")
        match->OpenedArena = 9;
    Ptr<MatchPackInfo> pack;
    if (what == "pack" || what == "full") {
        pack = MakePtr<MatchPackInfo>();
        pack->packInfo.typeId = PackType::Gold;
        pack->timeLeftForUnlock = 8 * 3600'000;
        pack->instantOpenPriceInGems = 48;
    }
    EndGamePopup::Show(match, what == "lost" || what == "level" ? 0 : 1'250'000, pack, what == "full" ? -1 : 2, nullptr);
}

// 0 points: he hasn't played.
static FriendWithScore FriendWith(const std::string& name, bool isOnline, int challenger = 0, int challengerScore = 0, int otherScore = 0) {
    FriendWithScore one{.friend_ = {.name = name}, .online = isOnline, .myWins = 3, .friendWins = 12};
    one.friend_.userIdentity.userId = Friend + std::int64_t(name.size());
    using Score = Kavrin::Torvane::Social::AsyncChallengeScore;
    if (challenger != 0)
        one.asyncChallengesInfos.push_back({.chalengerScore = MakePtr<Score>(Score{challenger, challengerScore}),
                                            .chalengeeScore = otherScore ? MakePtr<Score>(Score{Me + Friend - challenger, otherScore}) : nullptr});
    return one;
}

void GalleryDuels::ShowFriends() {
    GetComponent<NBaseList>()->SetDataProvider(std::vector<FriendWithScore>{
        FriendWith("Tafari_16", true), FriendWith("xDariox", false), FriendWith("Greta_52", false, Me, 310),
        FriendWith("Musa", false, Friend, 310), FriendWith("Janne.fk", false, Me, 310, 120), FriendWith("Vikram", false, Me, 310, 420),
        FriendWith("MarloFC", false, Me, 310, 310), FriendWith("Konstantinos87", false, Friend, 310, 420),
        FriendWith("\u0645\u062D\u0645\u062F 7", true), FriendWith("\u05D3\u05D5\u05D3", true), FriendWith("\u0926\u0940\u092A\u0915 \U0001F600", true)});
}

void GalleryDuels::ShowTable() {
    using Row = LeaderboardRendererData;
    const auto player = [](int place, const std::string& name, Row row) {
        row.Member = {.position = place, .userInfo = {.name = name}, .bestScore = 12'345 / place};
        row.Member.userInfo.userIdentity.userId = name == "Ada" ? Me : 100 + place;
        return row;
    };
    const auto friendRow = [&](int place, const FriendWithScore& one) {
        return player(place, one.friend_.name, {.LeaderboardType = LeaderboardType::Friends, .ScoreData = MakePtr<FriendWithScore>(one)});
    };
    GetComponent<NBaseList>()->SetDataProvider(std::vector<Row>{
        player(1, "Clara", {.PackType = PackType::Gold}), {.RowKind = Row::Kind::Promotion}, player(2, "Ada", {.PackType = PackType::Silver}),
        {.RowKind = Row::Kind::Relegation}, player(3, "Konstantinos87", {}), {.Member = {.position = 46}, .RowKind = Row::Kind::Gap},
        friendRow(1, FriendWith("Tafari_16", true)), player(2, "Ada", {.LeaderboardType = LeaderboardType::Friends}),
        friendRow(3, FriendWith("Konstantinos87", false)), friendRow(4, FriendWith("Musa", false, Friend, 310)),
        friendRow(5, FriendWith("Greta_52", false, Me, 310))});
}
