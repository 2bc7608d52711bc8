#include "online/feedback/ButtonClick.h"

#include "analytics/tracking/TXAnalytics.h"
#include "engine/audio/AudioClipBank.h"
#include "engine/audio/SoundManager.h"
#include "platform/scene/Time.h"

#include <utility>

// Once for a tap: both of two handlers may ask for it, and twice the same is twice as loud.
void PlayButtonClick() {
    static int lastFrame = -1;
    if (std::exchange(lastFrame, Time::FrameCount()) != Time::FrameCount())
        Kavrin::Audio::SoundManager::Instance().Play(Kavrin::Audio::AudioClipBank::I()->ButtonClick, 1);
}

void TellButtonClick(const std::string& screen, const std::string& button) {
    PlayButtonClick();
    TXAnalytics::TrackButtonClick(screen, button);
}
