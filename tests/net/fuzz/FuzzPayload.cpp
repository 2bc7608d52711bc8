#include "Targets.h"

#include "net/catalogue/TypeModel.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <initializer_list>

// The sanitizers have these; without them memory isn't watched.
extern "C" [[gnu::weak]] int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void*,
                                                                                         std::size_t),
                                                                       void (*freed)(const volatile void*));
extern "C" [[gnu::weak]] std::size_t __sanitizer_get_allocated_size(const volatile void* memory);

using namespace Kavrin::Communication;

namespace {

// What a message may take, beside a little for itself and for an exception.
constexpr std::size_t MemoryPerByte = 500;
constexpr std::size_t MemoryForNothing = 16 * 1024;

[[noreturn]] void Fail(const char* what, const ProtoType& type) {
    std::fprintf(stderr, "%s: %s\n", what, type.name);
    std::abort();
}

thread_local std::size_t allocated = 0;
thread_local std::size_t mostAllocated = 0;

void WatchMemory() {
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

void Check(const TypeModel& model, const ProtoType& type, std::string_view payload) {
    WatchMemory();
    ProtoObject message;
    try {
        message = model.Deserialize(type, payload);
    } catch (const ProtoException&) {
    }
    if (mostAllocated > MemoryPerByte * payload.size() + MemoryForNothing)
        Fail("Too much memory", type);
    if (!message)
        return;

    // What can be read can be written, and then stays the same.
    const std::string written = model.Serialize(message);
    if (model.Serialize(model.Deserialize(type, written)) != written)
        Fail("Changes when it is read again", type);
}

} // namespace

void FuzzPayload(std::string_view input) {
    static const Serializer serializer;
    static const ChatSerializer chatSerializer;
    static const AnalyticsSerializer analyticsSerializer;
    if (input.size() < 2)
        return;
    std::size_t key = std::uint8_t(input[0]) | std::size_t(std::uint8_t(input[1])) << 8;
    input.remove_prefix(2);
    for (const TypeModel* model :
         std::initializer_list<const TypeModel*>{&serializer, &chatSerializer, &analyticsSerializer}) {
        const auto types = model->KnownTypes();
        if (key < types.size())
            return Check(*model, *types[key], input);
        key -= types.size();
    }
}
