#pragma once

#include "platform/base/Reflect.h"

#include <string>
#include <string_view>
#include <vector>

// The device's own classes, which a phone has in Java: here C++ classes stand in for them. The game calls them by name.
//
// A stand-in derives from JavaObject and has the full name of the Java class. Its description says what can be called:
//
//     namespace android::os {
//     class Vibrator : public JavaObject { ... REFLECTED(Vibrator); };
//     DESCRIBE(Vibrator) {
//         type.Base<JavaObject>().Method<&Vibrator::Create>("<init>").Method<&Vibrator::Vibrate>("vibrate");
//     }
//
// "<init>" is a static method that makes an object. A field is a method of its name: without arguments it reads the
// field, with one it writes it. Several methods may share a name when they take different arguments.
class JavaObject {
public:
    virtual ~JavaObject() = default;

    REFLECTED(JavaObject);
};

// A class as a value.
class JavaClass {
public:
    // "android.provider.Settings$Secure". Throws KeyNotFoundException for one without a stand-in: the gap is to show.
    static JavaClass Find(std::string_view name);
    static JavaClass Of(const JavaObject& object) { return JavaClass(RuntimeTypeOf(object)); }

    const Type& GetType() const { return *type; }

private:
    explicit JavaClass(const Type& type) : type(&type) {}

    const Type* type;
};

// What is handed over: texts, numbers, flags, objects, classes.
class JavaArgument {
public:
    JavaArgument(bool flag) : value(Value::Of(flag)) {}
    JavaArgument(std::int32_t number) : value(Value::Of(number)) {}
    JavaArgument(std::int64_t number) : value(Value::Of(number)) {}
    JavaArgument(float number) : value(Value::Of(number)) {}
    JavaArgument(const char* text) : value(Value::Of(std::string(text))) {}
    JavaArgument(std::string text) : value(Value::Of(std::move(text))) {}
    JavaArgument(std::vector<std::string> texts) : value(Value::Of(std::move(texts))) {}
    JavaArgument(std::nullptr_t) : value(Value::Of(Ptr<JavaObject>())) {}
    JavaArgument(Ptr<JavaObject> object) : value(Value::Of(std::move(object))) {}
    JavaArgument(JavaClass javaClass) : value(Value::Of(javaClass)) {}

    const Value& GetValue() const { return value; }

private:
    Value value;
};
using JavaArguments = std::vector<JavaArgument>;

// They throw KeyNotFoundException when the class has no such method for these arguments.
namespace Java {

Ptr<JavaObject> Create(const JavaClass& javaClass, const JavaArguments& arguments);
// None from a method without a result.
Value CallStatic(const JavaClass& javaClass, std::string_view method, const JavaArguments& arguments);
Value Call(const Ptr<JavaObject>& object, std::string_view method, const JavaArguments& arguments);

} // namespace Java
