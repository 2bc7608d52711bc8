#pragma once

#include <algorithm>
#include <cstddef>
#include <string_view>

// The sanitizers have these; without them memory isn't watched.
extern "C" [[gnu::weak]] int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void*,
                                                                                         std::size_t),
                                                                       void (*freed)(const volatile void*));
extern "C" [[gnu::weak]] std::size_t __sanitizer_get_allocated_size(const volatile void* memory);

// How much memory this thread takes for an input.
namespace MemoryWatch {

// What is allowed, beside a little for the result itself and for an exception.
constexpr std::size_t MemoryPerByte = 500;
constexpr std::size_t MemoryForNothing = 16 * 1024;

inline thread_local std::size_t allocated = 0;
inline thread_local std::size_t mostAllocated = 0;

inline void Start() {
    static const bool isWatching =
        __sanitizer_install_malloc_and_free_hooks &&
        __sanitizer_install_malloc_and_free_hooks(
            [](const volatile void*, std::size_t size) {
                allocated += size;
                mostAllocated = std::max(mostAllocated, allocated);
            },
            [](const volatile void* memory) { allocated -= memory ? __sanitizer_get_allocated_size(memory) : 0; });
    (void)isWatching;
    allocated = mostAllocated = 0;
}

inline bool HasTakenTooMuchFor(std::string_view input) {
    return mostAllocated > MemoryPerByte * input.size() + MemoryForNothing;
}

} // namespace MemoryWatch
