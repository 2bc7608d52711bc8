#pragma once

#include "platform/math/Color.h"
#include "ui/components/NRendererOf.h"

class NLocalizedLabel;

// A language to choose. Its item is the language's id.
class ChooseLanguageOrCountryRenderer final : public NRendererOf<int> {
public:
    void Select() override { Refresh(); }
    void Deselect() override { Refresh(); }

protected:
    void DataChanged(const int* item) override;

private:
    Ref<NLocalizedLabel> lblText;
    Ref<NComponent> mark; // of the one in use
    Color normalColor = Color::White;
    Color selectedColor = Color::White;

    REFLECTED(ChooseLanguageOrCountryRenderer);
};
