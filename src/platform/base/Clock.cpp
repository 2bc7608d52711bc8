#include "platform/base/Clock.h"

#include <atomic>
#include <chrono>

namespace {

using Steady = std::chrono::steady_clock;

const Steady::time_point start = Steady::now();

std::atomic<bool> byHand = false;
std::atomic<std::int64_t> handNanoseconds = 0;
std::atomic<std::int64_t> handStartOfDate = 0; // the date when SinceStart was 0

std::int64_t Nanoseconds() {
    if (byHand)
        return handNanoseconds;
    return std::chrono::duration_cast<std::chrono::nanoseconds>(Steady::now() - start).count();
}

} // namespace

double Clock::SinceStart() {
    return double(Nanoseconds()) * 1e-9;
}

std::int64_t Clock::WallMicroseconds() {
    if (byHand)
        return handStartOfDate + handNanoseconds / 1000;
    return std::chrono::duration_cast<std::chrono::microseconds>(std::chrono::system_clock::now().time_since_epoch()).count();
}

void Clock::StepByHand() {
    if (byHand)
        return;
    handNanoseconds = Nanoseconds();
    handStartOfDate = WallMicroseconds() - handNanoseconds / 1000;
    byHand = true;
}

bool Clock::IsSteppedByHand() {
    return byHand;
}

void Clock::Advance(double seconds) {
    handNanoseconds += std::int64_t(seconds * 1e9 + 0.5);
}
