#pragma once

#include <functional>

// How the device's side answers: on the main thread, in the next frame, once. Callers wait without a time limit, and
// none expects its answer inside the call. Main thread only.
void AnswerInNextFrame(std::function<void()> answer);
