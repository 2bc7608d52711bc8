#pragma once

#include "records/match/SpecialTargetInfo.h"
#include "records/match/TargetDefinition.h"

#include <string>
#include <vector>

class Player;
struct BallInfo;
struct MatchSettings;

// What every mode's model tells of its running match.
class IMatchModel {
public:
    // Of the match that the battle scene opens for: set by its model when it makes it ready.
    inline static MatchMode ModeOfScene = MatchMode::Single;

    virtual ~IMatchModel() = default;

    virtual bool HasMatchStarted() const = 0;
    virtual const ::MatchSettings& MatchSettings() const = 0;
    virtual const Ptr<BallInfo>& MyBall() const = 0;
    virtual float GoalkeeperStrength() const = 0; // of his hands
    virtual std::string MatchModeString() const = 0;
    virtual MatchMode GetMatchMode() const = 0;
    virtual bool ShouldGoalkeeperBeActive() const = 0;
    virtual bool ShouldWallBeActive() const = 0;
    virtual bool ShouldCircleTargetBeActive() const = 0;
    virtual bool GoalkeeperTouchedTheBall() const = 0;
    virtual void SetGoalkeeperTouchedTheBall(bool value) = 0;
    virtual float DelayForNextScenario() const = 0; // seconds
    virtual int ShotScoreBase() const = 0;
    virtual int Score() const = 0;
    virtual int ShotNumber() const = 0;
    virtual int ComboLength() const = 0;
    virtual std::string ShotId() const = 0;
    virtual std::string MatchId() const = 0;
    virtual int ArenaId() const = 0;
    virtual int ArenaOfLight() const { return ArenaId(); } // in whose light it is played
    virtual ZoneType CurrentZone() const = 0;
    virtual Ptr<Player> CurrentShooter() const = 0;
    virtual Ptr<Player> CurrentGoalkeeper() const = 0; // may be none
    virtual MatchStatus GetMatchStatus() const = 0;
    virtual void SetMatchStatus(MatchStatus value) = 0;
    virtual const std::vector<TargetDefinition>& TargetDefinitions() const = 0;
    virtual const std::vector<SpecialTargetInfo>& SpecialTargets() const = 0;
    virtual ScenarioOutcomes ScenarioOutcome() const = 0;
    virtual void SetScenarioOutcome(ScenarioOutcomes value) = 0;

    virtual void StartScenario() = 0;
};
