/*
 * Gives the strategies their common way to write an object: the bytes on success, or a fatal log
 * entry and no value when the serializer throws.
 */
#include "net/session/ISerializationStrategy.h"

#include "core/logger/NLog.h"
#include "net/catalogue/TypeModel.h"
#include "platform/base/Format.h"

namespace Kavrin::Communication {

std::optional<std::string> ISerializationStrategy::Serialize(const TypeModel& serializer, const ProtoObject& proto,
                                                             const NLogger& logger, const char* message) {
    try {
        return serializer.Serialize(proto);
    } catch (const std::exception& error) {
        // An empty object has no type to ask, so its name is left blank.
        logger.FatalError(Format(message, proto ? proto.Type().name : ""), error);
        return std::nullopt;
    }
}

} // namespace Kavrin::Communication
