#pragma once

#include "platform/base/DateTime.h"
#include "platform/base/Exception.h"

#include <functional>
#include <memory>
#include <string>

namespace Kavrin::Util::EngineLib {

template <class T = void>
class IPreferenceVariable;

// One value that the device keeps between runs, whatever its type.
template <>
class IPreferenceVariable<void> {
public:
    virtual ~IPreferenceVariable() = default;

    // Under which the device keeps it.
    virtual const std::string& Key() const = 0;
    virtual bool HasValue() = 0;
    virtual void DeleteKey() = 0;
    // After the user's suffix has changed.
    virtual void InitializeWithPlayerSufix() = 0;
};

template <class T>
class IPreferenceVariable : public IPreferenceVariable<> {
public:
    // The type's empty value while nothing is kept.
    virtual T Value() = 0;
    virtual void SetValue(const T& value) = 0;
    virtual T GetValueOrDefault(const T& defaultValue) = 0;
};

// The values that the device keeps, one object for each key. The first request for a key settles its type. For the main
// thread.
//
//     auto& popups = PreferenceVariables::GetInt("PopupCount");
//     popups.SetValue(popups.Value() + 1);
class PreferenceVariables {
public:
    // Throw for a blank key, and for one that has another type already. Phones keep one value for all their users,
    // whatever is asked for.
    static IPreferenceVariable<std::int32_t>& GetInt(const std::string& key, bool isUserSpecific = false);
    static IPreferenceVariable<std::int64_t>& GetLong(const std::string& key, bool isUserSpecific = false);
    static IPreferenceVariable<float>& GetFloat(const std::string& key, bool isUserSpecific = false);
    static IPreferenceVariable<bool>& GetBool(const std::string& key, bool isUserSpecific = false);
    static IPreferenceVariable<std::string>& GetString(const std::string& key, bool isUserSpecific = false);
    static IPreferenceVariable<DateTime>& GetDateTime(const std::string& key, bool isUserSpecific = false);

    template <class T>
    static IPreferenceVariable<T>& GetVariable(const std::string& key,
                                               const std::function<std::unique_ptr<IPreferenceVariable<T>>()>& create) {
        IPreferenceVariable<>* known = Find(key);
        if (!known)
            known = &Register(key, create());
        if (auto* variable = dynamic_cast<IPreferenceVariable<T>*>(known))
            return *variable;
        ThrowOtherType(key);
    }

    static void SetUserSufix(const std::string& value);

    // Whether each change is saved at once. Without it that takes up to half a second.
    static bool AutoPreferencesSave();
    static void SetAutoPreferencesSave(bool value);

private:
    static IPreferenceVariable<>* Find(const std::string& key);
    static IPreferenceVariable<>& Register(const std::string& key, std::unique_ptr<IPreferenceVariable<>> variable);
    [[noreturn]] static void ThrowOtherType(const std::string& key);
};

} // namespace Kavrin::Util::EngineLib
