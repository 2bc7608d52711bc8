/*
 * Answers the game's calls to Android classes with what a computer has. Each class describes its
 * methods under Java names, and Java.cpp picks one by name, by whether it is static and by the
 * exact argument types, so objects are passed as Ptr<JavaObject> and cast inside. Player gives the
 * activity, and from there the battery manager, the content resolver and the battery's intent are
 * reached. Intents carry data both ways: the game fills one for sharing and reads the answer from
 * it or from the one it gets back.
 */
#include "platform/device/DeviceFacts.h"
#include "platform/device/Java.h"
#include "platform/input/Clipboard.h"
#include "platform/render/Screen.h"

#include <SDL2/SDL.h>

// The classes of the phone's system that the game calls.

namespace android::content {

// Texts and numbers lie in separate maps, so the same name can hold one of each without a clash.
class Intent final : public JavaObject {
public:
    // Java::Create looks for a static method called "<init>", so a constructor is described as one
    // that returns the new object.
    static Ptr<JavaObject> Create() { return MakePtr<Intent>(); }
    // The chooser shares what the other one would.
    static Ptr<JavaObject> CreateChooser(Ptr<JavaObject> intent, std::string) { return intent; }

    // A constant of the Java class is a static method without parameters here, described under the
    // constant's name.
    static std::string ActionSend() { return "android.intent.action.SEND"; }
    static std::string ExtraText() { return "android.intent.extra.TEXT"; }

    void SetAction(std::string value) { action = std::move(value); }
    // The type is dropped: StartActivity copies the text without asking for it.
    void SetType(std::string) {}
    void PutExtra(std::string name, std::string value) { texts[name] = std::move(value); }
    void PutNumber(std::string name, std::int32_t value) { numbers[name] = value; }

    const std::string& Action() const { return action; }
    // A missing name gives an empty text and is added to the map, which is why this one isn't
    // const.
    const std::string& Text(const std::string& name) { return texts[name]; }
    std::int32_t Number(std::string name, std::int32_t fallback) {
        const auto found = numbers.find(name);
        return found == numbers.end() ? fallback : found->second;
    }

private:
    std::string action;
    std::map<std::string, std::string> texts;
    std::map<std::string, std::int32_t> numbers;

    REFLECTED(Intent);
};

DESCRIBE(Intent) {
    // Two methods share the name "putExtra", and the type of the second argument decides: a
    // std::string leads to PutExtra, a std::int32_t to PutNumber.
    type.Base<JavaObject>()
        .Method<&Intent::Create>("<init>")
        .Method<&Intent::CreateChooser>("createChooser")
        .Method<&Intent::ActionSend>("ACTION_SEND")
        .Method<&Intent::ExtraText>("EXTRA_TEXT")
        .Method<&Intent::SetAction>("setAction")
        .Method<&Intent::SetType>("setType")
        .Method<&Intent::PutExtra>("putExtra")
        .Method<&Intent::PutNumber>("putExtra")
        .Method<&Intent::Number>("getIntExtra");
}

// Keeps the one action it was made with, which Activity::RegisterReceiver compares.
class IntentFilter final : public JavaObject {
public:
    static Ptr<JavaObject> Create(std::string action) {
        auto filter = MakePtr<IntentFilter>();
        filter->action = std::move(action);
        return filter;
    }

    std::string action;

    REFLECTED(IntentFilter);
};

DESCRIBE(IntentFilter) {
    type.Base<JavaObject>().Method<&IntentFilter::Create>("<init>");
}

} // namespace android::content

namespace android::os {

class BatteryManager final : public JavaObject {
public:
    // What Android gives for a reading that the battery doesn't have: here it has none.
    std::int32_t GetIntProperty(std::int32_t) { return std::numeric_limits<std::int32_t>::min(); }
    // The property's number is ignored, as above; the smallest value of the wider type says the
    // same for a long.
    std::int64_t GetLongProperty(std::int32_t) { return std::numeric_limits<std::int64_t>::min(); }

    REFLECTED(BatteryManager);
};

DESCRIBE(BatteryManager) {
    type.Base<JavaObject>()
        .Method<&BatteryManager::GetIntProperty>("getIntProperty")
        .Method<&BatteryManager::GetLongProperty>("getLongProperty");
}

class Build final : public JavaObject {
public:
    // As on phones that don't tell it to every application.
    static std::string Serial() { return "unknown"; }

    REFLECTED(Build);
};

DESCRIBE(Build) {
    type.Base<JavaObject>().Method<&Build::Serial>("SERIAL");
}

} // namespace android::os

namespace android::provider {

// It has no methods to call. The game gets it from the activity and passes it to Settings.Secure,
// which doesn't look at it.
class ContentResolver final : public JavaObject {
    REFLECTED(ContentResolver);
};

DESCRIBE(ContentResolver) {
    type.Base<JavaObject>();
}

// Only there for the nesting: JavaClass::Find turns the "$" of a name such as
// "android.provider.Settings$Secure" into a dot.
struct Settings {
    class Secure final : public JavaObject {
    public:
        static std::string GetString(Ptr<JavaObject>, std::string name) {
            // Any name but "android_id" gives an empty text, not an error.
            return name == "android_id" ? DeviceFacts::Get().deviceId : "";
        }

        REFLECTED(Secure);
    };
};

DESCRIBE(Settings::Secure) {
    type.Base<JavaObject>().Method<&Secure::GetString>("getString");
}

} // namespace android::provider

namespace android::engine {

using content::Intent;
using content::IntentFilter;

// The game as the phone's system sees it.
class Activity final : public JavaObject {
public:
    // A computer has no list of applications to share with: the text is there to be pasted, and the intent says so.
    void StartActivity(Ptr<JavaObject> intent) {
        // CreateChooser returns the intent it was given, so a shared text arrives here the same
        // way with or without a chooser, and the mark set below lands on the caller's own intent.
        const Ptr<Intent> sent = intent.As<Intent>();
        if (sent->Action() != Intent::ActionSend())
            return;
        // An intent without the text extra puts an empty text on the clipboard and still counts as
        // copied.
        Clipboard::SetText(sent->Text(Intent::ExtraText()));
        sent->PutNumber("copied", 1);
    }

    bool MoveTaskToBack(bool) {
        // Without a window there is nothing to minimize, and false tells the caller so.
        if (!Screen::IsOpen())
            return false;
        SDL_MinimizeWindow(Screen::Window());
        return true;
    }

    // Nobody listens; the game only wants what was sent last.
    Ptr<JavaObject> RegisterReceiver(Ptr<JavaObject>, Ptr<JavaObject> filter) {
        // The receiver itself is never called. A filter for another action gets null, as there is
        // no last intent to give.
        if (filter.As<IntentFilter>()->action != "android.intent.action.BATTERY_CHANGED")
            return nullptr;
        const Battery battery = DeviceFacts::Get().CurrentBattery();
        auto intent = MakePtr<Intent>();
        // A level of 0.47 becomes 47 with a scale of 100. Without a battery the level is -1 and
        // both numbers are left out, so getIntExtra returns the caller's fallback.
        if (battery.level >= 0) {
            intent->PutNumber("level", int(std::lround(battery.level * 100)));
            intent->PutNumber("scale", 100);
        }
        return intent;
    }

    Ptr<JavaObject> GetSystemService(std::string name) {
        // Each call makes a new manager, which is enough because it keeps no state. Other services
        // give null.
        return name == "batterymanager" ? Ptr<JavaObject>(MakePtr<os::BatteryManager>()) : nullptr;
    }

    Ptr<JavaObject> GetContentResolver() { return MakePtr<provider::ContentResolver>(); }

    REFLECTED(Activity);
};

DESCRIBE(Activity) {
    type.Base<JavaObject>()
        .Method<&Activity::StartActivity>("startActivity")
        .Method<&Activity::MoveTaskToBack>("moveTaskToBack")
        .Method<&Activity::RegisterReceiver>("registerReceiver")
        .Method<&Activity::GetSystemService>("getSystemService")
        .Method<&Activity::GetContentResolver>("getContentResolver");
}

class Player final : public JavaObject {
public:
    static Ptr<JavaObject> CurrentActivity() {
        // Made at the first call and never deleted, so every call gives the same activity, even
        // while statics are being destroyed at exit.
        static const auto& activity = *new Ptr<JavaObject>(MakePtr<Activity>());
        return activity;
    }

    REFLECTED(Player);
};

DESCRIBE(Player) {
    type.Base<JavaObject>().Method<&Player::CurrentActivity>("currentActivity");
}

} // namespace android::engine
