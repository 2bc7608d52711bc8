#pragma once

#include "menu/header/MoneyPopup.h"
#include "platform/scene/Routine.h"
#include "records/squad/BallRecords.h"
#include "store/shop/BallItemRenderer.h"
#include "ui/lists/NList.h"

class BallMeshComponent;

// A ball: what it does, how many the player has, what more of them cost, and the key to use it.
class BallInfoPopup final : public MoneyPopup {
public:
    enum class Type { General = 0, Shop = 1 }; // from the shop it can't be chosen

    // The action runs after the player went to the shop for more money.
    static void Show(const Ptr<BallInfo>& ball, Type type, Action onGoToShop = nullptr);

protected:
    void OnStart() override;
    void OnCloseClicked() override;

private:
    void Initialize(const Ptr<BallInfo>& ball, Type type);
    void ShowAmount(int amount, int amountForWords);
    void FillSales();
    void OnItemClicked(EventManager::EventArgs& args);
    void WatchVideo(const Ref<BallItemRenderer>& item, const BallRewardItem& reward);
    void Buy(const Ref<BallItemRenderer>& item, const BallShopItem& offer);
    void OnSelect();
    Routine CountUp(Ref<BallItemRenderer> item, Ptr<BallInfo> ball, int before);
    Routine Spin();

    Ref<NLabel> ballName;
    Ref<NLabel> ballDescription;
    Ref<UILabel> ballAmount;
    Ref<NLabel> ballAmountLabel;
    Ref<NGroup> amountGroup;
    Ref<NList> salesList;
    Ref<NGroup> salesListContainer;
    Ref<NGroup> selectedGroup;
    Ref<NComponent> selectButton;
    Ref<NGroup> descriptionGroup;
    Ref<NGroup> ballContainer;
    Ref<NComponent> ballGround;
    Ptr<BallInfo> ballInfo;
    Type popupType = Type::General;
    Ref<BallMeshComponent> ballComponent;
    Action onGoToShopCallback;

    REFLECT_NESTED_ENUM(Type, General, Shop);
    REFLECTED(BallInfoPopup);
};

// The special ball of the match that is being played, bought for that match alone.
class ZerkosBallInfoPopup final : public MoneyPopup {
public:
    static void Show(const std::string& matchId, const Ptr<BallInfo>& ball);

protected:
    void OnStart() override;
    void OnCloseClicked() override;

private:
    void Initialize(const std::string& match, const Ptr<BallInfo>& ball);
    void OnItemClicked(EventManager::EventArgs& args);

    Ref<NLabel> ballName;
    Ref<NLabel> ballDescription;
    Ref<NComponent> ballPicture;
    Ref<NList> salesList;
    Ref<NGroup> salesListContainer;
    Ref<NGroup> descriptionGroup;
    Ptr<BallInfo> ballInfo;
    std::string matchId;

    REFLECTED(ZerkosBallInfoPopup);
};

// All balls, to pick another one.
class ChangeBallPopup final : public MoneyPopup {
public:
    // An open one is filled again.
    static void Show(const std::vector<Ptr<BallInfo>>& balls);
    static void UpdateView(const std::vector<Ptr<BallInfo>>& balls);

protected:
    void OnStart() override;
    void OnCloseClicked() override;

private:
    void OnBallTapped(EventManager::EventArgs& args);
    void Refill();

    inline static Ref<ChangeBallPopup>& instance = *new Ref<ChangeBallPopup>;
    Ref<NList> lstBalls;

    REFLECTED(ChangeBallPopup);
};
