#include "net/catalogue/ProtoObject.h"

#include "platform/base/Exception.h"
#include "platform/base/Ref.h"

namespace Kavrin::Communication {

ProtoObject ProtoObject::Create(const ProtoType& type) {
    ProtoObject object;
    object.type = &type;
    object.value = std::shared_ptr<void>(type.create(), type.destroy);
    return object;
}

const ProtoType& ProtoObject::Type() const {
    if (!value)
        ThrowNoneReference();
    return *type;
}

void* ProtoObject::Data() const {
    if (!value)
        ThrowNoneReference();
    return value.get();
}

void ProtoObject::ThrowInvalidCast(const ProtoType& wanted) const {
    throw InvalidCastException(std::string("A ") + Type().name + " is no " + wanted.name + ".");
}

} // namespace Kavrin::Communication
