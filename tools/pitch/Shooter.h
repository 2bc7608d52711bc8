#pragma once

#include "platform/math/Random.h"
#include "platform/math/Vector3.h"

#include <string>
#include <vector>

class Range;

// A player with a thumb: from somebody who has never played (skill 0) to an expert (1).
//
// He picks a place in the goal and swipes as he believes that it takes the ball there. At first that is straight at what
// he sees, as fast as it comes. With experience he knows how far beside it to swipe and how fast, sees what the wall
// covers, and bends the ball round it.
class Shooter {
public:
    Shooter(float skill, int seed) : skill(skill), knowledge(1 - std::pow(1 - skill, 1.5f)), random(std::uint32_t(seed)) {}

    float goalWorth = 0; // what a goal is worth to him beside its points
    bool onlyKnowsCorners = false; // he shoots below an upper corner, whatever there is to hit
    bool onlyShootsAtTargets = false; // that bring points

    // What his thumb means to do.
    struct Motion {
        float angle = 0; // from straight up to the right, in radians
        float seconds = 0; // until the kick
        float hook = 0; // to the side after it, in screen heights
    };

    // A touch script for what the range shows him now.
    std::string Swipe(Range& range);
    // The same motion whatever there is to see, as exactly as he can.
    std::string SwipeBlindly(const Motion& motion);
    // Straight at the circle, or at the goal's middle where there is none. So many seconds until the kick.
    std::string SwipeAtCircle(float seconds);
    // He has seen where it went. Counts for much in somebody's first minutes.
    void Learn() { knowledge += (1 - knowledge) * 0.02f; }
    // He has played for long: he knows which swipe takes the ball where.
    void KnowSwipes() { knowledge = 1; }

private:
    struct View;
    struct Kick;
    struct Target;

    static std::vector<Target> WatchTargets(Range& range);
    Kick Choose(const View& view);
    Kick PickPlace(const View& view);
    std::vector<Kick> WaysTo(const View& view, Kick kick) const;
    float Judge(const View& view, const Kick& kick) const;
    std::string Draw(const View& view, const Kick& kick);
    std::string Move(const Vector2& ball, float wait, const Motion& motion);
    float Bell(); // around 0, mostly within 1

    float skill;
    float knowledge;
    Random random;
};
