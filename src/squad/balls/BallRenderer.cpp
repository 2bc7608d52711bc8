#include "squad/balls/BallRenderer.h"

#include "online/feedback/ButtonClick.h"
#include "settings/game/VisualSettings.h"
#include "squad/balls/BallInfoExtensions.h"
#include "store/videos/VideoAdsService.h"
#include "ui/input/MouseEvents.h"
#include "ui/render/images/UITexture.h"

DESCRIBE(BallRenderer) {
    type.Base<NRendererOf>() PRIVATE_FIELDS(BallRenderer, nameLbl, countLbl, ballTexture, selectedGroup, useTag,
                                            countLabelGroup, ballBackgroundTexture, notOwned, freeBadge);
}

std::optional<BallRewardItem> BallRenderer::FreeBall() {
    const VideoAdsService& videos = VideoAdsService::Instance();
    if (!videos.HasVideoAdReady(VideoAdsModel::FreeBallPlacement))
        return std::nullopt;
    const std::vector<VideoAdRewardDefinition> rewards = videos.GetClaimableRewards(VideoAdsModel::FreeBallPlacement);
    return rewards.empty() || !rewards.front().rewardInfo ? std::nullopt : rewards.front().rewardInfo->ball;
}

std::vector<Ptr<BallRendererData>> BallRenderer::DataFor(const std::vector<Ptr<BallInfo>>& balls) {
    const std::optional<BallRewardItem> free = FreeBall();
    std::vector<Ptr<BallRendererData>> items;
    for (const Ptr<BallInfo>& ball : balls)
        items.push_back(MakePtr<BallRendererData>(ball, free && free->TypeId() == ball->typeId));
    return items;
}

void BallRenderer::DataChanged(const Ptr<BallRendererData>* item) {
    if (!item || !*item)
        return;
    const BallInfo& ball = *(*item)->Ball;
    nameLbl->SetLocalizationMethod([type = ball.typeId] { return BallInfoExtensions::GetName(type); });
    countLabelGroup->SetVisible(!ball.HasUnlimited());
    countLbl->SetText(std::to_string(ball.amount));
    ballTexture->GetTexture()->SetMainTexture(VisualSettings::GetBallTexture(ball.typeId));
    // Those that he has shine on their own cards. The others lie on dark ones, and still show what he could have.
    const bool isOwned = !BallInfoExtensions::IsUsedUp(ball);
    countLbl->SetColor(isOwned ? Color(0.486f, 1, 0.878f) : Color(0.737f, 0.816f, 1));
    notOwned->SetVisible(!isOwned);
    ballBackgroundTexture->GetTexture()->SetMainTexture(VisualSettings::GetBallBackgroundTexture(ball.typeId));
    selectedGroup->SetVisibleAndEnabled(ball.selected);
    BallInfoExtensions::FillUseTag(*useTag, ball);
    freeBadge->SetVisibleAndEnabled((*item)->HasVideo);
    SafeSubscribe(this, MouseEvents::OnClick, Bind<&BallRenderer::OnMouseClick>(this));
}

void BallRenderer::OnMouseClick() {
    PlayButtonClick();
    Dispatch(OpenBallPopup, EventArgs(Ref<IEventDispatcher>(this)));
}
