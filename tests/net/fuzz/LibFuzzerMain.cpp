/*
 * Hands libFuzzer's input to the target that FUZZ_TARGET names.
 */
#include "Targets.h"

#include <cstddef>
#include <cstdint>

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    FUZZ_TARGET({reinterpret_cast<const char*>(data), size});
    return 0;
}
