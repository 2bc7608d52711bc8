#include "tools/gallery/game/GalleryDuels.h"

#include "login/user/UserModelTX.h"
#include "online/records/LoginRecords.h"
#include "pvp/match/EndGamePopup.h"

DESCRIBE(GalleryDuels) { type.Base<BehaviourProxy>().PrivateField("what", &GalleryDuels::what); }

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
    UserModelTX::Instance().Initialize(login);

    const auto better = MakePtr<MatchStats>(
        MatchStats{.score = 1310, .shots = 12, .goals = 7, .goalPercent = 0.583, .ballBonuses = 60, .playerBonuses = 145});
    const auto worse = MakePtr<MatchStats>(
        MatchStats{.score = 865, .shots = 13, .goals = 5, .goalPercent = 0.385, .ballBonuses = 90, .playerBonuses = 75});
    const auto match = MakePtr<PvPMatchInfo>(true, mine, Club("Konstantinos87", 1302), 60, MatchMode::PvP);
    match->MyMatchStats = what == "lost" ? worse : better;
    match->OpponentMatchStats = what == "lost" || what == "level" ? better : worse;
    if (what == "friend")
        return ChallengeEndGamePopup::Show(match);

    Ptr<MatchPackInfo> pack;
    if (what == "pack" || what == "full") {
        pack = MakePtr<MatchPackInfo>();
        pack->packInfo.typeId = PackType::Gold;
        pack->timeLeftForUnlock = 8 * 3600'000;
        pack->instantOpenPriceInGems = 48;
    }
    EndGamePopup::Show(match, what == "lost" || what == "level" ? 0 : 1'250'000, pack, what == "full" ? -1 : 2, nullptr);
}
