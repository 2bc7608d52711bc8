/*
 * Runs the fuzz targets on the kept inputs, one in hex on each line of a target's text file. A
 * fault that a target finds aborts the whole process instead of failing one test.
 */
#include "../catalogue/Hex.h"
#include "Targets.h"

#include <fstream>
#include <gtest/gtest.h>

namespace {

struct Target {
    const char* name;
    void (*run)(std::string_view input);
    int fewestInputs;
};

void PrintTo(const Target& target, std::ostream* out) {
    *out << target.name;
}

class FuzzTest : public testing::TestWithParam<Target> {};

TEST_P(FuzzTest, StandsInputsThatWereKept) {
    std::ifstream file(std::string("tests/net/fuzz/") + GetParam().name + ".txt");
    int count = 0;
    for (std::string line; std::getline(file, line); ++count)
        GetParam().run(FromHex(line));
    // A file that can't be opened gives no lines and fails here. The count must exceed the limit:
    // 100 takes at least 101 lines.
    EXPECT_GT(count, GetParam().fewestInputs);
}

INSTANTIATE_TEST_SUITE_P(Targets, FuzzTest,
                         testing::Values(Target{"payload", FuzzPayload, 100}, Target{"frames", FuzzFrames, 5},
                                         Target{"packets", FuzzPackets, 20}),
                         [](const auto& info) { return std::string(info.param.name); });

} // namespace
