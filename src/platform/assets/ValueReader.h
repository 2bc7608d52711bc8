#pragma once

#include "platform/assets/Syntax.h"
#include "platform/base/Type.h"

// Fills values of any described type with what a scene, a template or a data record says. Failures are
// FormatExceptions that tell what is wrong with the value.
class ValueReader {
public:
    virtual ~ValueReader() = default;

    // A stored field, or a property that can be set. The object is of the type exactly.
    void SetMember(const Type& type, void* object, const SyntaxField& field) const;
    void Read(const Type& type, void* target, const SyntaxValue& value) const;

protected:
    // What "@name" stands for. Throws when there is no such object.
    virtual Object& FindObject(const std::string& name) const;

private:
    void ReadRecord(const Type& type, void* target, const SyntaxValue& value) const;
    void ReadMap(const Type& type, void* target, const SyntaxValue& value) const;
    void ReadReference(const Type& type, void* target, const SyntaxValue& value) const;
};
