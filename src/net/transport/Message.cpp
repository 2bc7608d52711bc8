#include "net/transport/Message.h"

#include "platform/base/Format.h"
#include "platform/base/TypeName.h"

namespace Kavrin::Communication {

std::string Message::ToString() const {
    return Format("[Message: MessageType={0}, TransactionId={1}, HandlerCode={2}, Payload={3}, LastSentIndex={4}, "
                  "TimeoutEnabled={5}, Context={6}]",
                  int(MessageType), TransactionId, HandlerCode, Payload ? "bytes" : "", LastSentIndex, TimeoutEnabled,
                  Communication::ToString(Context));
}

std::string ToString(const std::any& object) {
    if (!object.has_value())
        return {};
    if (const auto* number = std::any_cast<int>(&object))
        return std::to_string(*number);
    if (const auto* text = std::any_cast<std::string>(&object))
        return *text;
    return ReadableName(object.type());
}

} // namespace Kavrin::Communication
