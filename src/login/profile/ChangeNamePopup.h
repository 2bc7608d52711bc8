#pragma once

#include "ui/popups/Popup.h"

class NTextField;

// Where players give themselves a name.
class ChangeNamePopup final : public Popup {
public:
    // Before a picture of `root`, or of what lies on top.
    static Ref<ChangeNamePopup> Show(const Ref<NComponent>& root = nullptr, Action onClosed = nullptr);

protected:
    void OnStart() override;
    void OnCloseClicked() override;
    void OnClosePressed() override {}
    void OnClose() override;

private:
    void OnFocus();
    void OnConfirmClick();

    Ref<NTextField> nameTextField;
    Ref<NComponent> confirmButton;
    std::string nameBefore;
    Action onCloseCallback;

    REFLECTED(ChangeNamePopup);
};
