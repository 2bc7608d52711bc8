#pragma once

#include "core/logger/NLog.h"
#include "platform/device/Java.h"

#include <concepts>
#include <string>
#include <variant>

namespace Kavrin::Util::EngineLib {

// A class of the device's side, called by name. The Safe forms report a failure as a fatal error and give an empty
// result, so that a method that a device lacks never stops the game; the others throw.
//
//     NAndroidJavaClass controller("Kavrin.Android.PlatformVersionController");
//     controller.CallStaticSafe<bool>("isTablet", {NAndroidJavaObject::GetEngineActivitySafe(), 550, true});
//
// Results may be flags, numbers, texts, handles, or wrappers like this one.
class NAndroidJavaClass {
public:
    // What the device's side hands out.
    using Handle = std::variant<std::monostate, JavaClass, Ptr<JavaObject>>;

    NAndroidJavaClass() = default;
    // Throws when there is no such class.
    explicit NAndroidJavaClass(const std::string& className);
    NAndroidJavaClass(JavaClass handle, std::string className = "Unknown");
    virtual ~NAndroidJavaClass() = default;

    // For messages.
    const std::string& JavaClassName() const { return javaClassName; }
    operator JavaArgument() const;

    virtual void Dispose() { javaEntity = {}; }

    template <class T = void>
    T CallStatic(std::string_view method, const JavaArguments& arguments = {}) const {
        return As<T>(Java::CallStatic(GetClass(), method, arguments));
    }
    template <class T>
    T GetStatic(std::string_view field) const {
        return CallStatic<T>(field);
    }
    void SetStatic(std::string_view field, const JavaArgument& value) const { CallStatic(field, {value}); }

    template <class T = void>
    T CallStaticSafe(std::string_view method, const JavaArguments& arguments = {}) const {
        return Guard<T>(Logger(), "Error while calling static method/property {0} of class {1}:", method,
                        [&] { return CallStatic<T>(method, arguments); });
    }
    template <class T>
    T GetStaticSafe(std::string_view field) const {
        return Guard<T>(Logger(), "Error while getting value of static field {0} of class {1}:", field,
                        [&] { return GetStatic<T>(field); });
    }
    void SetStaticSafe(std::string_view field, const JavaArgument& value) const {
        Guard<void>(Logger(), "Error while setting value of static field {0} of class {1}:", field,
                    [&] { SetStatic(field, value); });
    }

protected:
    NAndroidJavaClass(Handle javaEntity, std::string javaClassName)
        : javaEntity(std::move(javaEntity)), javaClassName(std::move(javaClassName)) {}

    template <class T>
    static T As(const Value& result);

    template <class T, class Call>
    T Guard(const NLogger& logger, const char* message, std::string_view member, Call call) const {
        try {
            return call();
        } catch (...) {
            ReportError(logger, message, member);
            return T();
        }
    }

    Handle javaEntity;

private:
    static const NLogger& Logger();
    JavaClass GetClass() const;
    void ReportError(const NLogger& logger, const char* message, std::string_view member) const;

    std::string javaClassName;
};

// The same for an object.
class NAndroidJavaObject : public NAndroidJavaClass {
public:
    NAndroidJavaObject() = default;
    NAndroidJavaObject(Ptr<JavaObject> handle, std::string className = "Unknown");
    // A new one. Throws when there is no such class, or it can't be made of these arguments.
    NAndroidJavaObject(const std::string& className, const JavaArguments& arguments);

    // Empty when there is none.
    Ptr<JavaObject> GetHandle() const;

    template <class T = void>
    T Call(std::string_view method, const JavaArguments& arguments = {}) const {
        return As<T>(Java::Call(GetHandle(), method, arguments));
    }
    template <class T>
    T Get(std::string_view field) const {
        return Call<T>(field);
    }
    void Set(std::string_view field, const JavaArgument& value) const { Call(field, {value}); }

    template <class T = void>
    T CallSafe(std::string_view method, const JavaArguments& arguments = {}) const {
        return Guard<T>(Logger(), "Error while calling non-static method/property {0} of class {1}:", method,
                        [&] { return Call<T>(method, arguments); });
    }
    template <class T>
    T GetSafe(std::string_view field) const {
        return Guard<T>(Logger(), "Error while getting value of non-static field {0} of class {1}:", field,
                        [&] { return Get<T>(field); });
    }
    void SetSafe(std::string_view field, const JavaArgument& value) const {
        Guard<void>(Logger(), "Error while setting value of non-static field {0} of class {1}:", field,
                    [&] { Set(field, value); });
    }

    // What a static method without arguments gives, such as "getInstance". Throws when there is no such class.
    static NAndroidJavaObject GetSingletonInstanceSafe(const std::string& className, std::string_view getter);
    // The game as the device's system sees it: the first argument of many calls.
    static NAndroidJavaObject GetEngineActivitySafe();

private:
    static const NLogger& Logger();
};

template <class T>
T NAndroidJavaClass::As(const Value& result) {
    if constexpr (std::is_void_v<T>)
        return;
    else if constexpr (std::derived_from<T, NAndroidJavaObject>)
        return T(result.As<Ptr<JavaObject>>());
    else if constexpr (std::derived_from<T, NAndroidJavaClass>)
        return T(result.As<JavaClass>());
    else
        return result.As<T>();
}

} // namespace Kavrin::Util::EngineLib
