#pragma once

#include "engine/preferences/PreferenceVariables.h"
#include "platform/input/Vibration.h"

namespace Kavrin::Util::EngineLib {

// A switch for vibration of its own. The player's, in the game's settings, is another one.
class VibrationUtils {
public:
    static bool VibrationsEnabled() { return Variable().GetValueOrDefault(true); }
    static void SetVibrationsEnabled(bool value) { Variable().SetValue(value); }

    static void Vibrate() {
        if (VibrationsEnabled())
            Vibration::Vibrate();
    }

private:
    static IPreferenceVariable<bool>& Variable() { return PreferenceVariables::GetBool("VibrationsEnabled"); }
};

} // namespace Kavrin::Util::EngineLib
