#pragma once

#include "net/catalogue/TypeModel.h"
#include "net/session/ISerializationStrategy.h"

namespace Kavrin::Communication {

// Of the login server and the game world.
class SerializationStrategyZU final : public ISerializationStrategy {
public:
    // What answers with this code are. Throws when that is known already.
    static void RegisterResponseType(int code, const ProtoType& responseType);

    const ProtoType* FromHandlerCode(int handlerCode) const override;
    std::optional<std::string> Serialize(const ProtoObject& proto) const override;
    void Serialize(const ProtoObject& proto, std::ostream& outputStream) const override;
    ProtoObject Deserialize(std::string_view payload, const Message& message) const override;
    ProtoObject Deserialize(std::string_view payload, const ProtoType& type) const;
    ProtoObject DeepClone(const ProtoObject& object) const override { return serializer.DeepClone(object); }

private:
    const Serializer serializer;
};

} // namespace Kavrin::Communication
