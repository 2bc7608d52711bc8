#include "squad/balls/BallInfoPopup.h"

#include "analytics/tracking/TXAnalytics.h"
#include "core/easing/EasingFunctions.h"
#include "engine/routines/AnimationRoutine.h"
#include "online/feedback/ButtonClick.h"
#include "online/models/ResourcesModel.h"
#include "platform/math/Scalar.h"
#include "settings/game/VisualSettings.h"
#include "squad/balls/BallInfoExtensions.h"
#include "squad/balls/BallMeshComponent.h"
#include "squad/balls/BallRenderer.h"
#include "squad/balls/BallsModel.h"
#include "store/shop/NotEnoughResourcesPopup.h"
#include "store/shop/ShopModel.h"
#include "store/videos/VideoAdsService.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/popups/Toaster.h"
#include "ui/render/images/UITexture.h"

using Kavrin::Util::Easing::EasingFunctions;
using Kavrin::Util::Routines::AnimationRoutine;

DESCRIBE(BallInfoPopup) {
    type.Base<MoneyPopup>()
        PRIVATE_FIELDS(BallInfoPopup, ballName, ballDescription, ballAmount, ballAmountLabel, amountGroup, salesList,
                       salesListContainer, selectedGroup, selectButton, descriptionGroup, ballContainer, ballGround);
}
DESCRIBE(ZerkosBallInfoPopup) {
    type.Base<MoneyPopup>()
        PRIVATE_FIELDS(ZerkosBallInfoPopup, ballName, ballDescription, ballPicture, salesList, salesListContainer,
                       descriptionGroup);
}
DESCRIBE(ChangeBallPopup) { type.Base<MoneyPopup>().PrivateField("lstBalls", &ChangeBallPopup::lstBalls); }

// --- A ball of the player ---

void BallInfoPopup::Show(const Ptr<BallInfo>& ball, Type type, Action onGoToShop) {
    Open<BallInfoPopup>("UITemplates/Torvane/Popups/BallInfoPopup/BallInfoPopup", [&](BallInfoPopup& popup) {
        popup.onGoToShopCallback = std::move(onGoToShop);
        popup.Initialize(ball, type);
    });
}

void BallInfoPopup::OnStart() {
    MoneyPopup::OnStart();
    SafeSubscribe(salesList, NBaseList::ItemRendererClicked, Bind<&BallInfoPopup::OnItemClicked>(this));
    SafeSubscribe(selectButton, MouseEvents::OnClick, Bind<&BallInfoPopup::OnSelect>(this));
}

void BallInfoPopup::Initialize(const Ptr<BallInfo>& ball, Type type) {
    if (!ballComponent)
        ballComponent = BallMeshComponent::AddToGroup(ballContainer, false);
    ballInfo = ball;
    popupType = type;
    ballName->SetLocalizationMethod([ball] { return BallInfoExtensions::GetName(*ball); });
    ballDescription->SetLocalizationMethod([ball] { return BallInfoExtensions::GetDescription(*ball); });
    ballComponent->SetBallType(ball->typeId, true);
    ballGround->GetTexture()->SetMainTexture(VisualSettings::GetBallBackgroundTexture(ball->typeId));
    amountGroup->SetVisibleAndIncludeInLayout(!ball->HasUnlimited());
    ShowAmount(ball->amount, ball->amount);
    descriptionGroup->ForceResize();
    FillSales();
    const bool isGeneral = type == Type::General;
    selectedGroup->SetVisibleAndEnabled(isGeneral && ball->selected);
    BallInfoExtensions::FillUseTag(*selectedGroup, *ball);
    selectButton->SetVisible(isGeneral && !ball->selected);
    selectButton->SetEnabled(isGeneral && !ball->selected && ball->amount >= 1);
    // In the shop nothing stands below the offers.
    selectButton->Parent()->SetIncludeInLayout(isGeneral);
    AutofitUtil::FitWindowToList(descriptionGroup->Parent(), descriptionGroup);
}

void BallInfoPopup::ShowAmount(int amount, int amountForWords) {
    ballAmount->SetText(BallInfoExtensions::GetAmountLabel(false, amount));
    ballAmountLabel->SetKeyTemplate(BallInfoExtensions::GetAmountWordsKey(amountForWords));
    ballAmount->ProcessTextImmediately();
    ballAmountLabel->Label()->ProcessTextImmediately();
    amountGroup->ForceResize();
}

void BallInfoPopup::FillSales() {
    const std::vector<BallShopItem>& offers = ballInfo->shopInfo.ballShopItems;
    salesListContainer->SetVisibleEnabledAndIncludeInLayout(!offers.empty());
    std::vector<Ptr<BallItemRenderer::RendererData>> items;
    for (const BallShopItem& offer : offers)
        items.push_back(BallItemRenderer::RendererData::CreateBallInfoPopupRendererData(ballInfo->typeId, offer));
    // The free one takes the place of the first offer.
    if (const auto free = BallRenderer::FreeBall(); free && free->TypeId() == ballInfo->typeId && !items.empty())
        items.front() = BallItemRenderer::RendererData::CreateBallVideoItemRendererData(*free);
    salesList->SetDataProvider(items);
    salesList->ForceResize();
}

static Ref<BallItemRenderer> ClickedItem(const Ref<NList>& list, const NComponent::EventArgs& args) {
    const auto* const click = dynamic_cast<const NBaseList::ItemRendererEventArgs*>(&args);
    return click ? list->GetRenderer<BallItemRenderer>(click->Index) : nullptr;
}

void BallInfoPopup::OnItemClicked(EventManager::EventArgs& args) {
    const Ref<BallItemRenderer> item = ClickedItem(salesList, args);
    if (!item || !item->Enabled() || !item->Offer())
        return;
    item->NComponent::SetEnabled(false);
    if (item->Offer()->Type == BallItemRenderer::Type::VideoItem)
        WatchVideo(item, item->Offer()->VideoItem);
    else
        Buy(item, item->Offer()->ShopItem);
}

void BallInfoPopup::WatchVideo(const Ref<BallItemRenderer>& item, const BallRewardItem& reward) {
    TXAnalytics::TrackButtonClick("ballInfoPopup", "watch_ball_video_" + std::to_string(reward.typeId));
    const int before = ballInfo->amount;
    VideoAdsService::Instance().PlayVideoForFreeBall(
        Bind(this, [this, item, before](const std::optional<StateBeforePayment>&, const std::optional<StateAfterPayment>& after) {
            if (!after) {
                Toaster::ToastLocalized("helpshift_toast_actionFailed");
                return Close(true);
            }
            if (const Ptr<BallInfo> ball = BallsModel::Instance().GetBallByType(ballInfo->typeId)) {
                StartRoutine(CountUp(item, ball, before));
                StartRoutine(Spin());
            }
        }));
}

void BallInfoPopup::Buy(const Ref<BallItemRenderer>& item, const BallShopItem& offer) {
    if (!ResourcesModel::Instance().HasEnough(offer.PriceCurrency(), offer.PriceAmount())) {
        TXAnalytics::TrackButtonClick("ballInfoPopup", "balls_not_enough_resources_" + offer.productId);
        NotEnoughResourcesPopup::Show(offer.PriceCurrency(), Bind(this, [this] {
                                          const Action goToShop = onGoToShopCallback;
                                          Close(true);
                                          if (goToShop)
                                              goToShop();
                                      }),
                                      Bind(item.Get(), [item] { item->NComponent::SetEnabled(true); }));
        return;
    }
    TXAnalytics::TrackButtonClick("ballInfoPopup", "balls_" + offer.productId);
    ShopModel::Instance().PurchaseBall(
        ballInfo->typeId, offer, Bind(this, [this, item, before = ballInfo->amount](bool isBought, const Ptr<BallInfo>& ball) {
            if (!isBought || !ball) {
                item->NComponent::SetEnabled(true);
                return Toaster::ToastLocalized("validation_failed");
            }
            StartRoutine(CountUp(item, ball, before));
            StartRoutine(Spin());
        }));
}

void BallInfoPopup::OnSelect() {
    PlayButtonClick();
    BallsModel::Instance().SelectBall(ballInfo->typeId, Bind(this, [this](bool isSelected) {
                                          if (isSelected)
                                              Close(true);
                                          else
                                              Toaster::ToastLocalized("linking_error_server_error");
                                      }));
}

Routine BallInfoPopup::CountUp(Ref<BallItemRenderer> item, Ptr<BallInfo> ball, int before) {
    const Ref<NComponent> number = ballAmount->MyComponent();
    const auto grow = [number](float from, float to) {
        return Bind(&*number, [=](float progress) { number->ScaleFromCenter(Lerp(from, to, progress)); });
    };
    const auto count = Bind(this, [=, this](float progress) {
        number->ScaleFromCenter(1);
        ShowAmount(int(Lerp(float(before), float(ball->amount), progress)), before);
        number->ScaleFromCenter(2);
    });
    co_yield MakePtr<AnimationRoutine>(grow(1, 2), EasingFunctions::EaseOutQuartic, 0.2f);
    co_yield WaitForSeconds(0.1f);
    co_yield MakePtr<AnimationRoutine>(count, EasingFunctions::EaseInQuartic, 0.4f);
    co_yield WaitForSeconds(0.1f);
    co_yield MakePtr<AnimationRoutine>(grow(2, 1), EasingFunctions::EaseInQuartic, 0.2f);
    if (item)
        item->NComponent::SetEnabled(true);
    Initialize(ball, popupType);
}

Routine BallInfoPopup::Spin() {
    constexpr float Slow = -30;
    constexpr float Fast = -300;
    const auto turn = [this](float from, float to) {
        return Bind(this, [=, this](float progress) { ballComponent->SetRotationSpeed(Lerp(from, to, progress)); });
    };
    co_yield MakePtr<AnimationRoutine>(turn(Slow, Fast), EasingFunctions::EaseInQuartic, 0.5f);
    co_yield WaitForSeconds(0.5f);
    co_yield MakePtr<AnimationRoutine>(turn(Fast, Slow), EasingFunctions::EaseOutQuartic, 0.5f);
}

void BallInfoPopup::OnCloseClicked() {
    TXAnalytics::TrackButtonClick("ballInfoPopup", "close");
    MoneyPopup::OnCloseClicked();
}

// --- The ball of a match ---

void ZerkosBallInfoPopup::Show(const std::string& matchId, const Ptr<BallInfo>& ball) {
    Open<ZerkosBallInfoPopup>("UITemplates/Torvane/Popups/ZerkosBallInfoPopup/ZerkosBallInfoPopup",
                              [&](ZerkosBallInfoPopup& popup) { popup.Initialize(matchId, ball); });
}

void ZerkosBallInfoPopup::OnStart() {
    MoneyPopup::OnStart();
    SafeSubscribe(salesList, NBaseList::ItemRendererClicked,
                  Bind<&ZerkosBallInfoPopup::OnItemClicked>(this));
}

void ZerkosBallInfoPopup::Initialize(const std::string& match, const Ptr<BallInfo>& ball) {
    matchId = match;
    ballInfo = ball;
    ballName->SetLocalizationMethod([ball] { return BallInfoExtensions::GetName(*ball); });
    ballDescription->SetLocalizationMethod([ball] { return BallInfoExtensions::GetDescription(*ball); });
    ballPicture->GetTexture()->SetMainTexture(VisualSettings::GetBallTexture(ball->typeId));
    const std::vector<BallShopItem>& offers = ball->shopInfo.ballShopItems;
    salesListContainer->SetVisibleEnabledAndIncludeInLayout(!offers.empty());
    std::vector<Ptr<BallItemRenderer::RendererData>> items;
    for (const BallShopItem& offer : offers)
        items.push_back(BallItemRenderer::RendererData::CreateMatchBallRendererData(ball->typeId, offer));
    salesList->SetDataProvider(items);
    salesList->ForceResize();
}

void ZerkosBallInfoPopup::OnItemClicked(EventManager::EventArgs& args) {
    const Ref<BallItemRenderer> item = ClickedItem(salesList, args);
    if (!item || !item->Enabled() || !item->Offer())
        return;
    item->NComponent::SetEnabled(false);
    const BallShopItem offer = item->Offer()->ShopItem;
    TXAnalytics::TrackButtonClick("zerkosBallInfoPopup", "balls_" + offer.productId);
    ShopModel::Instance().PurchaseMatchBall(matchId, ballInfo->typeId, offer,
                                            Bind(this, [this, item](bool isBought, const Ptr<BallInfo>&) {
                                                if (isBought)
                                                    return Close(true);
                                                item->NComponent::SetEnabled(true);
                                                Toaster::ToastLocalized("validation_failed");
                                            }));
}

void ZerkosBallInfoPopup::OnCloseClicked() {
    TXAnalytics::TrackButtonClick("zerkosBallInfoPopup", "close");
    MoneyPopup::OnCloseClicked();
}

// --- The choice ---

void ChangeBallPopup::Show(const std::vector<Ptr<BallInfo>>& balls) {
    if (!instance)
        Open<ChangeBallPopup>("UITemplates/Torvane/Popups/ChangeBallPopup/ChangeBallPopup",
                              [](ChangeBallPopup& popup) { instance = &popup; });
    UpdateView(balls);
}

void ChangeBallPopup::UpdateView(const std::vector<Ptr<BallInfo>>& balls) {
    if (!instance)
        return;
    instance->lstBalls->SetDataProvider(BallRenderer::DataFor(balls));
    instance->lstBalls->ForceResize();
}

void ChangeBallPopup::OnStart() {
    MoneyPopup::OnStart();
    SafeSubscribe(lstBalls, BallRenderer::OpenBallPopup, Bind<&ChangeBallPopup::OnBallTapped>(this));
    SafeSubscribe(&BallsModel::Instance(), BallsModel::BallsUpdated, Bind<&ChangeBallPopup::Refill>(this));
}

void ChangeBallPopup::Refill() { UpdateView(BallsModel::Instance().AllBalls()); }

void ChangeBallPopup::OnBallTapped(EventManager::EventArgs& args) {
    const auto renderer = args.OriginalTarget().As<BallRenderer>();
    if (!renderer || !renderer->Ball())
        return;
    TXAnalytics::TrackButtonClick("change_ball_popup", "ball_" + Value::Of(renderer->Ball()->typeId).ToString());
    BallInfoPopup::Show(renderer->Ball(), BallInfoPopup::Type::General, Bind(this, [this] { Close(true); }));
}

void ChangeBallPopup::OnCloseClicked() {
    TXAnalytics::TrackButtonClick("changeBallPopup", "close");
    MoneyPopup::OnCloseClicked();
}
