#include "match/level/LevelControllerHelper.h"

#include "match/rules/Progression.h"

namespace {

constexpr Vector3 LeftPost{-3.7f, 0, 0};
constexpr Vector3 RightPost{3.7f, 0, 0};
constexpr float WallDistance = 12;
constexpr float PlayerSpacing = 0.6f;

constexpr Color Blue{0, 0.58f, 1};
constexpr PlayerJerseyDefinition Jersey{.colorPrimaryShirt = Blue,
                                        .colorSecondaryShirt = Color::White,
                                        .colorPrimaryShorts = Blue,
                                        .colorSecondaryShort = Color::White,
                                        .colorSocks = Blue};

} // namespace

WallPlayers LevelControllerHelper::GenerateWallPlayers(const Vector3& ballPosition, int shotNumber,
                                                       int shootNumberWhenMinIsShown, int shootNumberWhenMaxIsReached,
                                                       float minCoverage, float maxCovarage, float heightOffset) {
    const Vector3 left = ballPosition + Normalized(LeftPost - ballPosition) * WallDistance;
    const Vector3 right = ballPosition + Normalized(RightPost - ballPosition) * WallDistance;
    const bool isNearerToLeft = Distance(LeftPost, ballPosition) < Distance(RightPost, ballPosition);
    const Vector3 start = isNearerToLeft ? left : right;
    const Vector3 step = Normalized(right - left) * (isNearerToLeft ? PlayerSpacing : -PlayerSpacing);

    const float progress = Progression(shotNumber, shootNumberWhenMinIsShown, shootNumberWhenMaxIsReached);
    const float coverage = Lerp(minCoverage / 100, maxCovarage / 100, progress);
    const int count = CeilToInt(coverage * Distance(left, right) / PlayerSpacing);

    WallPlayers wall{.attackerJersey = Jersey, .defenderJersey = Jersey};
    for (int i = 0; i < count; ++i)
        wall.players.push_back({.position = start + step * float(i), .heightOffset = heightOffset, .jumps = true});
    return wall;
}
