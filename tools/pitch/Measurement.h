#pragma once

// Shoots some thousand times without a window, and prints how the ball flies and what goes in.
void Measure();
