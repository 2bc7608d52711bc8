#pragma once

#include "engine/singletons/GenericSingleton.h"

// The match in which a new player learns to shoot.
class TutorialMatchModel : public Kavrin::Util::Singleton::GenericSingleton<TutorialMatchModel> {
public:
    int ShotTutorialStageNumber = 0; // stages completed
};
