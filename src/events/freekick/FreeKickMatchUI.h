#pragma once

#include "records/squad/PackRecords.h"
#include "ui/components/NGroup.h"

class FreeKickMatchModel;
class NLabel;
class PlayerAvatar;
class PlayerRenderer;
class UILabel;
class UISprite;
class UITexture;

// How many packs of a kind the match has won so far. The number jumps.
class FreeKickMatchRewardRenderer final : public NGroup {
public:
    void Initialize(PackType type);
    void UpdateView(const std::vector<PackInfo>& wonPacks);

private:
    Routine PurchaseBallAnimation(int newAmount);

    Ref<UITexture> packTexture;
    Ref<NLabel> amountLabel;
    PackType packType = PackType::None;
    int currentAmount = 0;

    REFLECTED(FreeKickMatchRewardRenderer);
};

// The display of the cup's match: shots left, and the packs.
class FreeKickMatchUI final : public NGroup {
public:
    void Initialize(FreeKickMatchModel& model);
    // Nothing before that.
    void UpdateView();
    void StartRadialFillOnPlayerRenderer(float duration);

private:
    Ref<PlayerAvatar> myUserAvatar;
    Ref<NGroup> headerGroup;
    Ref<UILabel> matchLabel;
    Ref<UISprite> matchProgress;
    Ref<PlayerRenderer> playerRenderer;
    std::vector<Ref<FreeKickMatchRewardRenderer>> rewardRenderers;
    FreeKickMatchModel* matchModel = nullptr;

    REFLECTED(FreeKickMatchUI);
};
