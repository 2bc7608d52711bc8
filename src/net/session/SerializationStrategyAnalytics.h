/*
 * Declares the analytics form of ISerializationStrategy, which treats incoming codes alike and
 * supports both forms of Serialize.
 */
#pragma once

#include "net/catalogue/TypeModel.h"
#include "net/session/ISerializationStrategy.h"

namespace Kavrin::Communication {

// Of the analytics server, which has one answer to everything.
class SerializationStrategyAnalytics final : public ISerializationStrategy {
public:
    // Has no unknown codes, so a caller can't use it to find out whether a code exists.
    const ProtoType* FromHandlerCode(int handlerCode) const override;
    std::optional<std::string> Serialize(const ProtoObject& proto) const override;
    void Serialize(const ProtoObject& proto, std::ostream& outputStream) const override;
    ProtoObject Deserialize(std::string_view payload, const Message& message) const override;
    ProtoObject DeepClone(const ProtoObject& object) const override { return serializer.DeepClone(object); }

private:
    const AnalyticsSerializer serializer;
};

} // namespace Kavrin::Communication
