#pragma once

#include "records/squad/BallRecords.h"
#include "squad/cards/Player.h"
#include "ui/components/NRendererOf.h"
#include "ui/controls/NLabel.h"

class UILabel;
class UISprite;
class UITexture;

// A card as it comes out of a pack, as high as the screen: a footballer, money or balls.
class PackOpeningPlayerRenderer final : public NRenderer {
public:
    struct CurrencyRewardItem {
        std::int64_t gemsAmount = 0;
        std::int64_t coinsAmount = 0;

        REFLECT(CurrencyRewardItem, gemsAmount, coinsAmount);
    };

    // None when the item is of another kind.
    Ptr<::Player> Player() const { return ItemAs<Ptr<::Player>>(); }
    Ptr<BallInfo> Ball() const { return ItemAs<Ptr<BallInfo>>(); }
    Ptr<CurrencyRewardItem> RewardItemData() const { return ItemAs<Ptr<CurrencyRewardItem>>(); }

protected:
    void DataChanged() override;

private:
    template <class T>
    T ItemAs() const {
        return !Data().IsNone() && &Data().GetType() == &TypeOf<T>() ? Data().template As<T>() : T();
    }
    void ShowFace(const std::string& name, const std::string& picture);

    Ref<UILabel> lblName;
    Ref<NComponent> playerImage;
    Ref<UITexture> backgroundImg;
    Ref<UILabel> ovrLabel;
    Ref<UISprite> ovrBadge;
    Ref<UILabel> lblPosition;

    REFLECTED(PackOpeningPlayerRenderer);
};

class PackOpeningBallRenderer final : public NRendererOf<Ptr<BallInfo>> {
protected:
    void DataChanged(const Ptr<BallInfo>* item) override;

private:
    Ref<NLabel> nameLbl;
    Ref<UITexture> ballTexture;
    Ref<NComponent> ballBackgroundTexture;

    REFLECTED(PackOpeningBallRenderer);
};

// What a pack surely holds: cards of a rarity, or balls.
class PackContentCardRenderer final : public NRenderer {
public:
    struct RendererData {
        PlayerInfo::Rarity Rarity{};
        int Count = 0;
        int BonusCount = 0;
        bool IsBall = false;
        ::BallType BallType{};
        bool ShouldShowBonusIfDoesNotExist = false; // its place stays free

        RendererData() = default;
        RendererData(PlayerInfo::Rarity rarity, int count, int bonusCount, bool keepsBonusPlace)
            : Rarity(rarity), Count(count), BonusCount(bonusCount), ShouldShowBonusIfDoesNotExist(keepsBonusPlace) {}
        RendererData(::BallType ball, int count) : Count(count), IsBall(true), BallType(ball) {}

        REFLECT(RendererData, Rarity, Count, BonusCount, IsBall, BallType, ShouldShowBonusIfDoesNotExist);
    };

protected:
    void DataChanged() override;

private:
    Ref<NLabel> cardRarityLabel;
    Ref<UILabel> bonusCountLabel;
    Ref<NGroup> bonusGroup;
    Ref<NComponent> cardRaritySprite;
    Ref<NComponent> ballTexture;
    Ref<UILabel> cardNumberLabel;

    REFLECTED(PackContentCardRenderer);
};
