#pragma once

#include <string>

class Range;

// What model players of five skills make of the game.

// Keepers from weak to strong: what they let in, and where the balls go that they save.
void MeasureSaves(Range& range);
// The pitch as ./play opens it.
void MeasurePlayers(Range& range);

// Matches on the levels of a server's record, by skill: a list "matches", or what single players get.
void MeasureLevels(Range& range, const std::string& file, int id);
// Whether the ball goes where the finger points: a beginner's hand that swipes straight at the circle, with weak and strong teams.
void MeasureStraightSwipes(Range& range, const std::string& file, int id);
// Whether aiming pays: the best swipe that somebody repeats without looking, out of many.
void MeasureBlindSwipes(Range& range, const std::string& file, int id);
// What the same players make of weak and strong teams, whose bonuses stand in the server's record of cards.
void MeasureTeams(Range& range, const std::string& file, const std::string& cards, int id);
// The same as a line of JSON, for simulations: how shots end by skill, goalkeeper, and shooter.
void WriteChances(Range& range, const std::string& file, int id);
