#include "home/resources/RendererQualityController.h"

DESCRIBE(RendererQualityController) { type.Base<BehaviourProxy>(); }
