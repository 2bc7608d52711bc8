#include "pvp/friends/OnlineFriendRenderer.h"

#include "content/pictures/TextureProviderTX.h"
#include "login/networks/SocialNetworkModelTX.h"
#include "online/feedback/ButtonClick.h"
#include "pvp/friends/FriendChallenges.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/NLocalization.h"
#include "ui/controls/NExternalImage.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"

using namespace Kavrin::Torvane;

DESCRIBE(OnlineFriendRenderer) {
    type.Base<NRendererOf<FriendWithScore>>()
        PRIVATE_FIELDS(OnlineFriendRenderer, image, nameLabel, scoreLabel, playButton, onlineNotification,
                       descriptionLabel, ground, buttonFace, buttonLabel);
}

void OnlineFriendRenderer::OnStart() {
    NRendererOf::OnStart();
    SafeSubscribe(playButton, MouseEvents::OnClick, Bind<&OnlineFriendRenderer::OnPlayButton>(this));
}

void OnlineFriendRenderer::DataChanged(const FriendWithScore* item) {
    if (!item)
        return;
    const UserInfo& user = item->friend_;
    image->SetImageUrl("");
    image->GetTexture()->SetMainTexture(TextureProviderTX::GetDummyAvatarImage(int(user.userIdentity.userId % 12) + 1));
    if (Identities identities = user.userIdentity.snIdentities; !identities.empty())
        SocialNetworkModelTX::Instance().GetProfileImageUrl(identities, Bind<&OnlineFriendRenderer::ShowPicture>(this));
    // Whatever letters his name has, his wins stand beside it.
    nameLabel->Label()->SetText(user.name);
    scoreLabel->Label()->SetText(NLocalization::Get("playWithFriends_scoreVsFriend",
                                                    {user.name, std::to_string(item->friendWins), std::to_string(item->myWins)}));
    onlineNotification->SetVisible(item->online);
    ShowState(*item);
    ForceResize();
    for (const Ref<NGroup>& group : {nameLabel->Parent(), descriptionLabel->Parent(), playButton->Parent()})
        group->ForceResize();
}

// The row may show somebody else by now.
void OnlineFriendRenderer::ShowPicture(const Identities& asked, const std::optional<std::string>& url) {
    const FriendWithScore* const item = Item();
    if (!item || !url)
        return;
    const Identities& shown = item->friend_.userIdentity.snIdentities;
    const bool isStillMeant = std::ranges::all_of(asked, [&](const SnIdentity& one) {
        return std::ranges::any_of(shown, [&](const SnIdentity& other) { return other.type == one.type && other.id == one.id; });
    });
    if (isStillMeant)
        image->SetImageUrl(*url);
}

// --- How the challenge stands ---

static std::string ResultOf(const FriendsModel::AsyncChallengeInfo& challenge, bool wasChallenger) {
    const int difference = challenge.chalengerScore->score - challenge.chalengeeScore->score;
    if (difference == 0)
        return NLocalization::Get("friendRenderer_challenge_draw");
    return NLocalization::Get((difference > 0) == wasChallenger ? "friendRenderer_challenge_won" : "friendRenderer_challenge_lost");
}

void OnlineFriendRenderer::ShowState(const FriendWithScore& one) {
    state = FriendsModel::DeterminateRendererState(one.asyncChallengesInfos);
    const State shown = one.online ? State::ChallengeNotSent : state;
    const Color darkBlue = VisualSettings::I()->DarkBlueText;
    const Color white(1, 1, 1, 1);
    const bool isOnLight = shown == State::ChallengeSent || shown == State::ChallengeReceived;
    ground->SetSpriteName(shown == State::ChallengeSent ? "panel_light" : shown == State::ChallengeReceived ? "panel_gold" : "panel_card");
    ground->SetColor(shown == State::ChallengeSent ? Color(0.53f, 0.67f, 0.94f, 1) : white); // quiet: he can only wait
    for (const Ref<NLabel>& label : {nameLabel, scoreLabel, descriptionLabel})
        label->Label()->SetColor(isOnLight ? darkBlue : white);
    playButton->SetVisibleAndEnabled(shown != State::ChallengeSent && shown != State::ChallengeWaitingToComplete);
    const bool hasDescription = shown != State::ChallengeNotSent;
    descriptionLabel->SetVisible(hasDescription);
    nameLabel->Parent()->LayoutSettings()->TopOffset.SetAbsolute(Dimension::ScaledPixelsToReal(hasDescription ? 14 : 30));
    // Beside a description the button stands at the edge.
    NLayoutSettings& place = *playButton->LayoutSettings();
    if (shown == State::ChallengeNotSent) {
        place.RightOffset.SetInactive();
        place.LeftOffset.SetAbsolute(Dimension::ScaledPixelsToReal(170));
    } else {
        place.LeftOffset.SetInactive();
        place.RightOffset.SetAbsolute(0);
    }
    FriendChallenges::ShowButton(buttonFace, buttonLabel, one.online, shown);
    switch (shown) {
        case State::ChallengeNotSent: return;
        case State::ChallengeSent: return ShowDescription(NLocalization::Get("friendRenderer_challenge_sent"), 0);
        case State::ChallengeReceived:
            return ShowDescription(NLocalization::Get("friendRenderer_challenge_received",
                                                      {std::to_string(one.asyncChallengesInfos.front().chalengerScore->score)}),
                                   205);
        case State::ChallengeCompleted: return ShowDescription(ResultOf(one.asyncChallengesInfos.front(), true), 205);
        case State::ChallengeWaitingToComplete: return ShowDescription(ResultOf(one.asyncChallengesInfos.front(), false), 0);
    }
}

void OnlineFriendRenderer::ShowDescription(const std::string& text, float rightOffset) {
    descriptionLabel->Label()->SetText(text);
    descriptionLabel->LayoutSettings()->RightOffset.SetAbsolute(Dimension::ScaledPixelsToReal(rightOffset));
}

void OnlineFriendRenderer::OnPlayButton() {
    TellButtonClick("playWithFriends", "challengeRequested");
    ChallengeInitiatedEventArgs args(this, *Item(), state);
    Dispatch(ChallengeInitiated, args);
}
