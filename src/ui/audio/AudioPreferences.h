#pragma once

#include "engine/preferences/PreferenceVariables.h"
#include "engine/singletons/GenericBehaviourSingleton.h"

// Whether the audio middleware plays music and effects: kept on the device, on at first.
class AudioPreferences final : public Kavrin::Util::Singleton::GenericBehaviourSingleton<AudioPreferences> {
public:
    inline static const std::string GlobalMusicEnabledKey = "GlobalMusicEnabled";
    inline static const std::string GlobalSFXEnabledKey = "GlobalSFXEnabled";

    bool GlobalMusicEnabled() const { return Get(globalMusicEnabled); }
    void SetGlobalMusicEnabled(bool value);
    bool GlobalSFXEnabled() const { return Get(globalSFXEnabled); }
    void SetGlobalSFXEnabled(bool value);

    // Tell the middleware.
    void PostGlobalMusicPreference() const;
    void PostGlobalSFXPreference() const;

    // Whoever turns the music off for a while keeps here what it was. It comes back with the game, or when that ends.
    std::optional<bool> previousGlobalMusicEnabled;

protected:
    void Init() override;

private:
    using Variable = Kavrin::Util::EngineLib::IPreferenceVariable<bool>;

    static bool Get(Variable& variable) { return variable.GetValueOrDefault(true); }
    void BringMusicBack();

    Variable& globalMusicEnabled = Kavrin::Util::EngineLib::PreferenceVariables::GetBool(GlobalMusicEnabledKey, true);
    Variable& globalSFXEnabled = Kavrin::Util::EngineLib::PreferenceVariables::GetBool(GlobalSFXEnabledKey, true);

    REFLECTED(AudioPreferences);
};
