/*
 * Wraps Java classes and objects for use by name. The shared field javaEntity holds a class or an
 * object, and the methods here take out whichever it is; NAndroidJavaObject is the same wrapper
 * around an object. Two helpers fetch an object through a static member of a class and wrap it
 * under that class's name.
 */
#include "engine/device/NAndroidJavaClass.h"

#include "core/text/StringExtensions.h"

namespace Kavrin::Util::EngineLib {

namespace {

constexpr const char* EnginePlayerClass = "android.engine.Player";

} // namespace

NAndroidJavaClass::NAndroidJavaClass(const std::string& className)
    : NAndroidJavaClass(JavaClass::Find(className), className) {}

// Handle turns the class into the common field's type and so picks another constructor; without it
// this one would call itself forever.
NAndroidJavaClass::NAndroidJavaClass(JavaClass handle, std::string className)
    : NAndroidJavaClass(Handle(handle), std::move(className)) {}

// Lets a wrapper be passed on as an argument; one that holds neither kind becomes a null object.
NAndroidJavaClass::operator JavaArgument() const {
    if (const auto* javaClass = std::get_if<JavaClass>(&javaEntity))
        return *javaClass;
    const auto* object = std::get_if<Ptr<JavaObject>>(&javaEntity);
    return object ? *object : Ptr<JavaObject>();
}

const NLogger& NAndroidJavaClass::Logger() {
    static const NLogger& logger = *new NLogger("Kavrin.Util.EngineLib.NAndroidJavaClass");
    return logger;
}

JavaClass NAndroidJavaClass::GetClass() const {
    if (const auto* javaClass = std::get_if<JavaClass>(&javaEntity))
        return *javaClass;
    const auto* object = std::get_if<Ptr<JavaObject>>(&javaEntity);
    // Taken from the object itself, not looked up by javaClassName.
    return JavaClass::Of(*(object ? *object : Ptr<JavaObject>()));
}

void NAndroidJavaClass::ReportError(const NLogger& logger, const char* message, std::string_view member) const {
    // The member fills the first placeholder, the class name the second.
    logger.CurrentFatalError(BaseLib::StringExtensions::SwapPlaceholders(message, member, javaClassName));
}

NAndroidJavaObject::NAndroidJavaObject(Ptr<JavaObject> handle, std::string className)
    : NAndroidJavaClass(Handle(std::move(handle)), std::move(className)) {}

NAndroidJavaObject::NAndroidJavaObject(const std::string& className, const JavaArguments& arguments)
    : NAndroidJavaObject(Java::Create(JavaClass::Find(className), arguments), className) {}

// A wrapped class gives nullptr, too, so callers can test the result, as BatteryStatus does with
// its manager.
Ptr<JavaObject> NAndroidJavaObject::GetHandle() const {
    const auto* object = std::get_if<Ptr<JavaObject>>(&javaEntity);
    return object ? *object : nullptr;
}

NAndroidJavaObject NAndroidJavaObject::GetSingletonInstanceSafe(const std::string& className, std::string_view getter) {
    return {NAndroidJavaClass(className).CallStaticSafe<Ptr<JavaObject>>(getter), className};
}

NAndroidJavaObject NAndroidJavaObject::GetEngineActivitySafe() {
    // The name is that of the class whose static field holds the activity, not of the activity's
    // own class.
    return {NAndroidJavaClass(EnginePlayerClass).GetStaticSafe<Ptr<JavaObject>>("currentActivity"), EnginePlayerClass};
}

const NLogger& NAndroidJavaObject::Logger() {
    static const NLogger& logger = *new NLogger("Kavrin.Util.EngineLib.NAndroidJavaObject");
    return logger;
}

} // namespace Kavrin::Util::EngineLib
