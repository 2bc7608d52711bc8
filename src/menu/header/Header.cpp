#include "menu/header/Header.h"

#include "core/text/NumbersUtil.h"
#include "menu/ApplicationTX.h"
#include "menu/header/FlyingCurrencyTargets.h"
#include "online/feedback/ButtonClick.h"
#include "online/models/ResourcesModel.h"
#include "platform/base/Format.h"
#include "platform/base/Log.h"
#include "platform/scene/Scene.h"
#include "settings/application/AppSettings.h"
#include "settings/social/CrossPromotionSettings.h"
#include "ui/addons/PanelAddon.h"
#include "ui/controls/NExternalImage.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/popups/Screenshot.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Torvane::Navigation;
using Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators;

DESCRIBE(Header) {
    type.Base<NRoot>()
        FIELDS(Header, FlyingCoinsTarget, FlyingGemsTarget)
        PRIVATE_FIELDS(Header, coinsAmount, gemsAmount, gems, gemsButton, coins, coinsButton, btnSettings,
                       btnCrossPromo, crossPromoIcon, crossPromoBadge, backgroundSprite, backgroundStripe,
                       initialState);
}

Header::Hooks& Header::GetHooks() {
    static Hooks& hooks = *new Hooks;
    return hooks;
}

std::string Header::HeaderState::ToString() const {
    return FormatInvariant("currenciesVisible: {0}\nPopScreenshot: {1}\nBackgroundVisible: {2}\nRightPartVisible: {3}\n"
                           "Depth: {4}\nCanOpenShop: {5}\n",
                           CurrenciesVisible, PopScreenshot, BackgroundVisible, RightPartVisible, Depth, CanOpenShop);
}

Ref<Header>& Header::Live() {
    static auto& live = *new Ref<Header>;
    return live;
}

std::string Header::SceneName() const { return GetSceneObject().GetScene()->Name(); }

void Header::OnAwake() {
    NRoot::OnAwake();
    Live() = this;
    Initialize();
}

void Header::Initialize() {
    visibleStack = {{.state = initialState}};
    UpdateCurrencies();
    RestoreState();
    EngineLog::Warning(FormatInvariant("### Initialize STATE {0}: {1}", SceneName(), initialState.ToString()));
}

void Header::OnStart() {
    NRoot::OnStart();
    EngineLog::Warning(FormatInvariant("### ON START: {0}", SceneName()));
    SafeSubscribe(gems, MouseEvents::OnClick, Bind<&Header::OnGemsClicked>(this));
    SafeSubscribe(coins, MouseEvents::OnClick, Bind<&Header::OnCoinsClicked>(this));
    SafeSubscribe(btnSettings, MouseEvents::OnClick, Bind<&Header::OnMouseClickBtnSettings>(this));
    SafeSubscribe(btnCrossPromo, MouseEvents::OnClick, Bind<&Header::OnCrossPromotionBtnClicked>(this));
    SafeSubscribe(&ResourcesModel::Instance(), ResourcesModel::ResourcesChanged,
                  Bind<&Header::UpdateCurrencies>(this));
    for (const Ref<FlyingCurrencyTargetDummy>& target : {FlyingCoinsTarget, FlyingGemsTarget})
        SafeSubscribe(target->IncomingAmountChanged, Bind<&Header::UpdateCurrencies>(this));
    UpdateCurrencies(); // a popup may hold coins back already
}

void Header::HandleDestroy() {
    NRoot::HandleDestroy();
    if (Live().Get() == this)
        Live() = nullptr;
}

Header::HeaderState Header::CurrentState(bool popScreenshot) const {
    return {.CurrenciesVisible = gems->Visible(),
            .PopScreenshot = popScreenshot,
            .BackgroundVisible = backgroundSprite->Visible(),
            .RightPartVisible = btnSettings->Visible(), // the whole header may be switched off for a while
            .Depth = GetPanelAddon()->Depth(),
            .CanOpenShop = coins->Enabled() && gems->Enabled()};
}

void Header::SetState(bool useScreenShot, bool hideBackground, bool hideRightPart, bool hideCurrencies, int depth,
                      bool canOpenShop) {
    const HeaderState before = CurrentState(useScreenShot);
    EngineLog::Warning(FormatInvariant("### SET STATE CURRENT STATE {0}: {1}", SceneName(), before.ToString()));
    visibleStack.push_back({++changes, before, useScreenShot ? Screenshot::Push(Ref<NComponent>(this)) : nullptr});
    EngineLog::Warning(FormatInvariant("### SET STATE NEW STATE  {0}: useScreenShot {1} hideBackground {2} hideRightPart {3} "
                                       "hideCurrencies {4} depth {5} canOpenShop {6}",
                                       SceneName(), useScreenShot, hideBackground, hideRightPart, hideCurrencies, depth,
                                       canOpenShop));
    for (const Ref<NGroup>& money : {gems, coins}) {
        money->SetVisible(!hideCurrencies);
        money->SetEnabled(canOpenShop && !hideCurrencies);
    }
    ShowKeys(canOpenShop);
    backgroundSprite->SetVisibleAndEnabled(!hideBackground);
    backgroundStripe->SetVisibleAndEnabled(!hideRightPart);
    btnSettings->SetVisibleAndEnabled(!hideRightPart);
    GetPanelAddon()->SetDepth(depth);
    UpdateCrossPromoVisibility(!hideRightPart);
}

// To the shop. Without them the amounts stand at the end of their pills.
void Header::ShowKeys(bool areShown) {
    for (const auto& [key, amount] : {std::pair(coinsButton, coinsAmount), std::pair(gemsButton, gemsAmount)}) {
        key->SetVisible(areShown);
        const Ref<NComponent> words = amount->MyComponent();
        words->LayoutSettings()->RightOffset.SetAbsolute(Dimension::ScaledPixelsToReal(areShown ? 60 : 22));
        words->Parent()->ForceResize();
    }
}

void Header::RestoreState() {
    if (visibleStack.empty())
        throw InvalidOperationException("Stack empty.");
    const auto [change, state, picture] = visibleStack.back();
    visibleStack.pop_back();
    EngineLog::Warning(FormatInvariant("### RESTORE STATE CURRENT STATE {0}: {1}", SceneName(), state.ToString()));
    for (const Ref<NGroup>& money : {coins, gems}) {
        money->SetVisible(state.CurrenciesVisible);
        money->SetEnabled(state.CanOpenShop);
    }
    backgroundSprite->SetVisibleAndEnabled(state.BackgroundVisible);
    backgroundStripe->SetVisibleAndEnabled(state.RightPartVisible);
    btnSettings->SetVisibleAndEnabled(state.RightPartVisible);
    GetPanelAddon()->SetDepth(state.Depth);
    ShowKeys(state.CanOpenShop);
    UpdateCrossPromoVisibility(state.RightPartVisible);
    Screenshot::Remove(picture, true);
}

// One below the last shows nothing of it: the one above it saved what it had made, and now saves what was before.
void Header::TakeBack(int change) {
    const auto own = std::find_if(visibleStack.begin(), visibleStack.end(),
                                  [&](const SavedState& saved) { return saved.change == change; });
    if (own == visibleStack.end())
        return;
    if (own + 1 == visibleStack.end())
        return RestoreState();
    const Ref<Screenshot> picture = own->picture;
    HeaderState& above = own[1].state;
    above = own->state;
    above.PopScreenshot = bool(own[1].picture);
    visibleStack.erase(own);
    Screenshot::Remove(picture);
}

PopupBackdrop Header::Change(const std::function<void(Header&)>& change) {
    const Ref<Header> header = Instance();
    if (!header)
        return {};
    change(*header);
    return PopupBackdrop([header, number = header->changes] {
        if (header)
            header->TakeBack(number);
    });
}

// What still flies here isn't counted yet.
static std::string Arrived(std::int64_t amount, const Ref<FlyingCurrencyTargetDummy>& target) {
    return NumberToStringWithSeparators(std::max<std::int64_t>(amount - target->IncomingAmount(), 0), ',');
}

void Header::UpdateCurrencies() {
    coinsAmount->SetText(Arrived(ResourcesModel::Instance().CoinsAmount(), FlyingCoinsTarget));
    gemsAmount->SetText(Arrived(ResourcesModel::Instance().GemsAmount(), FlyingGemsTarget));
}

static Ptr<CrossPromotion> PromotionHere() {
    return CrossPromotionSettings::Instance().GetCrossPromotionForLocation(AppSettings::Instance().LocationCode());
}

void Header::UpdateCrossPromoVisibility(bool shouldBeVisible) {
    const Ptr<CrossPromotion> promotion = PromotionHere();
    btnCrossPromo->SetVisibleEnabledAndIncludeInLayout(promotion && shouldBeVisible);
    crossPromoBadge->SetVisibleAndEnabled(promotion && !promotion->IsSeen());
    crossPromoIcon->SetImageUrl(promotion ? promotion->IconUrl : "");
    btnCrossPromo->Parent()->ForceResize();
}

void Header::OpenShop(const std::string& list, const std::string& button) {
    Navigation& navigation = *ApplicationTX::Navigation();
    navigation.AddBreadcrumb(Navigation::ShopLink);
    navigation.Open(BaseScreen::Type::Shop, {{"FocusOnList", Value::Of(list)}});
    TellButtonClick("mainMenu", button);
}

void Header::OnMouseClickBtnSettings() {
    GetHooks().showSettings();
    TellButtonClick("mainMenu", "settings");
}

void Header::OnCrossPromotionBtnClicked() {
    TellButtonClick("mainMenu", "crossPromo");
    if (const Ptr<CrossPromotion> promotion = PromotionHere())
        GetHooks().showCrossPromotion(promotion);
}
