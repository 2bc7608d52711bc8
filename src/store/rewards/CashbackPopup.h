#pragma once

#include "records/store/CashbackRecords.h"
#include "ui/popups/Popup.h"
#include "ui/popups/PopupController.h"

class UILabel;
class UISprite;

// How many gems the player has spent, and how many of them come back.
class CashbackPopup final : public Popup {
public:
    struct CashBackPopupData final : PopupController::PopupData {
        explicit CashBackPopupData(Ptr<CashbackEvent> event) : Cashback(std::move(event)) {}

        Ptr<CashbackEvent> Cashback;

        void Show() override { ShowImpl(*this); }
        bool IsValid() const override { return true; }
    };

    // When its turn comes.
    static void Show(const Ptr<CashbackEvent>& event);
    static void ShowImpl(const CashBackPopupData& data);
    static void ShowTest();

protected:
    void OnCloseClicked() override;

private:
    void Initialize(const CashBackPopupData& data);
    void Fill();
    // Each step takes a quarter of the bar.
    float GetFillPercentage() const;
    void UpdateTime();
    void OnClickBtnGoToshop();

    Ref<UILabel> lblTimeLeft;
    Ref<UILabel> lblCurrentAmountOfGems;
    Ref<UILabel> lblCurrentRewardOfGems;
    Ref<NComponent> btnGoToshop;
    std::vector<Ref<UILabel>> gemsSpentLabels; // the lowest step first
    std::vector<Ref<UILabel>> percentageLabels;
    Ref<UISprite> progressBarFill;
    Ptr<CashbackEvent> eventData;
    Ref<NGroup> contentGroup;

    REFLECTED(CashbackPopup);
};
