#pragma once

#include "engine/device/NAndroidJavaClass.h"
#include "engine/singletons/GenericBehaviourSingleton.h"

namespace Kavrin::Util::EngineLib {

// Asks the player for the permissions that the device's system guards. Each answer comes once.
class PermissionRequester final : public Singleton::GenericBehaviourSingleton<PermissionRequester> {
public:
    using Answer = Callback<void(bool)>;
    enum class AndroidPermission { READ_PHONE_STATE = 0 };

    bool isPermissionGranted(AndroidPermission permission) const;
    // Whether it is granted now.
    void PermissionRequest(AndroidPermission permission, Answer callback);
    // Whether the player should be told first what it is for.
    void ShouldShowContextRequest(AndroidPermission permission, Answer callback);
    void GoToSettings() const;

    // Called by name from the device's side.
    void PermissionResponse(const std::string& message);
    void ShouldShowContextResponse(const std::string& message);

protected:
    void Init() override;

private:
    NAndroidJavaObject nativePermissionRequesterInstance;
    Answer PermissionRequestCallback;
    Answer ShouldShowContextCallback;

    REFLECTED(PermissionRequester);
};

} // namespace Kavrin::Util::EngineLib
