#pragma once

#include "ui/components/NRendererOf.h"

// Fills the list, wheel, drop-down or text beside it: with numbers, or with the texts of keys.
class GalleryItems final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;

private:
    int count = 0;
    bool spacers = false;
    std::vector<std::string> keys;

    REFLECTED(GalleryItems);
};

class NumberRenderer final : public NRendererOf<int> {
protected:
    void DataChanged(const int* item) override;

private:
    Ref<NLabel> label;

    REFLECTED(NumberRenderer);
};
