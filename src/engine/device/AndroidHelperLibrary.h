#pragma once

// The game's own classes on the device's side, by the names under which they are called. What they do and answer stands
// in AndroidHelperLibrary.cpp.
namespace Kavrin::Android {

constexpr const char* PlatformVersionControllerName = "Kavrin.Android.PlatformVersionController";
constexpr const char* DeviceInformationName = "Kavrin.Android.DeviceInformation";
constexpr const char* PermissionRequesterName = "Kavrin.Android.PermissionRequester";
constexpr const char* DeepLinkControllerName = "Kavrin.Android.DeepLinkController";
constexpr const char* UtmControllerName = "Kavrin.Android.UtmController";
constexpr const char* LocalNotificationsControllerName = "Kavrin.Android.LocalNotificationsController";
constexpr const char* BillingControllerName = "Kavrin.Android.BillingController";

} // namespace Kavrin::Android
