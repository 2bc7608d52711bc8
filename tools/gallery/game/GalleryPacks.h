#pragma once

#include "engine/components/BehaviourProxy.h"
#include "ui/navigation/BaseScreen.h"

#include <string>

// Opens a window or a page of packs and balls with a sample: assets/squad/gallery/.
class GalleryPacks final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleWake() override;
    void HandleStart() override;

private:
    std::string what;
    Ref<BaseScreen> screen;

    REFLECTED(GalleryPacks);
};
