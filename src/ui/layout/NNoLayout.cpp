/*
 * Creates the shared layout at the first request, and again whenever the reference has become
 * empty.
 */
#include "ui/layout/NNoLayout.h"

#include "engine/components/KeepAcrossScenes.h"

DESCRIBE(NNoLayout) {
    type.Base<NLayout>();
}

Ref<NNoLayout> NNoLayout::Instance() {
    // Never deleted, so no destructor runs at exit.
    static auto& instance = *new Ref<NNoLayout>;
    if (!instance) {
        instance = CreateRootSceneObject<NNoLayout>(NoLayoutName);
        instance->GetSceneObject().AddComponent<Kavrin::Util::EngineLib::KeepAcrossScenes>();
    }
    return instance;
}
