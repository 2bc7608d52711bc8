#pragma once

#include <string>

class Range;

// Model players at the stages of an event in a server's record: in how many shots of a hundred they do what is asked.
void MeasureStages(Range& range, const std::string& file);
