#pragma once

#include "platform/device/DeviceAnswers.h"
#include "platform/device/services/DeviceService.h"
#include "platform/scene/SceneObject.h"

#include <map>
#include <string>

// Tells advertisers which of their campaigns brought a player.
class InstallAttribution : public DeviceService<InstallAttribution> {
public:
    virtual void SetDeveloperKey(const std::string&) {}
    virtual void SetApplicationId(const std::string&) {}
    virtual void SetDebugMode(bool) {}
    // What is known of the player's own campaign, as a text for a method of a scene object.
    virtual void LoadConversionData(const std::string& sceneObject, const std::string& /*method*/,
                                    const std::string& errorMethod) {
        AnswerInNextFrame(
            [=] { SceneObject::SendMessage(sceneObject, errorMethod, "The device has no such service"); });
    }
    virtual void TrackAppLaunch() {}
    virtual void SetCustomerUserId(const std::string&) {}
    virtual void TrackEvent(const std::string& /*name*/, const std::map<std::string, std::string>& /*values*/) {}
};
