#pragma once

#include "net/catalogue/ProtoObject.h"
#include "net/transport/Message.h"

#include <optional>
#include <ostream>
#include <string_view>

class NLogger;

namespace Kavrin::Communication {

class TypeModel;

// How the objects of a session travel. Usable from every thread.
class ISerializationStrategy {
public:
    virtual ~ISerializationStrategy() = default;

    // What frames with this code bring; nullptr when that is nothing to read. Throws for a code that it doesn't know.
    virtual const ProtoType* FromHandlerCode(int handlerCode) const = 0;

    // None when the object can't be written, which is reported. Half an object must not reach a server.
    virtual std::optional<std::string> Serialize(const ProtoObject& proto) const = 0;
    virtual void Serialize(const ProtoObject& proto, std::ostream& outputStream) const = 0;

    // Throws when the payload can't be read.
    virtual ProtoObject Deserialize(std::string_view payload, const Message& message) const = 0;

    virtual ProtoObject DeepClone(const ProtoObject& object) const = 0;

protected:
    // The message says what is wrong, with the name of the object's type at {0}.
    static std::optional<std::string> Serialize(const TypeModel& serializer, const ProtoObject& proto,
                                                const NLogger& logger, const char* message);
};

} // namespace Kavrin::Communication
