#include "ui/audio/AudioUtil.h"

#include "engine/audio/AudioSystem.h"
#include "settings/gui/GuiAudioSettingsZU.h"
#include "ui/input/MouseEvents.h"

using Kavrin::Audio::AudioSystem;

AudioUtil::EventListener AudioUtil::OnPress(std::string eventName) {
    return Bind([eventName = std::move(eventName)](Kavrin::Events::EventArgs& args) {
        if (const auto* const press = dynamic_cast<Kavrin::Events::PressArgs*>(&args); press && press->IsDown)
            AudioSystem::PostEvent(eventName);
    });
}
AudioUtil::EventListener AudioUtil::OnGenericButtonPress() { return OnPress(GuiAudioSettingsZU::GenericButtonPress); }

void AudioUtil::PostGenericButtonReleased() { AudioSystem::PostEvent(GuiAudioSettingsZU::GenericButtonRelease); }
void AudioUtil::PostBackButtonPressed() { AudioSystem::PostEvent(GuiAudioSettingsZU::BackButtonPress); }
void AudioUtil::PostBackButtonReleased() { AudioSystem::PostEvent(GuiAudioSettingsZU::BackButtonRelease); }
