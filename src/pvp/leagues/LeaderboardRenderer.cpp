#include "pvp/leagues/LeaderboardRenderer.h"

#include "core/text/NumbersUtil.h"
#include "login/user/LeaderboardsModel.h"
#include "login/user/PlayerAvatar.h"
#include "login/user/UserModelTX.h"
#include "online/feedback/ButtonClick.h"
#include "pvp/friends/FriendChallenges.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/NLocalization.h"
#include "squad/packs/PackContentPopup.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"
#include "ui/render/text/LabelTX.h"

using Kind = LeaderboardRendererData::Kind;

DESCRIBE(LeaderboardRenderer) {
    type.Base<NRendererOf<LeaderboardRendererData>>()
        PRIVATE_FIELDS(LeaderboardRenderer, rankNumberLabel, avatar, onlineNotification, scoreLabel,
                       leaderboardRawGroup, separatorGroup, separatorLabel, separatorIconLeft, separatorIconRight,
                       separatorBackground, myBackground, userName, packTexture, scoreGroup, playButton, playButtonFace,
                       playButtonLabel);
}
DESCRIBE(LeaderboardTabButton) {
    type.Base<NRendererOf<LeaderboardType>>()
        PRIVATE_FIELDS(LeaderboardTabButton, tabTitle, backgroundSprite);
}
DESCRIBE(LeaderboardScrollableList) { type.Base<NScrollableList>(); }

void LeaderboardRenderer::OnStart() {
    NRendererOf::OnStart();
    SafeSubscribe(packTexture, MouseEvents::OnClick, Bind<&LeaderboardRenderer::OnPackClicked>(this));
    SafeSubscribe(playButton, MouseEvents::OnClick, Bind<&LeaderboardRenderer::OnPlayButton>(this));
}

void LeaderboardRenderer::DataChanged(const RendererData* item) {
    if (!item)
        return;
    leaderboardRawGroup->SetVisibleAndEnabled(!item->IsSeparator());
    separatorGroup->SetVisibleAndEnabled(item->IsSeparator());
    SetClickable(!item->IsSeparator());
    if (item->IsSeparator())
        ShowSeparator(*item);
    else
        ShowPlayer(*item);
}

void LeaderboardRenderer::ShowSeparator(const RendererData& item) {
    const VisualSettings& settings = *VisualSettings::I();
    const bool isGap = item.RowKind == Kind::Gap;
    const bool goesUp = item.RowKind == Kind::Promotion;
    separatorLabel->SetText(isGap ? NLocalization::Get("leaderboard_gap_positions", {std::to_string(item.Member.position)})
                                  : NLocalization::Get(goesUp ? "leaderboard_labelPromotionZone" : "leaderboard_labelRelegationZone"));
    separatorBackground->SetColor(isGap    ? settings.SeparatorGlobalLeaderboard
                                  : goesUp ? settings.PromotionSeparatorLeaderboard
                                           : settings.RelegationSeparatorLeaderboard);
    for (const Ref<UISprite>& icon : {separatorIconLeft, separatorIconRight}) {
        icon->SetSpriteName(goesUp ? "rank_up" : "rank_down");
        icon->GetComponent<NComponent>()->SetVisible(!isGap);
    }
}

void LeaderboardRenderer::ShowPlayer(const RendererData& item) {
    const auto& me = UserModelTX::Instance().Me();
    const bool isMe = me && me->userInfo.userIdentity.userId == item.Member.userInfo.userIdentity.userId;
    const Kavrin::Torvane::UserInfo& user = isMe ? me->userInfo : item.Member.userInfo;
    avatar->Init(user, false);
    userName->SetText(user.name);
    onlineNotification->SetVisible(isMe || (item.ScoreData && item.ScoreData->online));
    myBackground->SetVisible(isMe);
    for (const Ref<UILabel>& label : {rankNumberLabel, userName, scoreLabel})
        label->SetColor(isMe ? VisualSettings::I()->DarkBlueText : Color::White);

    const bool isWeekly = item.LeaderboardType == ::LeaderboardType::Weekly;
    rankNumberLabel->SetText(std::to_string(item.Member.position));
    scoreGroup->SetWidth(Dimension::ScaledPixelsToReal(isWeekly ? 230 : 150));
    scoreLabel->SetText(Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators(item.Member.bestScore, ',') + " " +
                        (isWeekly ? LabelTX::Coins1_2 : LabelTX::Trophy1_5));
    packTexture->SetVisibleAndEnabled(item.PackType != PackType::None);
    if (item.PackType != PackType::None)
        packTexture->GetTexture()->SetMainTexture(VisualSettings::LoadBigPackTexture(int(item.PackType)));
    ShowChallenge(item.ScoreData);
    // Names take the room that neither a pack nor a button needs.
    const float button = playButton->Visible() ? 196 : 0;
    scoreGroup->LayoutSettings()->RightOffset.SetAbsolute(Dimension::ScaledPixelsToReal(22 + button));
    userName->GetComponent<NComponent>()->LayoutSettings()->RightOffset.SetAbsolute(
        Dimension::ScaledPixelsToReal((item.PackType == PackType::None ? 180 : 290) + button));
    leaderboardRawGroup->ForceResize();
}

void LeaderboardRenderer::ShowChallenge(const Ptr<FriendWithScore>& one) {
    challengeState = one ? FriendsModel::DeterminateRendererState(one->asyncChallengesInfos) : FriendChallengeState::ChallengeNotSent;
    playButton->SetVisibleAndEnabled(one && (challengeState == FriendChallengeState::ChallengeNotSent ||
                                             challengeState == FriendChallengeState::ChallengeReceived));
    FriendChallenges::ShowButton(playButtonFace, playButtonLabel, one && one->online, challengeState);
}

// The row's own tap would open the player.
void LeaderboardRenderer::OnPlayButton(EventArgs& click) {
    click.Consume();
    if (!Item() || !Item()->ScoreData)
        return;
    TellButtonClick("playWithFriends", "challengeRequested");
    ChallengeInitiatedEventArgs args(this, *Item()->ScoreData, challengeState);
    Dispatch(ChallengeInitiated, args);
}

// The row's own tap would open the player.
void LeaderboardRenderer::OnPackClicked(EventArgs& args) {
    args.Consume();
    for (const DivisionPackInfo& pack : LeaderboardsModel::Instance().DivisionPacks)
        if (Item() && pack.position == Item()->Member.position) {
            PlayButtonClick();
            return PackContentPopup::Show(PackContentPopup::Type::Info, pack.packInfo);
        }
}

void LeaderboardTabButton::DataChanged(const LeaderboardType* type) {
    if (!type)
        return;
    static constexpr const char* TitleKeys[] = {"leaderboard_weekly", "leaderboard_global", "leaderboard_friends"};
    tabTitle->SetKeyTemplate(TitleKeys[int(*type)]);
    tabTitle->Label()->SetColor(IsSelected() ? Color::White : VisualSettings::I()->InactiveLeaderboardTab);
    backgroundSprite->SetSpriteName(IsSelected() ? "segment_on" : "panel_dark");
}

float LeaderboardScrollableList::GetPrimaryRendererSize(const Value& item) const {
    const float size = NScrollableList::GetPrimaryRendererSize(item);
    return !item.IsNone() && item.As<LeaderboardRendererData>().IsSeparator() ? size / 2 : size;
}
