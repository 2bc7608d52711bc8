#include "menu/ApplicationTX.h"

#include "engine/audio/AudioClipBank.h"
#include "engine/audio/SoundManager.h"

DESCRIBE(ApplicationTX) {
    type.Base<BehaviourProxyEventDispatcher>().PrivateField("navigation", &ApplicationTX::navigation);
}

Ref<ApplicationTX>& ApplicationTX::Live() {
    static auto& live = *new Ref<ApplicationTX>;
    return live;
}

void ApplicationTX::HandleStart() {
    Live() = this;
    navigation->Initialize();
    Kavrin::Audio::SoundManager::Instance().PlayBackgroundMusicLoop(Kavrin::Audio::AudioClipBank::I()->MainTheme, 0.5f);
}

void ApplicationTX::Clear() {
    if (const Ref<::Header> header = Header()) {
        header->StopAllRoutines();
        Destroy(&header->GetSceneObject());
    }
}
