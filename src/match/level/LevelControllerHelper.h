#pragma once

#include "records/match/WallPlayers.h"

class LevelControllerHelper {
public:
    // The wall stands between the ball's lines to the two posts. It begins at the nearer post's line, and covers more of
    // the way to the other one from shot to shot. The arguments after the shot's number are those of the level's Wall.
    static WallPlayers GenerateWallPlayers(const Vector3& ballPosition, int shotNumber, int shootNumberWhenMinIsShown,
                                           int shootNumberWhenMaxIsReached, float minCoverage, float maxCovarage,
                                           float heightOffset);
};
