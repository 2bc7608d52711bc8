#pragma once

#include "platform/base/Callback.h"
#include "platform/scene/SceneObject.h"

#include <cstdint>
#include <span>
#include <string>

namespace Kavrin::Audio {

// An audio middleware: it knows by name what events, switches, parameters and banks sound like. Sources may be none.
class IAudioSystem {
public:
    using LoadFinished = Callback<void(const std::string& bankName, bool success)>;

    virtual ~IAudioSystem() = default;

    virtual bool Initialized() const = 0;
    // The id of what plays now.
    virtual std::uint32_t PostEvent(const std::string& eventName, const Ref<SceneObject>& source) = 0;
    virtual bool SetSwitch(const std::string& group, const std::string& state, const Ref<SceneObject>& source) = 0;
    virtual void Load(const std::string& bankName, LoadFinished callback) = 0;
    virtual bool Load(const std::string& bankName, std::span<const std::uint8_t> bytes) = 0;
    virtual void Unload(const std::string& bankName) = 0;
    virtual void UnloadAll() = 0;
    virtual bool SetParameter(const std::string& name, float value, const Ref<SceneObject>& source) = 0;
    virtual float GetParameter(const std::string& name, const Ref<SceneObject>& source) = 0;
    virtual void Terminate() = 0;
    virtual void StopAll(const Ref<SceneObject>& source) = 0;
    // Kept for the report of a crash.
    virtual void LogToCrashlytics(const std::string& text) = 0;
};

} // namespace Kavrin::Audio
