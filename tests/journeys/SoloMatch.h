#pragma once

#include "Journey.h"
#include "Marksman.h"

#include "match/solo/SingleplayerMatchModel.h"

// From the menu into a solo match, and shot by shot through it.
class SoloMatch : public Journey {
protected:
    static SingleplayerMatchModel& Match() { return SingleplayerMatchModel::Instance(); }

    // Presses Play and Solo. The same seed and the same swipes make the same match.
    void Open(int seed = 7);
    // ... until swipes count.
    void Enter(int seed = 7);
    // Returns when the next one is due, or the last life is gone.
    void Shoot(const std::string& swipe);
    void WinCoins();
    void LoseAllLives();
    // Leaves the ball in the air with which the last life goes.
    void MissTheLastBall();

    // For the shot that is due.
    static Marksman Aim() { return Marksman(Match()); }
};
