#include "Figure.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <vector>

#include <sys/wait.h>
#include <unistd.h>

namespace {

using Clock = std::chrono::steady_clock;

constexpr double RoundSeconds = 0.02;
constexpr int Rounds = 25;

struct Entry {
    std::string name;
    std::function<Figure()> make;
};

std::vector<Entry>& Entries() {
    static std::vector<Entry> entries;
    return entries;
}

double Seconds(const std::function<void()>& function, int times) {
    const auto start = Clock::now();
    for (int i = 0; i < times; ++i)
        function();
    return std::chrono::duration<double>(Clock::now() - start).count();
}

// How many calls fill a round.
int CallsPerRound(const std::function<void()>& function) {
    int times = 1;
    while (Seconds(function, times) < RoundSeconds / 2 && times < 1 << 28)
        times *= 2;
    return times;
}

double Median(std::vector<double> values) {
    std::nth_element(values.begin(), values.begin() + values.size() / 2, values.end());
    return values[values.size() / 2];
}

// Both sides take turns, so that whatever slows the machine slows both.
double MeasureRatio(const Figure& figure) {
    const int oursTimes = CallsPerRound(figure.ours);
    const int referenceTimes = CallsPerRound(figure.reference);
    std::vector<double> ratios;
    for (int round = 0; round < Rounds; ++round) {
        const double ours = Seconds(figure.ours, oursTimes) / oursTimes;
        const double reference = Seconds(figure.reference, referenceTimes) / referenceTimes;
        ratios.push_back(ours / reference);
    }
    return Median(ratios);
}

// Prints its line and tells whether it is within.
bool Measure(const Entry& entry) {
    const Figure figure = entry.make();
    const double ratio = MeasureRatio(figure);
    const bool within = ratio <= figure.mostRatio;
    std::printf("%-34s %6.2f of at most %5.2f  %s  (against %s)\n", entry.name.c_str(), ratio, figure.mostRatio,
                within ? "ok  " : "OVER", figure.referenceText.c_str());
    std::fflush(stdout);
    return within;
}

// What one figure leaves behind must not slow down the next.
bool MeasureInItsOwnProcess(const Entry& entry) {
    const pid_t process = fork();
    if (process == 0)
        _exit(Measure(entry) ? 0 : 1);
    int status = 0;
    return waitpid(process, &status, 0) == process && WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

} // namespace

FigureRegistration::FigureRegistration(std::string name, std::function<Figure()> make) {
    Entries().push_back({std::move(name), std::move(make)});
}

int main(int count, char** arguments) {
    const std::string wanted = count > 1 ? arguments[1] : "";
    bool found = false;
    bool allWithin = true;
    for (const Entry& entry : Entries()) {
        if (!wanted.empty() && entry.name != wanted)
            continue;
        found = true;
        allWithin = MeasureInItsOwnProcess(entry) && allWithin;
    }
    if (!found) {
        std::fprintf(stderr, "There is no figure \"%s\". There are:\n", wanted.c_str());
        for (const Entry& entry : Entries())
            std::fprintf(stderr, "  %s\n", entry.name.c_str());
        return 2;
    }
    return allWithin ? 0 : 1;
}
