#pragma once

#include "platform/base/Type.h"

#include <string>

namespace Kavrin::Util::BaseLib {

// Marks a property with the name of the stored field behind it.
class MyFieldAttribute : public Attribute {
public:
    explicit MyFieldAttribute(std::string fieldName) : fieldName(std::move(fieldName)) {}

    const std::string& FieldName() const { return fieldName; }

private:
    std::string fieldName;
};

} // namespace Kavrin::Util::BaseLib
