/*
 * Passes permission questions to an object on the device's side and turns its answers back into
 * callbacks. A request stores its callback and then calls out; the answer arrives as a text in one
 * of the two methods registered by name, which takes the callback out and calls it with a bool.
 * Init has to fetch the native object before the other calls can reach it.
 */
#include "engine/device/PermissionRequester.h"

#include "engine/device/AndroidHelperLibrary.h"

namespace Kavrin::Util::EngineLib {

DESCRIBE(PermissionRequester) {
    // The device's side finds these methods by the texts given here, so changing one would cut off
    // its answers.
    type.Base<Singleton::GenericBehaviourSingletonBase>()
        .Method<&PermissionRequester::PermissionResponse>("PermissionResponse")
        .Method<&PermissionRequester::ShouldShowContextResponse>("ShouldShowContextResponse");
}

void PermissionRequester::Init() {
    nativePermissionRequesterInstance =
        NAndroidJavaObject::GetSingletonInstanceSafe(Android::PermissionRequesterName, "getInstance");
}

bool PermissionRequester::isPermissionGranted(AndroidPermission permission) const {
    // A failed call gives false, the same as a permission that isn't granted.
    return nativePermissionRequesterInstance.CallSafe<bool>(
        "isPermissionGranted", {NAndroidJavaObject::GetEngineActivitySafe(), int(permission)});
}

void PermissionRequester::PermissionRequest(AndroidPermission permission, Answer callback) {
    // Stored before the call, so that an answer arriving during it finds its callback. There is
    // one slot: a second request before the answer replaces the first callback.
    PermissionRequestCallback = std::move(callback);
    nativePermissionRequesterInstance.CallSafe("grantPermission",
                                               {NAndroidJavaObject::GetEngineActivitySafe(), int(permission)});
}

void PermissionRequester::ShouldShowContextRequest(AndroidPermission permission, Answer callback) {
    ShouldShowContextCallback = std::move(callback);
    nativePermissionRequesterInstance.CallSafe("permissionAskedBefore",
                                               {NAndroidJavaObject::GetEngineActivitySafe(), int(permission)});
}

void PermissionRequester::GoToSettings() const {
    nativePermissionRequesterInstance.CallSafe("goToSettings", {NAndroidJavaObject::GetEngineActivitySafe()});
}

void PermissionRequester::PermissionResponse(const std::string& message) {
    // The slot is emptied before the callback runs, so the callback can start a new request
    // without losing it, and a repeated answer does nothing. Any text but this one counts as a
    // refusal.
    if (const Answer callback = std::exchange(PermissionRequestCallback, nullptr))
        callback(message == "PERMISSION_GRANTED");
}

void PermissionRequester::ShouldShowContextResponse(const std::string& message) {
    if (const Answer callback = std::exchange(ShouldShowContextCallback, nullptr))
        callback(message == "true");
}

} // namespace Kavrin::Util::EngineLib
