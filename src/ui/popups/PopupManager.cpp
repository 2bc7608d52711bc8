#include "ui/popups/PopupManager.h"

#include "engine/frame/MainThreadInvoker.h"
#include "engine/scenes/Navigation.h"
#include "platform/scene/Time.h"
#include "settings/gui/GuiSettings.h"
#include "settings/gui/PopupSettings.h"
#include "settings/gui/SkinSettings.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/GuiUtil.h"
#include "ui/input/PopupEvents.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/layout/UIScalerV2.h"
#include "ui/navigation/BackButtonNavigation.h"
#include "ui/popups/BackgroundDisabler.h"
#include "ui/popups/Popup.h"
#include "ui/popups/PopupGroup.h"
#include "ui/popups/SpinnerPopup.h"
#include "ui/screen/PanelDepths.h"

using Kavrin::Events::PopupEventArgs;
using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::EngineLib::Navigation;

PopupManager::PopupManager() {
    MainThreadInvoker::Invoke([this] {
        Navigation::Instance().Subscribe(Navigation::SceneLoaded, Bind<&PopupManager::OnSceneLoaded>(this));
    });
}

// The popups went with their scene. Those that the new one has opened as it woke stay.
void PopupManager::OnSceneLoaded() {
    if (popupHolder)
        UpdateHolder();
    else
        Clear();
}

void PopupManager::Clear() {
    panelOriginalData.clear();
    firstFreePanelDepth = 0;
    if (popupHolder)
        ::Destroy(&popupHolder->GetSceneObject());
    popupHolder = nullptr;
    popupList.clear();
}

std::optional<std::size_t> PopupManager::IndexOf(const Ref<NComponent>& popup) const {
    const auto found = popup ? std::find(popupList.begin(), popupList.end(), popup) : popupList.end();
    return found == popupList.end() ? std::nullopt : std::optional(std::size_t(found - popupList.begin()));
}

const Ref<NRoot>& PopupManager::PopupHolder() {
    EnsureHolder();
    return popupHolder;
}

void PopupManager::EnsureHolder() {
    if (!popupHolder) {
        CreateHolder();
    } else if (!popupHolder->VisibleAndEnabled()) {
        popupHolder->SetVisibleAndEnabled(true);
        throw InvalidOperationException("Popup holder visible and enabled properties are false.");
    }
}

void PopupManager::CreateHolder() {
    const int popupMinimum = PanelDepths::Instance().PopupMinimum;
    popupHolder = NRootCreator::CreateNRoot(GuiSettings::Instance().GuiLayer, PopupHolderName);
    popupHolder->SetLayout<NAbsoluteLayout>();
    popupHolder->SetContentPaddingLeft(0);
    popupHolder->SetContentPaddingRight(0);
    popupHolder->SetContentPaddingTop(0);
    popupHolder->SetContentPaddingBottom(0);
    popupHolder->SetZ(PopupSettings::Instance().PopupHolderZPosition);
    popupHolder->SetHasPanelAddon(true);
    popupHolder->GetPanelAddon()->SetDepth(popupMinimum);
    AddBackground();
    firstFreePanelDepth = popupMinimum;
    popupHolder->UpdateLocalScale();
    // Smaller on narrow screens; on wide ones they would no longer fit in height.
    const auto scaler = popupHolder->GetSceneObject().AddComponent<UIScalerV2>();
    scaler->ScaleOverOne = false;
    scaler->RecalculateScale();
    popupHolder->ForceScreenChange();
}

void PopupManager::AddBackground() {
    const std::string& path = SkinSettings::Instance().BackgroundDisablerPath;
    Ref<NComponent> background = path.empty() ? nullptr : GuiUtil::InstantiateNComponent(popupHolder, path);
    if (!background) {
        background = GuiUtil::InstantiateNComponent<NComponent>(popupHolder, "Background");
        background->GetSceneObject().AddComponent<BackgroundDisabler>();
    }
    popupHolder->SetBackground(background);
    background->SetAsLastSibling();
    background->SetVisibleAndEnabled(PopupsAreActive());
}

void PopupManager::OpenPopup(const Ref<NComponent>& newPopup) {
    if (!newPopup)
        throw ArgumentException("Open popup failed because popup is null.");
    EnsureHolder();
    BackButtonNavigation::Instance().Register(
        newPopup, Bind(this, [this](const Ref<NComponent>& popup) { ClosePopupAndAllAbove(popup); }));
    newPopup->Subscribe(PopupEvents::Close, Bind<&PopupManager::OnPopupClosed>(this));
    newPopup->SetParent(popupHolder);
    popupList.push_back(newPopup);
    AssignDepths(newPopup, popupList.size());
    UpdateHolder();
    newPopup->SetAsFirstSibling();
    popupHolder->Resize();
}

// Its panels follow one another as in its template, right above the ground.
void PopupManager::AssignDepths(const Ref<NComponent>& popup, std::size_t position) {
    std::vector<Ref<PanelAddon>> panels = popup->GetSceneObject().GetComponentsInChildren<PanelAddon>();
    std::stable_sort(panels.begin(), panels.end(), [this](const Ref<PanelAddon>& left, const Ref<PanelAddon>& right) {
        return GetOriginalDepth(*left) < GetOriginalDepth(*right);
    });
    popupHolder->GetPanelAddon()->SetDepth(firstFreePanelDepth++);
    for (const Ref<PanelAddon>& panel : panels)
        panel->SetDepth(firstFreePanelDepth++);
    popup->SetZ(PopupSettings::Instance().PopupZStep * float(position));
}

int PopupManager::GetOriginalDepth(const UIPanel& panel) {
    return panelOriginalData.try_emplace(panel.InstanceId(), panel.Depth()).first->second;
}

static bool IsNotice(const Ref<NComponent>& popup) {
    const Ref<PopupGroup> group = popup.As<PopupGroup>();
    return group && group->IsNotice();
}

static bool IsNoticeOrSpinner(const Ref<NComponent>& popup) { return IsNotice(popup) || popup->GetComponent<SpinnerPopup>(); }

Ref<NComponent> PopupManager::TopBut(bool (*isPassedOver)(const Ref<NComponent>&)) const {
    const auto top = std::find_if(popupList.rbegin(), popupList.rend(),
                                  [=](const Ref<NComponent>& popup) { return popup && !isPassedOver(popup); });
    return top == popupList.rend() ? nullptr : *top;
}

Ref<NComponent> PopupManager::PopupInUse() const { return TopBut(&IsNotice); }

void PopupManager::UpdateHolder() {
    firstFreePanelDepth = PanelDepths::Instance().PopupMinimum;
    std::erase_if(popupList, [](const Ref<NComponent>& popup) { return !popup; });
    const Ref<NComponent> inUse = PopupInUse();
    const Ref<NComponent> inView = TopBut(&IsNoticeOrSpinner); // the ground lies beneath it; spinners bring their own dark
    for (const Ref<NComponent>& popup : std::vector(popupList)) {
        if (popup == inView) {
            EnsureHolder();
            popupHolder->GetPanelAddon()->SetDepth(firstFreePanelDepth);
        }
        popup->SetEnabled(popup == inUse || IsNotice(popup));
        firstFreePanelDepth = std::max(firstFreePanelDepth, GuiUtil::FindMaxPanelDepth(*popup) + 1);
    }
    EnsureHolder();
    ShowGround(bool(inView));
}

// Where one popup takes another's place it stays as dark as it is.
void PopupManager::ShowGround(bool isShown) {
    const Ref<NComponent> ground = popupHolder->Background();
    const bool wasShown = ground->Visible();
    ground->SetVisibleAndEnabled(isShown);
    if (wasShown && !isShown)
        groundHidden = Time::FrameCount();
    else if (const auto disabler = ground->GetComponent<BackgroundDisabler>();
             disabler && isShown && !wasShown && Time::FrameCount() > groundHidden + 1)
        disabler->FadeIn();
}

void PopupManager::SignalThatPanelIsAddedToPopup(const Ref<NComponent>& popup) {
    const std::optional<std::size_t> index = IndexOf(popup);
    if (!index)
        return;
    firstFreePanelDepth = *index == 0 ? PanelDepths::Instance().PopupMinimum
                                      : GuiUtil::FindMaxPanelDepth(*popupList[*index - 1]) + 1;
    for (std::size_t i = *index; i < popupList.size(); ++i)
        AssignDepths(popupList[i], i + 1);
}

void PopupManager::CloseTopPopup() {
    const Ref<NComponent> top = TopPopup();
    if (!top) {
        UpdateHolder();
    } else if (const Ref<Popup> addon = TopPopupAddon()) {
        addon->PerformDefaultAction();
    } else {
        CleanUp(top);
        ::Destroy(&top->GetSceneObject());
    }
}

bool PopupManager::ClosePopupAndAllAbove(const Ref<NComponent>& popup) {
    const std::optional<std::size_t> index = IndexOf(popup);
    if (!index)
        return false;
    for (std::size_t count = popupList.size() - *index; count > 0; --count)
        CloseTopPopup();
    return true;
}

void PopupManager::OnPopupClosed(Kavrin::Util::EventManagement::EventManager::EventArgs& args) {
    CleanUp(dynamic_cast<PopupEventArgs&>(args).Popup->MyComponent());
}

void PopupManager::CleanUp(const Ref<NComponent>& popup) {
    BackButtonNavigation::Instance().Unregister(popup);
    popup->Unsubscribe(PopupEvents::Close, Bind<&PopupManager::OnPopupClosed>(this));
    std::erase(popupList, popup);
    UpdateHolder();
}

bool PopupManager::IsAnyPopupOpened() const {
    return std::any_of(popupList.begin(), popupList.end(), [](const Ref<NComponent>& popup) { return bool(popup); });
}

Ref<Popup> PopupManager::TopPopupAddon() const {
    const Ref<NComponent> top = TopPopup();
    return top ? top->GetComponent<Popup>() : nullptr;
}

int PopupManager::MaxPanelDepth() const {
    const Ref<NComponent> top = TopPopup();
    return top ? GuiUtil::FindMaxPanelDepth(*top) : 0;
}

Ref<NComponent> PopupManager::NextPopup(const Ref<NComponent>& popup) const {
    const std::optional<std::size_t> index = IndexOf(popup);
    return index && *index + 1 < popupList.size() ? popupList[*index + 1] : nullptr;
}

Ref<NComponent> PopupManager::BehindPopup(const Ref<NComponent>& popup) const {
    const std::optional<std::size_t> index = IndexOf(popup);
    return index && *index > 0 ? popupList[*index - 1] : nullptr;
}

Ref<NComponent> PopupManager::FindParentPopup(const UIPanel& panel) const {
    for (const Ref<NComponent>& popup : popupList)
        if (popup && panel.GetTransform().IsChildOf(popup->GetTransform()))
            return popup;
    return nullptr;
}

Routine PopupManager::WaitForNoPopups(float recheckIntervalSeconds) {
    do {
        if (Approximately(recheckIntervalSeconds, 0))
            co_yield nullptr;
        else
            co_yield WaitForSeconds(recheckIntervalSeconds);
    } while (IsAnyPopupOpened());
}
