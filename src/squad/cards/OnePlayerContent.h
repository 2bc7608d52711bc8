#pragma once

#include "ui/components/NGroup.h"

class NBaseList;
class NLabel;
class Player;
class PlayerRenderer;
class UILabel;
class UISprite;

// All about one card, in the player's popup: his strengths, what he adds to a goal, his next level. Two of them can stand
// side by side; then they have a template of their own. What its buttons ask for goes up to the popup.
class OnePlayerContent final : public NGroup {
public:
    inline static const EventType SelectPlayer =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("SelectPlayer");
    inline static const EventType UpgradePlayer =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("UpgradePlayer");

    void Initialize(const Ptr<::Player>& player, bool isComparison, bool alignLeft);
    // Once is enough.
    void UpgradeStarted();
    // What was asked for didn't come about: it can be asked for again.
    void AllowChoice();
    Ptr<::Player> Player() const;

private:
    void ShowBonusPoints(const ::Player& player, bool isComparison, bool alignLeft);
    void ShowCard(const Ptr<::Player>& player);
    void ShowRating(const ::Player& player);
    void ShowRarity(const ::Player& player);
    void ShowUpgrade(const ::Player& player);
    void ShowSelection(const ::Player& player, bool isComparison);
    void ShowStats(const ::Player& player, bool isComparison, bool alignLeft);
    void ShowStars(const ::Player& player);
    void OnUpgradeClicked();
    void OnSelectClicked();
    void OnInfoClicked();

    Ref<PlayerRenderer> playerRendererTemplate;
    Ref<NGroup> bottomContainer;
    Ref<NGroup> bonusPointsAndStarsGroup;
    Ref<NGroup> playerRendererContainer;
    Ref<NComponent> btnSelect;
    Ref<NComponent> selectComponent;
    Ref<NGroup> selectedLabelGroup;
    Ref<NComponent> btnUpgrade;
    Ref<UISprite> btnUpgradeSprite;
    Ref<NLabel> upgradeAvailableLabel;
    Ref<UILabel> lblUpgradePrice;
    Ref<NBaseList> listStats;
    std::vector<Ref<UISprite>> stars;
    Ref<NLabel> rarityLabel;
    Ref<NGroup> bonusPointsGroup;
    Ref<NLabel> bonusPointsAmount;
    Ref<NLabel> bonusPointsAmountUpgrade;
    Ref<NComponent> infoButton;
    Ref<UISprite> rarityTag;
    // Only where a card stands alone.
    Ref<NLabel> zoneLabel;
    Ref<NLabel> rating;
    Ref<NLabel> nextRating;
    Ref<PlayerRenderer> playerRenderer;
    bool isSubscribed = false;

    REFLECTED(OnePlayerContent);
};
