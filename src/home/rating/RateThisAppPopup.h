#pragma once

#include "ui/popups/Popup.h"
#include "ui/popups/PopupController.h"

// "Do you like the game?" It leads to the game's page in the store.
class RateThisAppPopup final : public Popup {
public:
    struct RateThisAppPopupData final : PopupController::PopupData {
        explicit RateThisAppPopupData(Action onRateClick) : OnRateClickCallback(std::move(onRateClick)) {}

        Action OnRateClickCallback;

        void Show() override { ShowImpl(*this); }
        bool IsValid() const override { return true; }
    };

    // When its turn comes.
    static void Show(Action onRateClick);
    static void ShowImpl(const RateThisAppPopupData& data);
    static void ShowSample() { ShowImpl(RateThisAppPopupData(nullptr)); }

    // The back key is no answer.
    void PerformDefaultAction() override {}

protected:
    void OnClosePressed() override;

private:
    void Initialize();
    void OnMouseClickBtnRate();

    Ref<NComponent> btnRateNow;
    Action onRateClickCallback;

    REFLECTED(RateThisAppPopup);
};
