/*
 * Reads random bytes as a message of one of the types that the three models know. Check aborts if
 * reading takes too much memory, even for a refused payload, or if writing, reading and writing
 * again gives different bytes.
 */
#include "MemoryWatch.h"
#include "Targets.h"

#include "net/catalogue/TypeModel.h"

#include <cstdio>
#include <cstdlib>
#include <initializer_list>

using namespace Kavrin::Communication;

namespace {

[[noreturn]] void Fail(const char* what, const ProtoType& type) {
    std::fprintf(stderr, "%s: %s\n", what, type.name);
    std::abort();
}

void Check(const TypeModel& model, const ProtoType& type, std::string_view payload) {
    MemoryWatch::Start();
    ProtoObject message;
    try {
        message = model.Deserialize(type, payload);
    } catch (const ProtoException&) {
    }
    if (MemoryWatch::HasTakenTooMuchFor(payload))
        Fail("Too much memory", type);
    if (!message)
        return;

    // What can be read can be written, and then stays the same.
    const std::string written = model.Serialize(message);
    // A ProtoException isn't caught here, since the model has to be able to read what it wrote.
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
    // The low byte comes first, so 2C 01 gives 300. If the first model knew 200 types, this would
    // be type 100 of the second. A key past the last model does nothing.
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
