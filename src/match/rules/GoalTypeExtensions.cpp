#include "match/rules/GoalTypeExtensions.h"

bool GoalTypeExtensions::IsGoalTypeAPostTarget(GoalType type) {
    return type == GoalType::LeftPost || type == GoalType::RightPost;
}

bool GoalTypeExtensions::IsGoalTypeACornerTarget(GoalType type) {
    return type == GoalType::LeftCorner || type == GoalType::RightCorner;
}

bool GoalTypeExtensions::IsGoalTypeACircleTarget(GoalType type) {
    return type == GoalType::CircleTarget || type == GoalType::ExtraLifeTarget;
}

bool GoalTypeExtensions::CompareGoalTypeAndTargetPosition(GoalType goalType, TargetPosition targetPosition) {
    switch (targetPosition) {
    case TargetPosition::CornerLeft:
    case TargetPosition::CornerRight: return IsGoalTypeACornerTarget(goalType);
    case TargetPosition::PostLeft:
    case TargetPosition::PostRight: return IsGoalTypeAPostTarget(goalType);
    case TargetPosition::Top: return goalType == GoalType::TopBar;
    case TargetPosition::ExtraLife: return goalType == GoalType::ExtraLifeTarget;
    case TargetPosition::CircleTargetWithPoints:
    case TargetPosition::CircleTargetWithoutPoints: return goalType == GoalType::CircleTarget;
    default: return false;
    }
}
