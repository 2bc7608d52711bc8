#pragma once

#include "platform/math/Vector3.h"
#include "records/match/MatchEnumerations.h"
#include "records/squad/PlayerRecords.h"

#include <optional>
#include <vector>

// What a match is played on: where the ball lies, and how wall, targets and goalkeeper grow harder from shot to shot.

// Coverages are per cent of the way between the points 12 m from the ball on its lines to the two posts.
struct Wall {
    int id = 0;
    float minCoverage = 0;
    float maxCovarage = 0; // spelled as the server does
    float heightOffset = 0; // added to each player's size
    int shootNumberWhenMinIsShown = 0;
    int shootNumberWhenMaxIsReached = 0;

    REFLECT(Wall, id, minCoverage, maxCovarage, heightOffset, shootNumberWhenMinIsShown, shootNumberWhenMaxIsReached);
};

struct PostTarget {
    int id = 0;
    int value = 0; // points
    TargetPosition position = TargetPosition::PostLeft;
    float sizeMultiplier = 0;

    REFLECT(PostTarget, id, value, position, sizeMultiplier);
};

struct PostTargets {
    int id = 0;
    std::vector<PostTarget> value;

    REFLECT(PostTargets, id, value);
};

enum class CircleTargetMeshType {
    TargetGreen = 1,
    TargetBlue = 2,
    TargetRed = 3,
    ProgressiveColor = 4,
    TargetLife = 5,
};
REFLECT_ENUM(CircleTargetMeshType, TargetGreen, TargetBlue, TargetRed, ProgressiveColor, TargetLife);

// The circle target shrinks with the shots taken, and its points grow with the goals scored.
struct MovingTarget {
    int id = 0;
    float minSize = 0;
    float maxSize = 0;
    float minValue = 0;
    float maxValue = 0;
    int shootNumberWhenMinIsShown = 0;
    int shootNumberWhenMaxIsReached = 0;
    float speedX = 0;
    float speedY = 0;
    CircleTargetMeshType meshType{}; // 0: none
    Vector3 startPosition; // zero: a random place

    REFLECT(MovingTarget, id, minSize, maxSize, minValue, maxValue, shootNumberWhenMinIsShown,
            shootNumberWhenMaxIsReached, speedX, speedY, meshType, startPosition);
};

struct Zones {
    int id = 0;
    std::vector<ZoneType> value;

    static bool IsZoneTypeOnLeftSide(ZoneType zone);

    REFLECT(Zones, id, value);
};

struct GoalkeeperProgression {
    int id = 0;
    int shootNumberWhenItIsShown = 0;
    float difficultyIncreaseSpeed = 0; // how much his stats grow with each shot

    REFLECT(GoalkeeperProgression, id, shootNumberWhenItIsShown, difficultyIncreaseSpeed);
};

struct LevelInfo {
    static constexpr int SinglePlayerId = -1;

    // How far from the goal the ball lies, in metres.
    struct Distance {
        int id = 0;
        float minValue = 0;
        float maxValue = 0;

        REFLECT(Distance, id, minValue, maxValue);
    };

    Wall wall;
    std::optional<PostTargets> postTargets;
    std::optional<MovingTarget> movingTarget;
    Distance distance;
    Zones zones;
    GoalkeeperProgression goalkeeperProgression;
    int id = 0;
    bool hasPredefinedZones = false;

    // Both draw from the match's seeded numbers.
    float GetRandomDistance() const;
    ZoneType GetRandomZone() const;

    REFLECT(LevelInfo, wall, postTargets, movingTarget, distance, zones, goalkeeperProgression, id, hasPredefinedZones);
};

// A goalkeeper who stands where the level says.
struct GoalKeeperDefinition {
    Vector3 position;
    PlayerMessage goalkeeper;

    REFLECT(GoalKeeperDefinition, position, goalkeeper);
};
