#pragma once

#include "engine/audio/IAudioSystem.h"

namespace Kavrin::Audio {

// What the game tells the audio middleware. Without one, or before it is initialised, nothing happens, and the answer is
// 0, false or NaN. The sounds that are heard come from SoundManager.
class AudioSystem {
public:
    using LoadFinished = IAudioSystem::LoadFinished;

    static const Ptr<IAudioSystem>& UnderlyingAudioSystem() { return underlyingAudioSystem; }
    static void SetUnderlyingAudioSystem(Ptr<IAudioSystem> value) { underlyingAudioSystem = std::move(value); }
    static bool IsInitialized();
    // A second one is reported, and replaces the first.
    static void Initialize(Ptr<IAudioSystem> implementation);
    static void Terminate();

    static std::uint32_t PostEvent(const std::string& eventName, const Ref<SceneObject>& source = nullptr,
                                   bool isDebugEvent = false);
    static bool SetSwitch(const std::string& group, const std::string& state, const Ref<SceneObject>& source = nullptr);
    static void Load(const std::string& bankName, LoadFinished callback);
    static bool Load(const std::string& bankName, std::span<const std::uint8_t> bytes);
    static void Unload(const std::string& bankName);
    static void UnloadAll();
    static void SetParameter(const std::string& name, float value, const Ref<SceneObject>& source = nullptr);
    static float GetParameter(const std::string& name, const Ref<SceneObject>& source = nullptr);
    static void StopAll(const Ref<SceneObject>& source = nullptr);

    // For the middleware.
    inline static bool FullDebugLogging = false;
    inline static bool EventLogging = false;
    inline static bool ParameterLogging = false;
    // Other events are left out.
    inline static bool OnlyDebugEvents = false;

private:
    inline static Ptr<IAudioSystem> underlyingAudioSystem;
};

} // namespace Kavrin::Audio
