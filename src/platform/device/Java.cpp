/*
 * Carries out calls to Java classes by name on the C++ classes that describe themselves under
 * those names. JavaClass::Find gets the type, and Create, CallStatic and Call all end in Invoke,
 * which searches the type and then its bases for a fitting method. An unknown class or method
 * throws KeyNotFoundException, with the argument types in the message for a method.
 */
#include "platform/device/Java.h"

#include "platform/base/Exception.h"
#include "platform/base/Text.h"

DESCRIBE(JavaObject) {}

namespace {

bool Takes(const MethodInfo& method, const std::vector<Value>& arguments) {
    // Number and types must be equal; nothing is converted, not even a derived object's pointer to
    // its base.
    return std::equal(
        method.parameterTypes.begin(), method.parameterTypes.end(), arguments.begin(), arguments.end(),
        [](const MethodInfo::TypeGetter wanted, const Value& given) { return wanted() == given.GetType(); });
}

const MethodInfo* FindMethod(const Type& type, std::string_view name, bool isStatic,
                             const std::vector<Value>& arguments) {
    // A type's own methods come before inherited ones, and of several that fit the first described
    // wins.
    for (const MethodInfo& method : type.Methods())
        if (method.name == name && method.isStatic == isStatic && Takes(method, arguments))
            return &method;
    for (const BaseInfo& base : type.Bases())
        if (const MethodInfo* inherited = FindMethod(*base.type, name, isStatic, arguments))
            return inherited;
    return nullptr;
}

Value Invoke(const Type& type, void* object, std::string_view name, const JavaArguments& arguments) {
    std::vector<Value> values;
    for (const JavaArgument& argument : arguments)
        values.push_back(argument.GetValue());
    // Without an object only static methods are found, with one only the others. An inherited
    // method needs the object's address as its declaring type, hence the cast.
    if (const MethodInfo* method = FindMethod(type, name, !object, values))
        return method->invoke(object ? type.Cast(object, *method->declaringType) : nullptr, values);

    std::string given;
    for (const Value& value : values)
        given += (given.empty() ? "" : ", ") + value.GetType().SimpleName();
    throw KeyNotFoundException("The stand-in for " + type.FullName() + " has no " + std::string(name) + "(" + given +
                               ")");
}

} // namespace

JavaClass JavaClass::Find(std::string_view name) {
    // Java writes nested classes as "Outer$Inner"; the registry is asked for "Outer.Inner".
    const Type* type = TypeRegistry::Find(ReplaceAll(name, "$", "."));
    if (!type || !type->DerivesFrom(TypeOf<JavaObject>()))
        throw KeyNotFoundException("Nothing stands in for the device's class " + std::string(name));
    return JavaClass(*type);
}

Ptr<JavaObject> Java::Create(const JavaClass& javaClass, const JavaArguments& arguments) {
    // A constructor is a static method named "<init>" that must return Ptr<JavaObject>.
    return CallStatic(javaClass, "<init>", arguments).As<Ptr<JavaObject>>();
}

Value Java::CallStatic(const JavaClass& javaClass, std::string_view method, const JavaArguments& arguments) {
    return Invoke(javaClass.GetType(), nullptr, method, arguments);
}

Value Java::Call(const Ptr<JavaObject>& object, std::string_view method, const JavaArguments& arguments) {
    // The cast to void* gives the start of the whole object, which belongs with its runtime type;
    // the plain pointer could point at a base inside it.
    return Invoke(RuntimeTypeOf(*object), dynamic_cast<void*>(&*object), method, arguments);
}
