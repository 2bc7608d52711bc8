#include "ui/addons/EditorAttributes.h"

DESCRIBE(EngineScript) { type.Base<BehaviourExtender>(); }
