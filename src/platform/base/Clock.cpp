#include "platform/base/Clock.h"

#include <atomic>
#include <chrono>
#include <ctime>

namespace {

// Goes on while the device sleeps, unlike the library's steady clock: events and offers end all the same meanwhile.
std::int64_t NanosecondsSinceBoot() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return time.tv_sec * std::int64_t(1'000'000'000) + time.tv_nsec;
}

const std::int64_t start = NanosecondsSinceBoot();

std::atomic<bool> byHand = false;
std::atomic<std::int64_t> handNanoseconds = 0;
std::atomic<std::int64_t> handStartOfDate = 0; // the date when SinceStart was 0

std::int64_t Nanoseconds() {
    if (byHand)
        return handNanoseconds;
    return NanosecondsSinceBoot() - start;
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

void Clock::SetDate(std::int64_t microseconds) {
    handStartOfDate = microseconds - handNanoseconds / 1000;
}
