#include "home/menu/OpenPitch.h"

#include "engine/audio/SoundManager.h"
#include "engine/resources/NResources.h"
#include "match/pitch/PitchController.h"
#include "online/feedback/ButtonClick.h"
#include "online/scenes/SceneManagerTX.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/SceneObject.h"
#include "ui/components/NComponent.h"
#include "ui/input/MouseEvents.h"
#include "ui/navigation/BackButtonNavigation.h"

#include <random>

using Kavrin::Torvane::SceneManagerTX;
using Kavrin::Torvane::ScenesTX;

DESCRIBE(PitchExit) { type.Base<BehaviourProxy>().PrivateField("button", &PitchExit::button); }

static void AddExit(const Scene& scene) {
    SceneManager::SceneLoaded().Remove(Bind<&AddExit>());
    if (scene.Name() == ScenesTX::Battle().SceneName())
        Clone(*Kavrin::Util::EngineLib::NResources::Load<SceneObject>("home/pitch_exit"));
}

void OpenPitch() {
    PitchController::TakeOver(MatchMode::Single, int(std::random_device()()));
    Kavrin::Audio::SoundManager::Instance().StopBackgroundMusicLoop();
    SceneManager::SceneLoaded().Add(Bind<&AddExit>());
    SceneManagerTX::OpenBattleScene();
}

void PitchExit::HandleStart() {
    SafeSubscribe(Ref<IEventDispatcher>(button), MouseEvents::OnClick, Bind<&PitchExit::Leave>(this));
    BackButtonNavigation::Instance().Register(button);
}

void PitchExit::HandleDestroy() {
    BehaviourProxy::HandleDestroy();
    BackButtonNavigation::Instance().Unregister(button);
}

void PitchExit::Leave() {
    PlayButtonClick();
    SceneManagerTX::OpenMainScene();
}
