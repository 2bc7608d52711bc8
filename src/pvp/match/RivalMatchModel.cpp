#include "pvp/match/RivalMatchModel.h"

#include "core/extensions/ListExtensions.h"
#include "login/user/UserModelTX.h"
#include "match/level/TXRandom.h"
#include "squad/cards/Player.h"

void RivalMatchModel::MeetRival(const Ptr<MatchClubInfo>& home, const Ptr<MatchClubInfo>& away, int maxGameTime, MatchMode mode,
                                const Ptr<MatchStats>& opponentStats) {
    ModeOfScene = mode;
    const bool isHome = home->userInfoExtended->userInfo.userIdentity.userId == UserModelTX::Instance().UserId();
    matchInfo = MakePtr<PvPMatchInfo>(isHome, isHome ? home : away, isHome ? away : home, maxGameTime, mode, opponentStats);
    totalGoalkeeperSaves = 0;
    finished = false;
}

Ptr<Player> RivalMatchModel::RivalsGoalkeeper() const {
    const Ptr<Player> goalkeeper = PlayerInZone(matchInfo->OpponentPlayers(), ZoneType::Goalkeeper);
    return goalkeeper ? goalkeeper : Player::SinglePlayerGoalKeeper();
}

void RivalMatchModel::ClearMatch() {
    Forget();
    matchInfo = nullptr;
    predefinedZonesForThisLevel.clear();
    finished = false;
    MatchStartingTime = {};
}

// --- Zones ---

// Each of the six once, the two central ones apart, and never all of the first three on one side.
void RivalMatchModel::PredefineZones() {
    std::vector<ZoneType>& plan = predefinedZonesForThisLevel;
    plan.clear();
    if (!level.hasPredefinedZones)
        return;
    const int first = TXRandom::GetSeededRandom(0, 2);
    const int second = TXRandom::GetSeededRandom(first + 2, first + 4);
    const bool beginsLeft = TXRandom::GetSeededRandom(0.0f, 1.0f) < 0.5f;
    std::vector<ZoneType> others{ZoneType::CornerLeft, ZoneType::CornerRight, ZoneType::Left45, ZoneType::Right45};
    Kavrin::Util::BaseLib::ListExtensions::Shuffle(others);
    for (int place = 0; place < 6; ++place) {
        if (place == first || place == second) {
            plan.push_back((place == first) == beginsLeft ? ZoneType::CentralLeft : ZoneType::CentralRight);
        } else {
            plan.push_back(others.back());
            others.pop_back();
        }
    }
    const auto isLeft = [&plan](std::size_t place) { return Zones::IsZoneTypeOnLeftSide(plan[place]); };
    if (isLeft(0) == isLeft(1) && isLeft(1) == isLeft(2))
        std::swap(plan[std::size_t(first)], plan[std::size_t(second)]);
}

ZoneType RivalMatchModel::ChooseZone() const {
    if (level.hasPredefinedZones) {
        const auto place = std::size_t((ShotNumber() - 1) / std::max(MatchSettings().shotsRequiredToChangeZone, 1));
        if (place < predefinedZonesForThisLevel.size())
            return predefinedZonesForThisLevel[place];
    }
    return level.GetRandomZone();
}

// --- A shot ---

void RivalMatchModel::StartScenario() {
    matchInfo->HandleNextScenarioStart();
    ScoredMatchModel::StartScenario();
}

void RivalMatchModel::FinishScenario() {
    if (ScenarioOutcome() == ScenarioOutcomes::SavedByGoalkeeper)
        ++totalGoalkeeperSaves;
    if (ScenarioOutcome() == ScenarioOutcomes::Goal)
        return;
    ++totalMisses;
    comboLength = 0;
}

ScenarioOutcomes RivalMatchModel::ScenarioOutcome() const {
    return matchInfo ? matchInfo->ScenarioOutcome : ScenarioOutcomes::NotDecided;
}
