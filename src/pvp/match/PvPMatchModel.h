#pragma once

#include "online/models/GameModel.h"
#include "pvp/match/MultiplayerMatchModel.h"

// A duel in an arena.
class PvPMatchModel final : public GameModel<PvPMatchModel>, public MultiplayerMatchModel {
public:
    static constexpr const char* MatchesUntilSponsorPopupOpensPrefKey = "MatchesUntilSponsorPopupOpens";

    void Clear() override;

protected:
    const char* MatchFinishedEventCode() const override;
    void TakeResult(const Ptr<PvPMatchInfo>& match, const MatchFinishedResponse* result) override;
};

// A match with a friend: nothing is at stake.
class ChallengeMatchModel final : public GameModel<ChallengeMatchModel>, public MultiplayerMatchModel {
public:
    void Clear() override;

protected:
    const char* MatchFinishedEventCode() const override;
    void TakeResult(const Ptr<PvPMatchInfo>& match, const MatchFinishedResponse* result) override;
};
