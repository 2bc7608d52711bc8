/*
 * Hands the game's audio calls to the one IAudioSystem held in a static member. Initialize stores
 * it, and Terminate shuts it down and lets it go. In between, a call checks IsInitialized, in most
 * cases leaves a short note in the crash log, and then passes its arguments on.
 */
#include "engine/audio/AudioSystem.h"

#include "core/logger/NLog.h"
#include "platform/base/Format.h"
#include "platform/base/Text.h"

#include <limits>

namespace Kavrin::Audio {

// Holding an implementation isn't enough, it must also report that it is ready. Initialize only
// stores it and doesn't start it.
bool AudioSystem::IsInitialized() { return underlyingAudioSystem && underlyingAudioSystem->Initialized(); }

void AudioSystem::Initialize(Ptr<IAudioSystem> implementation) {
    // Asks for the pointer and not for IsInitialized, so a second one is noticed even while the
    // first isn't ready yet.
    if (underlyingAudioSystem)
        NLogger("AudioSystem").FatalError("AudioSystem is already initialized");
    underlyingAudioSystem = std::move(implementation);
}

void AudioSystem::Terminate() {
    if (!IsInitialized())
        return;
    underlyingAudioSystem->Terminate();
    // From here on calls do nothing again, and Initialize may store a new implementation without a
    // report.
    underlyingAudioSystem = nullptr;
}

std::uint32_t AudioSystem::PostEvent(const std::string& eventName, const Ref<SceneObject>& source, bool isDebugEvent) {
    if (!IsInitialized() || IsWhiteSpace(eventName) || (OnlyDebugEvents && !isDebugEvent))
        return 0;
    // Written before the call, so that the note is already there if the call itself crashes. The
    // other methods keep the same order.
    underlyingAudioSystem->LogToCrashlytics("PE " + eventName);
    return underlyingAudioSystem->PostEvent(eventName, source);
}

bool AudioSystem::SetSwitch(const std::string& group, const std::string& state, const Ref<SceneObject>& source) {
    if (!IsInitialized())
        return false;
    underlyingAudioSystem->LogToCrashlytics("SS " + group + " " + state);
    return underlyingAudioSystem->SetSwitch(group, state, source);
}

void AudioSystem::Load(const std::string& bankName, LoadFinished callback) {
    // Without an initialised system the callback is dropped and never called, so nothing may
    // depend on its coming.
    if (IsInitialized())
        underlyingAudioSystem->Load(bankName, std::move(callback));
}

bool AudioSystem::Load(const std::string& bankName, std::span<const std::uint8_t> bytes) {
    if (!IsInitialized())
        return false;
    underlyingAudioSystem->LogToCrashlytics("LB " + bankName);
    return underlyingAudioSystem->Load(bankName, bytes);
}

void AudioSystem::Unload(const std::string& bankName) {
    if (!IsInitialized())
        return;
    underlyingAudioSystem->LogToCrashlytics("UB " + bankName);
    underlyingAudioSystem->Unload(bankName);
}

void AudioSystem::UnloadAll() {
    if (!IsInitialized())
        return;
    underlyingAudioSystem->LogToCrashlytics("UAB");
    underlyingAudioSystem->UnloadAll();
}

void AudioSystem::SetParameter(const std::string& name, float value, const Ref<SceneObject>& source) {
    if (!IsInitialized())
        return;
    underlyingAudioSystem->LogToCrashlytics("SP " + name + " " + ToText(value));
    underlyingAudioSystem->SetParameter(name, value, source);
}

float AudioSystem::GetParameter(const std::string& name, const Ref<SceneObject>& source) {
    // NaN tells a missing system from a parameter that is really 0. It doesn't equal itself, so
    // callers need std::isnan to notice it.
    return IsInitialized() ? underlyingAudioSystem->GetParameter(name, source) : std::numeric_limits<float>::quiet_NaN();
}

void AudioSystem::StopAll(const Ref<SceneObject>& source) {
    if (!IsInitialized())
        return;
    underlyingAudioSystem->LogToCrashlytics("STA");
    underlyingAudioSystem->StopAll(source);
}

} // namespace Kavrin::Audio
