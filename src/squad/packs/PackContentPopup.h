#pragma once

#include "menu/header/MoneyPopup.h"
#include "records/store/RewardRecords.h"
#include "ui/controls/NLabel.h"
#include "ui/lists/NList.h"

// What a pack may hold, and the key that fits where it lies.
class PackContentPopup final : public MoneyPopup {
public:
    enum class Type {
        Info = 0,         // no key
        Buy = 1,          // in the shop
        Open = 2,         // a locked one, to be unlocked
        OtherOpening = 3, // a locked one while another unlocks
        Opening = 4,      // the unlocking one
    };

    static void Show(Type type, const PackInfo& pack, Action onConfirm = nullptr);
    static void Show(const PackShopItem& item, Action onConfirm);
    static void Show(Type type, const Ptr<MatchPackInfo>& pack, Action onStartUnlocking, Action onOpenNow);
    static void ShowTestShop();

protected:
    void OnStart() override;

private:
    void Initialize(Type type, const PackInfo& pack);
    void UpdateButtons();
    void FillWithPackInformation();
    void RefreshTimer();
    int SpeedUpSeconds() const;
    void OnTick();
    void OnBuyClicked();
    void OnSpeedUpClicked();

    Ref<NGroup> contentGroup;
    Ref<UILabel> packTypeLabel;
    Ref<NLabel> packArenaLabel;
    Ref<NComponent> packTexture;
    Ref<UILabel> totalCardsAmount;
    Ref<UILabel> totalCardsBonusAmount;
    Ref<NComponent> totalCardsBonusGroup;
    Ref<NComponent> timerGroup;
    Ref<UILabel> timerLabel;
    Ref<NComponent> guaranteedAtLeastLabel;
    Ref<NList> cardsList;
    Ref<NGroup> buttonGroup;
    Ref<NGroup> buyButton;
    Ref<NGroup> speedUpButton;
    Ref<NComponent> oneAtATime; // why this one can't be unlocked now
    Ref<NComponent> additionalLabel;
    Ref<NGroup> additionalGroup;
    Ref<NComponent> additionalBalls;
    Ref<NComponent> additionalCoins;
    Ref<NComponent> additionalGems;

    Type popupType = Type::Info;
    PackInfo packInfo;
    Ptr<MatchPackInfo> matchPackInfo;
    std::optional<PackShopItem> packShopItem;
    Action onConfirm;
    Action startUnlockingCallback;
    Action instantUnlockCallback;
    bool hasVideoAdReady = false;
    bool hasJustChanged = false;

    REFLECT_NESTED_ENUM(Type, Info, Buy, Open, OtherOpening, Opening);
    REFLECTED(PackContentPopup);
};
