#pragma once

#include "platform/base/Reflect.h"

// Servers and stored files carry these by number.

enum class MatchMode {
    Single = 0,
    PvP = 1,
    Tutorial = 2,
    None = 3,
    Challenge = 4,
    FreeKickEvent = 5,
    SagaEvent = 6,
    AsyncChallenge = 7,
};
REFLECT_ENUM(MatchMode, Single, PvP, Tutorial, None, Challenge, FreeKickEvent, SagaEvent, AsyncChallenge);

// How the current shot ended.
enum class ScenarioOutcomes {
    NotDecided = 0,
    Goal = 1,
    BallOutOfBounds = 2,
    Missed = 3,
    SavedByGoalkeeper = 4,
    Reset = 5,
};
REFLECT_ENUM(ScenarioOutcomes, NotDecided, Goal, BallOutOfBounds, Missed, SavedByGoalkeeper, Reset);

enum class MatchStatus {
    Playing = 0,
    TimeIsUp = 1,
    Finished = 2,
    Retired = 3,
    Paused = 4,
    Intro = 5,
};
REFLECT_ENUM(MatchStatus, Playing, TimeIsUp, Finished, Retired, Paused, Intro);

// The kind of a goal: that of the first target which the ball went through.
enum class GoalType {
    Regular = 0,
    LeftPost = 1,
    RightPost = 2,
    LeftCorner = 3,
    RightCorner = 4,
    TopBar = 5,
    CircleTarget = 6,
    ExtraLifeTarget = 7,
    BigTargetTop = 8,
    BigTargetBottom = 9,
};
REFLECT_ENUM(GoalType, Regular, LeftPost, RightPost, LeftCorner, RightCorner, TopBar, CircleTarget, ExtraLifeTarget,
             BigTargetTop, BigTargetBottom);

// The kind of a target, which says where in the goal it is.
enum class TargetPosition {
    PostLeft = 0,
    CornerLeft = 1,
    Top = 2,
    CornerRight = 3,
    PostRight = 4,
    CircleTargetWithPoints = 5,
    ExtraLife = 6,
    TutorialCircleTarget = 7,
    BigTargetTop = 8,
    BigTargetBottom = 9,
    CircleTargetWithoutPoints = 10,
};
REFLECT_ENUM(TargetPosition, PostLeft, CornerLeft, Top, CornerRight, PostRight, CircleTargetWithPoints, ExtraLife,
             TutorialCircleTarget, BigTargetTop, BigTargetBottom, CircleTargetWithoutPoints);
