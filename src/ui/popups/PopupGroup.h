#pragma once

#include "ui/components/NGroup.h"

// The root of a popup's template, with its usual buttons. Any of them may be missing.
class PopupGroup : public NGroup {
public:
    const Ref<NGroup>& CancelButton() const { return cancelButton; }
    const Ref<NGroup>& ConfirmButton() const { return confirmButton; }
    const Ref<NComponent>& CloseButton() const { return closeButton; }

    virtual bool CloseButtonVisible() const { return closeButton->Visible(); }
    virtual void SetCloseButtonVisible(bool value) { closeButton->SetVisibleAndEnabled(value); }

    // Comes and goes by itself. What lies below stays bright, and touches beside it reach that.
    bool IsNotice() const { return isNotice; }

private:
    bool isNotice = false;
    Ref<NGroup> cancelButton;
    Ref<NGroup> confirmButton;
    Ref<NComponent> closeButton;

    REFLECTED(PopupGroup);
};
