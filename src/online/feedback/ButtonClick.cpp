#include "online/feedback/ButtonClick.h"

#include "analytics/tracking/TXAnalytics.h"
#include "engine/audio/AudioClipBank.h"
#include "engine/audio/SoundManager.h"

void PlayButtonClick() { Kavrin::Audio::SoundManager::Instance().Play(Kavrin::Audio::AudioClipBank::I()->ButtonClick, 1); }

void TellButtonClick(const std::string& screen, const std::string& button) {
    PlayButtonClick();
    TXAnalytics::TrackButtonClick(screen, button);
}
