/*
 * Keeps one variable object for each key and hands out references to it. The typed getters look a
 * key up and create a Variable when it is new; the Variable reads the device's value at the first
 * need and then answers from memory. Writes go to Preferences at once, but are saved at once only
 * with autoPreferencesSave. User-specific variables add userSufix to their key, and a new suffix
 * makes them all read again.
 */
#include "engine/preferences/PreferenceVariables.h"

#include "core/text/StringExtensions.h"
#include "engine/device/PlatformInfo.h"
#include "platform/base/Parse.h"
#include "platform/device/Preferences.h"

#include <unordered_map>

namespace Kavrin::Util::EngineLib {

namespace {

auto& KeyToVariableDictionary() {
    // Never destroyed, so the references given out also hold while the program shuts down. The
    // values sit behind pointers and stay in place when the map grows.
    static auto& variables = *new std::unordered_map<std::string, std::unique_ptr<IPreferenceVariable<>>>;
    return variables;
}

std::string userSufix;
bool autoPreferencesSave = false;

// How each type is kept. What can't be read counts as no value.
template <class T>
struct Stored;

template <>
struct Stored<std::int32_t> {
    static std::optional<std::int32_t> Read(const std::string& key) { return Preferences::GetInt(key); }
    static void Write(const std::string& key, std::int32_t value) { Preferences::SetInt(key, value); }
};

template <>
struct Stored<std::int64_t> {
    static std::optional<std::int64_t> Read(const std::string& key) {
        return TryParse<std::int64_t>(Preferences::GetText(key));
    }
    static void Write(const std::string& key, std::int64_t value) { Preferences::SetText(key, std::to_string(value)); }
};

template <>
struct Stored<float> {
    static std::optional<float> Read(const std::string& key) { return Preferences::GetFloat(key); }
    static void Write(const std::string& key, float value) { Preferences::SetFloat(key, value); }
};

template <>
struct Stored<bool> {
    // Written as 0 or 1, but any number other than 0 reads as true.
    static std::optional<bool> Read(const std::string& key) { return Preferences::GetInt(key) != 0; }
    static void Write(const std::string& key, bool value) { Preferences::SetInt(key, value); }
};

template <>
struct Stored<std::string> {
    static std::optional<std::string> Read(const std::string& key) { return Preferences::GetText(key); }
    static void Write(const std::string& key, const std::string& value) { Preferences::SetText(key, value); }
};

template <>
struct Stored<DateTime> {
    static std::optional<DateTime> Read(const std::string& key) {
        return DateTime::TryParseIso(Preferences::GetText(key));
    }
    // The "o" form is ISO 8601, which Read can parse again.
    static void Write(const std::string& key, DateTime value) { Preferences::SetText(key, value.ToString("o")); }
};

// A cached value with three states. Once it has been read, changes made to the same key directly
// in Preferences aren't seen.
template <class T>
class Variable final : public IPreferenceVariable<T> {
public:
    Variable(const std::string& key, bool isUserSpecific)
        : isUserSpecific(isUserSpecific && !PlatformInfo::IsMobilePlatform), initialKey(key), key(key) {
        if (BaseLib::StringExtensions::IsNullOrWhiteSpace(key))
            throw ArgumentNullException("key");
        // Needs this->, as the plain name is the parameter, which may be true on a phone where the
        // field is false. With the suffix "_7" the key "Popups" becomes "Popups_7".
        if (this->isUserSpecific)
            this->key += userSufix;
    }

    const std::string& Key() const override { return key; }

    bool HasValue() override {
        if (currentState == State::NotInit) {
            const std::optional<T> stored = Preferences::HasKey(key) ? Stored<T>::Read(key) : std::nullopt;
            currentState = stored ? State::HasValue : State::KeyDoesNotExist;
            // Reset when there is none, so that nothing of a former user stays in value.
            value = stored.value_or(T());
        }
        return currentState == State::HasValue;
    }

    T Value() override { return GetValueOrDefault(T()); }
    T GetValueOrDefault(const T& defaultValue) override { return HasValue() ? value : defaultValue; }

    void SetValue(const T& newValue) override {
        // Skips the write only when the value is known to be kept. Before the first read even an
        // equal value is written.
        if (currentState == State::HasValue && value == newValue)
            return;
        value = newValue;
        Stored<T>::Write(key, value);
        currentState = State::HasValue;
        SaveIfAutomatic();
    }

    void DeleteKey() override {
        // A key that hasn't been read yet is deleted without a look. The old value may stay in
        // memory, since HasValue hides it.
        if (currentState == State::KeyDoesNotExist)
            return;
        currentState = State::KeyDoesNotExist;
        Preferences::DeleteKey(key);
        SaveIfAutomatic();
    }

    void InitializeWithPlayerSufix() override {
        if (!isUserSpecific)
            return;
        // Built from the first key, not the current one: after "_1", the suffix "_2" gives
        // "Popups_2" and not "Popups_1_2". What the former user had stays on the device under the
        // old key.
        key = initialKey + userSufix;
        currentState = State::NotInit;
    }

private:
    enum class State { NotInit = 0, KeyDoesNotExist = 1, HasValue = 2 };

    static void SaveIfAutomatic() {
        if (autoPreferencesSave)
            Preferences::Save();
    }

    State currentState = State::NotInit;
    T value{};
    const bool isUserSpecific;
    const std::string initialKey;
    std::string key;
};

template <class T>
IPreferenceVariable<T>& GetOrCreate(const std::string& key, bool isUserSpecific) {
    // The object is created only for a new key, so the first request also settles isUserSpecific;
    // later requests with another choice get the same object.
    return PreferenceVariables::GetVariable<T>(key, [&] { return std::make_unique<Variable<T>>(key, isUserSpecific); });
}

} // namespace

IPreferenceVariable<std::int32_t>& PreferenceVariables::GetInt(const std::string& key, bool isUserSpecific) {
    return GetOrCreate<std::int32_t>(key, isUserSpecific);
}

IPreferenceVariable<std::int64_t>& PreferenceVariables::GetLong(const std::string& key, bool isUserSpecific) {
    return GetOrCreate<std::int64_t>(key, isUserSpecific);
}

IPreferenceVariable<float>& PreferenceVariables::GetFloat(const std::string& key, bool isUserSpecific) {
    return GetOrCreate<float>(key, isUserSpecific);
}

IPreferenceVariable<bool>& PreferenceVariables::GetBool(const std::string& key, bool isUserSpecific) {
    return GetOrCreate<bool>(key, isUserSpecific);
}

IPreferenceVariable<std::string>& PreferenceVariables::GetString(const std::string& key, bool isUserSpecific) {
    return GetOrCreate<std::string>(key, isUserSpecific);
}

IPreferenceVariable<DateTime>& PreferenceVariables::GetDateTime(const std::string& key, bool isUserSpecific) {
    return GetOrCreate<DateTime>(key, isUserSpecific);
}

void PreferenceVariables::SetUserSufix(const std::string& value) {
    if (value == userSufix)
        return;
    userSufix = value;
    // The map is sorted by the keys as asked for, without suffix, so its entries stay valid and
    // only the variables change.
    for (const auto& [key, variable] : KeyToVariableDictionary())
        variable->InitializeWithPlayerSufix();
}

bool PreferenceVariables::AutoPreferencesSave() {
    return autoPreferencesSave;
}

void PreferenceVariables::SetAutoPreferencesSave(bool value) {
    autoPreferencesSave = value;
    // Changes made while it was off are saved now instead of waiting.
    if (value)
        Preferences::Save();
}

IPreferenceVariable<>* PreferenceVariables::Find(const std::string& key) {
    const auto found = KeyToVariableDictionary().find(key);
    return found == KeyToVariableDictionary().end() ? nullptr : found->second.get();
}

IPreferenceVariable<>& PreferenceVariables::Register(const std::string& key,
                                                     std::unique_ptr<IPreferenceVariable<>> variable) {
    // Replaces and destroys a variable that is already there, which would break references to it.
    // So GetVariable comes here only after Find gave null.
    return *(KeyToVariableDictionary()[key] = std::move(variable));
}

void PreferenceVariables::ThrowOtherType(const std::string& key) {
    throw InvalidOperationException(
        FormatInvariant("Key '{0}' is already initialized as key of different type.", key));
}

} // namespace Kavrin::Util::EngineLib
