#include "squad/balls/BallsScreen.h"

#include "analytics/tracking/TXAnalytics.h"
#include "menu/ApplicationTX.h"
#include "menu/navigation/NotificationData.h"
#include "online/feedback/ButtonClick.h"
#include "squad/balls/BallInfoExtensions.h"
#include "squad/balls/BallInfoPopup.h"
#include "squad/balls/BallMeshComponent.h"
#include "squad/balls/BallsModel.h"
#include "store/shop/ShopModel.h"
#include "ui/input/MouseEvents.h"

DESCRIBE(BallsScreenUI) {
    type.Base<NGroup>() PRIVATE_FIELDS(BallsScreenUI, nameLabel, descriptionLabel, countLabel, countWords,
                                       countLabelContainer, buyMoreBtn, ballsList, ballContainer);
}
DESCRIBE(BallsScreen) { type.Base<BaseScreen>().PrivateField("BallsUI", &BallsScreen::BallsUI); }

void BallsScreenUI::OnStart() {
    NGroup::OnStart();
    SafeSubscribe(buyMoreBtn, MouseEvents::OnClick, Bind<&BallsScreenUI::OnBuyMoreClick>(this));
}

void BallsScreenUI::Initialize(const std::vector<Ptr<BallInfo>>& balls) {
    if (!ballComponent)
        ballComponent = BallMeshComponent::AddToGroup(ballContainer, false);
    UpdateView(BallRenderer::DataFor(balls));
}

void BallsScreenUI::UpdateView(const std::vector<Ptr<BallRendererData>>& items) {
    if (items.empty())
        return;
    // Without a selected one the default ball, which comes first.
    const auto selected = std::find_if(items.begin(), items.end(), [](const auto& item) { return item->Ball->selected; });
    selectedBall = (selected == items.end() ? items.front() : *selected)->Ball;
    nameLabel->SetLocalizationMethod([type = selectedBall->typeId] { return BallInfoExtensions::GetName(type); });
    countLabelContainer->SetVisible(!selectedBall->HasUnlimited());
    countLabel->SetText(BallInfoExtensions::GetAmountLabel(*selectedBall));
    countWords->SetKeyTemplate(BallInfoExtensions::GetAmountWordsKey(selectedBall->amount));
    countLabel->ProcessTextImmediately();
    countLabelContainer->ForceResize();
    ballComponent->SetBallType(selectedBall->typeId, true);
    descriptionLabel->SetLocalizationMethod([ball = selectedBall] { return BallInfoExtensions::GetDescription(*ball); });
    buyMoreBtn->SetVisibleAndEnabled(!selectedBall->HasUnlimited());
    ballsList->SetDataProvider(items);
    ballsList->ForceResize();
}

void BallsScreenUI::OnBuyMoreClick() {
    PlayButtonClick();
    BallInfoPopup::Show(selectedBall, BallInfoPopup::Type::General);
}

Ptr<NotificationData> BallsScreen::NotificationData() const {
    const Ptr<::NotificationData>& news = BallsModel::Instance().GetNotificationData();
    return news ? news : ::NotificationData::Empty();
}

void BallsScreen::Initialize(const NavigationInstructions&) {
    BallsUI->Initialize(BallsModel::Instance().AllBalls());
    SafeSubscribe(this, BallRenderer::OpenBallPopup, Bind<&BallsScreen::OnBallTapped>(this));
    SafeSubscribe(&ShopModel::Instance(), ShopModel::BallBought, Bind<&BallsScreen::ShowBalls>(this));
    SafeSubscribe(&BallsModel::Instance(), BallsModel::BallsUpdated, Bind<&BallsScreen::ShowBalls>(this));
}

void BallsScreen::OnBallTapped(EventArgs& args) {
    const auto renderer = args.OriginalTarget().As<BallRenderer>();
    if (!renderer || !renderer->Ball())
        return;
    TXAnalytics::TrackButtonClick("squad", "ball_" + Value::Of(renderer->Ball()->typeId).ToString());
    BallInfoPopup::Show(renderer->Ball(), BallInfoPopup::Type::General);
}

void BallsScreen::ShowBalls() {
    const auto navigation = ApplicationTX::Navigation();
    if (navigation && navigation->SelectedScreen().Get() == this && BallsModel::Instance().GetNotificationData())
        BallsModel::Instance().GetNotificationData()->MarkNotificationsAsSeen();
    BallsUI->Initialize(BallsModel::Instance().AllBalls());
}
