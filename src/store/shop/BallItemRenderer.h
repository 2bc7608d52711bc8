#pragma once

#include "records/squad/BallRecords.h"
#include "ui/components/NRendererOf.h"
#include "ui/controls/NLabel.h"

// An offer of balls: in the shop, in a ball's window, for a video, or for the match that is being played.
class BallItemRenderer final : public NRenderer {
public:
    enum class Type { BallInfoPopup = 0, Shop = 1, VideoItem = 2, Match = 3 };

    struct RendererData {
        BallItemRenderer::Type Type{};
        ::BallType BallType{};
        BallShopItem ShopItem;
        Ptr<::BallInfo> BallInfo;
        BallRewardItem VideoItem;

        static Ptr<RendererData> CreateShopRendererData(const Ptr<::BallInfo>& ball);
        static Ptr<RendererData> CreateBallInfoPopupRendererData(::BallType type, const BallShopItem& item);
        static Ptr<RendererData> CreateBallVideoItemRendererData(const BallRewardItem& item);
        static Ptr<RendererData> CreateMatchBallRendererData(::BallType type, const BallShopItem& item);

        REFLECT(RendererData, BallType, ShopItem, BallInfo, VideoItem);
    };

    // Nullptr without an item.
    Ptr<RendererData> Offer() const;

protected:
    void DataChanged() override;

private:
    void Show(::BallType ball, const std::string& title, const std::string& words, const char* face);

    Ref<NComponent> ballImage;
    Ref<NLabel> titleLabel;
    Ref<UILabel> buttonLabel;
    Ref<NGroup> button;
    Ref<NComponent> badge;
    Ref<NComponent> ballGround; // in the ball's colours; not every place has one

    REFLECT_NESTED_ENUM(Type, BallInfoPopup, Shop, VideoItem, Match);
    REFLECTED(BallItemRenderer);
};
