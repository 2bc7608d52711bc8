/*
 * Builds an Android send intent with plain text and opens the system's chooser for it, whose title
 * comes from the localization function.
 */
#include "engine/notifications/NativeShare.h"

#include "engine/device/NAndroidJavaClass.h"

using namespace Kavrin::Util::EngineLib;

// A plain function pointer, so only functions and lambdas without captures fit. ShareText calls it
// unchecked: it must never be null.
static std::string (*localization)(const std::string& key) = [](const std::string& key) { return key; };

bool NativeShare::ShareText(const std::string& text, const std::string& url, const std::string&) {
    const NAndroidJavaClass intentClass("android.content.Intent");
    const NAndroidJavaObject intent("android.content.Intent", JavaArguments{});
    intent.Call("setAction", {intentClass.GetStatic<std::string>("ACTION_SEND")});
    intent.Call("setType", {"text/plain"});
    // Joined without a space, so the text must end with one if it needs it.
    intent.Call("putExtra", {intentClass.GetStatic<std::string>("EXTRA_TEXT"), text + url});
    const auto chooser = intentClass.CallStatic<NAndroidJavaObject>(
        "createChooser", {intent, localization("native_share_android_title")});
    NAndroidJavaObject::GetEngineActivitySafe().Call("startActivity", {chooser});
    // An intent without this extra gives 0 and counts as sent.
    return intent.Call<std::int32_t>("getIntExtra", {"copied", 0}) == 0;
}

void NativeShare::SetLocalization(std::string (*get)(const std::string& key)) {
    localization = get;
}
