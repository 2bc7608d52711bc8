#pragma once

#include "ui/components/NRenderer.h"
#include "ui/popups/Popup.h"

class NScrollableList;

// Rolls the names of those who have tried the game, like the end of a film, and leaves.
class RilkaITestingPopup final : public Popup {
public:
    static Ref<RilkaITestingPopup> Show();

protected:
    void OnClosePressed() override;

private:
    void Initialize();

    Ref<NScrollableList> testNames;

    REFLECTED(RilkaITestingPopup);
};

class RilkaITestingRenderer final : public NRenderer {
protected:
    void DataChanged() override;

    REFLECTED(RilkaITestingRenderer);
};
