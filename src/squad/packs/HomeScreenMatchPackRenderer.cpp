#include "squad/packs/HomeScreenMatchPackRenderer.h"

#include "core/easing/EasingFunctions.h"
#include "engine/routines/AnimationRoutine.h"
#include "engine/timers/Ticker.h"
#include "online/feedback/ButtonClick.h"
#include "online/models/ResourcesModel.h"
#include "platform/math/Random.h"
#include "platform/math/Scalar.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/NLocalization.h"
#include "settings/localization/TimeUtilsZu.h"
#include "squad/packs/PackContentPopup.h"
#include "squad/packs/PackOpeningPopup.h"
#include "squad/packs/PackUtil.h"
#include "store/rewards/RewardsModel.h"
#include "store/shop/NotEnoughResourcesPopup.h"
#include "ui/controls/ButtonZu.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/popups/Toaster.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"

using Kavrin::Util::Easing::EasingFunctions;
using Kavrin::Util::EngineLib::Ticker;
using Kavrin::Util::Routines::AnimationRoutine;

DESCRIBE(HomeScreenMatchPackRenderer) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(HomeScreenMatchPackRenderer, backgroundSprite, packTypeLabel, emptySlotLabel, packTexture,
                       packShadow, packMetal, readyGlow, unlockPriceGroup, unlockAmountLabel, bottomLabel,
                       bottomBackground, timerGroup, timerLabel);
}

void HomeScreenMatchPackRenderer::OnStart() {
    NGroup::OnStart();
    SafeSubscribe(this, MouseEvents::OnClick, Bind<&HomeScreenMatchPackRenderer::OnRendererClick>(this));
    SafeSubscribe(&Ticker::Instance(), Ticker::TickEvent, Bind<&HomeScreenMatchPackRenderer::OnTick>(this));
}

void HomeScreenMatchPackRenderer::Initialize(const Ptr<MatchPackInfo>& pack) {
    packInfo = pack;
    UpdateView();
}

void HomeScreenMatchPackRenderer::OnTick() {
    if (packInfo && packInfo->unlockInProgress)
        UpdateView();
}

void HomeScreenMatchPackRenderer::SetAction(const char* face, const std::string& words, int fontSize) {
    bottomBackground->Background()->Sprite()->SetSpriteName(face);
    bottomLabel->SetText(words);
    bottomLabel->SetOriginalFontSize(fontSize);
    bottomLabel->SetStyle(ButtonZu::StyleOfWordsOn(face));
}

void HomeScreenMatchPackRenderer::UpdateView() {
    const bool isFilled = bool(packInfo);
    emptySlotLabel->SetVisibleAndEnabled(!isFilled);
    for (const Ref<NComponent>& part : {Ref<NComponent>(packTypeLabel), packTexture, packShadow, packMetal, Ref<NComponent>(bottomBackground)})
        part->SetVisible(isFilled);
    SetClickable(isFilled);
    const bool isReady = ReadyToClaim();
    readyGlow->SetVisible(isReady);
    timerGroup->SetVisible(isFilled && packInfo->unlockInProgress && !isReady);
    unlockPriceGroup->SetVisible(isFilled && !packInfo->unlockInProgress);
    if (!isFilled) {
        backgroundSprite->SetSpriteName("pack_slot_empty");
        return;
    }
    const PackType type = packInfo->packInfo.typeId;
    packTypeLabel->SetKeyTemplate(PackUtil::GetLocalizationInTowRowsKey(type));
    for (const Ref<NComponent>& picture : {packMetal, packTexture})
        picture->GetTexture()->SetMainTexture(VisualSettings::LoadBigPackTexture(int(type)));
    if (isReady) {
        backgroundSprite->SetSpriteName("pack_slot_ready");
        SetAction("yellow_button_small", NLocalization::Get("packs_match_claim"), 36);
    } else if (packInfo->unlockInProgress) {
        backgroundSprite->SetSpriteName("pack_sot_in_progress");
        SetAction("purple_button_small", "{speedup} " + std::to_string(packInfo->GemsRequiredForInstantUnlock()) + " {g}", 36);
        timerLabel->SetText("{tw} " + TimeUtilsZu::GetRemainingTimeWithSpaces(packInfo->TimeLeft()));
    } else {
        backgroundSprite->SetSpriteName("pack_slot_locked");
        SetAction("blue_button_small", NLocalization::Get("new_ui_home_screen_tap_to_open_caps"), 30);
        unlockAmountLabel->SetText(
            "{tw} " + TimeUtilsZu::GetRemainingTimeWithSpaces(TimeSpan::FromMilliseconds(double(packInfo->timeLeftForUnlock))));
    }
    const float alpha = packInfo->unlockInProgress ? 1 : 0.55f;
    packTexture->SetAlpha(alpha);
    packShadow->SetAlpha(alpha);
}

void HomeScreenMatchPackRenderer::OnRendererClick() {
    if (!packInfo)
        return Toaster::ToastLocalized("match_tip_31");
    PlayButtonClick();
    if (!ReadyToClaim())
        return ShowContent();
    NComponent::SetEnabled(false);
    RewardsModel::Instance().OpenMatchPackReward(
        packInfo->index, Bind(this, [this](PackType type, const std::optional<OpenedPack>& opened) {
            NComponent::SetEnabled(true);
            Opened(type, opened);
        }));
}

// A refused pack stays in its slot.
void HomeScreenMatchPackRenderer::Opened(PackType type, const std::optional<OpenedPack>& opened) {
    UpdateView();
    if (!opened)
        return Toaster::ToastLocalized("linking_error_server_error");
    Dispatch(StartPackOpening);
    PackOpeningPopup::Show(type, *opened, Bind(this, [this] { Dispatch(FinishedPackOpening); }));
}

void HomeScreenMatchPackRenderer::ShowContent() {
    const RewardsModel& rewards = RewardsModel::Instance();
    const int unlocking = rewards.CurrentlyUnlockingPackIndex();
    const PackContentPopup::Type form = unlocking < 0                   ? PackContentPopup::Type::Open
                                        : unlocking == packInfo->index ? PackContentPopup::Type::Opening
                                                                        : PackContentPopup::Type::OtherOpening;
    PackContentPopup::Show(form, packInfo, Bind<&HomeScreenMatchPackRenderer::StartUnlocking>(this),
                           Bind<&HomeScreenMatchPackRenderer::OpenNow>(this));
}

void HomeScreenMatchPackRenderer::StartUnlocking() {
    RewardsModel::Instance().StartMatchPackUnlock(packInfo->index, Bind(this, [this, pack = packInfo](bool isStarted) {
                                                      if (!isStarted) { // its window had turned it on already
                                                          pack->unlockInProgress = false;
                                                          Toaster::ToastLocalized("linking_error_server_error");
                                                      }
                                                      UpdateView();
                                                  }));
}

void HomeScreenMatchPackRenderer::OpenNow() {
    const int price = packInfo->GemsRequiredForInstantUnlock();
    if (!ResourcesModel::Instance().HasEnough(CurrencyType::Gems, price))
        return NotEnoughResourcesPopup::Show(CurrencyType::Gems);
    RewardsModel::Instance().InstantOpenMatchPack(
        packInfo->index, price, false,
        Bind(this, [this, type = packInfo->packInfo.typeId](const std::optional<OpenedPack>& opened) { Opened(type, opened); }));
}

Routine HomeScreenMatchPackRenderer::AnimatePulsing() {
    const auto place = [this](float height) {
        LayoutSettings()->BottomOffset.SetAbsoluteDimension(Dimension(height, 0));
        Parent()->ForceResize();
    };
    const auto rise = Bind(this, [=](float progress) { place(20 * progress); });
    const auto fall = Bind(this, [=](float progress) { place(20 - 20 * Clamp01(progress)); });
    co_yield WaitForSeconds(Random::Shared().Range(0.0f, 0.5f));
    while (true) {
        co_yield MakePtr<AnimationRoutine>(rise, EasingFunctions::EaseOutCubic, 0.5f);
        co_yield MakePtr<AnimationRoutine>(fall, EasingFunctions::BounceInFunction, 1.0f);
        co_yield WaitForSeconds(Random::Shared().Range(0.95f, 1.05f));
    }
}
