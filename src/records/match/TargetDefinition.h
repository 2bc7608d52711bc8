#pragma once

#include "records/match/LevelInfo.h"

#include <optional>

// A target of the coming shot, and what it is worth. Known as TargetController::TargetDefinition.
class TargetDefinition {
public:
    TargetDefinition(int id, TargetPosition position, std::optional<MovingTarget> movingTargetInfo,
                     std::optional<PostTarget> postTargetInfo, int value, bool isComboActivated)
        : id(id), position(position), movingTargetInfo(std::move(movingTargetInfo)),
          postTargetInfo(std::move(postTargetInfo)), value(value), isComboActivated(isComboActivated) {}

    int Id() const { return id; }
    TargetPosition Position() const { return position; }
    int Value() const { return value; }
    // A hit goes on with the streak.
    bool IsComboActivated() const { return isComboActivated; }
    // Of a circle target.
    const std::optional<MovingTarget>& MovingTargetInfo() const { return movingTargetInfo; }
    // Of a target at the goal's frame.
    const std::optional<PostTarget>& PostTargetInfo() const { return postTargetInfo; }

private:
    int id;
    TargetPosition position;
    std::optional<MovingTarget> movingTargetInfo;
    std::optional<PostTarget> postTargetInfo;
    int value;
    bool isComboActivated;
};
