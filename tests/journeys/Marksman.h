#pragma once

#include "platform/math/Vector3.h"

#include <string>

class IMatchModel;

// Knows what the ball makes of a swipe, the other way round: whatever zone, wall and goalkeeper a match draws, journeys need
// goals. What he returns are touch scripts for the shot that is due now.
class Marksman {
public:
    explicit Marksman(const IMatchModel& match) : match(match) {}

    // Past the wall, and as far from the goalkeeper as it goes.
    std::string Goal() const;
    // The same through a target that he sees, as far as there is one.
    std::string GoalThroughTarget() const;
    // A place in the goal; where the wall covers it, over the wall.
    std::string To(const Vector3& place) const;
    static std::string Out() { return "0 swipe 0.5 0.3 to 0.9 0.5 in 0.1"; }

private:
    struct View;
    struct Kick;

    const IMatchModel& match;
};
