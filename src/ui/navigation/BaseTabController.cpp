/*
 * Shows one of several tab contents at a time and keeps a list of buttons in step with it.
 * RenderTabs puts the tabs under the content group and hands them to the list as its data, from
 * which each button takes its title. A selection in the list comes back through
 * OnTabSelectionChanged, which swaps the contents and then tells listeners. A change made by code
 * enters at ChangeCurrentlyShowingTab and moves the list's selection instead.
 */
#include "ui/navigation/BaseTabController.h"

#include "core/logger/NLog.h"
#include "platform/base/Temporarily.h"
#include "settings/gui/GuiAudioSettings.h"
#include "ui/controls/NLabel.h"

static const NLogger Logger("BaseTabController");

DESCRIBE(BaseTab) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(BaseTab, tabTitle, useAlternativeKeyIfStringDontFit, tabActive);
}
DESCRIBE(TabButtonRenderer) {
    type.Base<NRenderer>()
        PRIVATE_FIELDS(TabButtonRenderer, tabButton, selectedGround);
}
DESCRIBE(BaseTabController) {
    type.Base<BehaviourProxyEventDispatcher>()
        PRIVATE_FIELDS(BaseTabController, tabs, buttonList, contentGroup, activeTabColor)
        FIELDS(BaseTabController, TabWidth, TabLabelFontSize);
}

// --- A tab ---

int BaseTab::TabType() const { throw Exception(Name() + " has no tab type"); }

void BaseTab::Show() {
    tabActive = true;
    SetVisibleAndEnabled(true);
}

void BaseTab::Hide() {
    tabActive = false;
    SetVisibleAndEnabled(false);
}

// Unsubscribes before the base tears the group down, so an override of Unsubscribe still finds its
// components.
void BaseTab::HandleDestroy() {
    Unsubscribe();
    NGroup::HandleDestroy();
}

// --- Its button ---

void TabButtonRenderer::DataChanged() {
    // The type must match exactly; other data leaves the words as they are, but the selected look
    // below is still brought up to date.
    if (!Data().IsNone() && &Data().GetType() == &TypeOf<Ref<BaseTab>>())
        FillWithTab(Data().As<Ref<BaseTab>>());
    IsSelected() ? Select() : Deselect();
}

// The title is plain text for an ordinary label and a key template for a localized one. The
// alternative key matters only in the second case.
void TabButtonRenderer::FillWithTab(const Ref<BaseTab>& tab) {
    const Ref<NLabel> words = tabButton ? tabButton->MainLabel() : nullptr;
    if (!words || !tab)
        return;
    if (!words->IsLocalized()) {
        words->Label()->SetText(tab->Title());
        return;
    }
    words->SetKeyTemplate(tab->Title());
    words->SetUseAlternativeKeyIfStringDontFit(tab->UseAlternativeStringIfKeyDontFit());
}

void TabButtonRenderer::SetWidth(float newWidth) {
    // Zero or less keeps the width that the button already has, which is how an unset TabWidth
    // works.
    if (newWidth <= 0)
        return;
    // The qualified name calls the component's own SetWidth directly, past any override in a class
    // between.
    tabButton->NBaseComponent::SetWidth(newWidth);
    if (tabButton->Parent())
        tabButton->Parent()->ForceResize();
}

void TabButtonRenderer::SetLabelFontSize(int labelFontSize) {
    tabButton->MainLabel()->Label()->SetOriginalFontSize(labelFontSize);
}

void TabButtonRenderer::Select() {
    if (selectedGround)
        selectedGround->SetVisible(true);
}

void TabButtonRenderer::Deselect() {
    if (selectedGround)
        selectedGround->SetVisible(false);
}

// --- All of them ---

void BaseTabController::HandleStart() {
    BehaviourProxyEventDispatcher::HandleStart();
    const Ref<IEventDispatcher> list(buttonList);
    SafeSubscribe(list, NBaseList::ItemRendererPressed, Bind<&BaseTabController::OnTabButtonPress>(this));
    SafeSubscribe(list, NBaseList::ItemRendererClicked, Bind<&BaseTabController::OnTabButtonClick>(this));
    SafeSubscribe(list, NBaseList::SelectionChanged, Bind<&BaseTabController::OnTabSelectionChanged>(this));
    // Tabs that are already there are drawn now. With none, drawing waits for SetTabs, as
    // RenderTabs throws on an empty list.
    if (!tabs.empty())
        RenderTabs();
}

// Gives -1 for a tab that isn't in the list, which RenderTabs takes as a sign to fall back to the
// first one.
int BaseTabController::IndexOf(const Ref<BaseTab>& tab) const {
    const auto found = std::find(tabs.begin(), tabs.end(), tab);
    return found == tabs.end() ? -1 : int(found - tabs.begin());
}

void BaseTabController::SetTabs(std::vector<Ref<BaseTab>> value) {
    tabs = std::move(value);
    RenderTabs();
}

void BaseTabController::RenderTabs() {
    if (tabs.empty())
        throw Exception("Tab navigation controller is not setup properly!");
    // Building the buttons selects index 0 before the right one. If the third tab is showing, the
    // list goes to 0 and then to 2; without this flag OnTabSelectionChanged would take the first
    // step for a user's choice and switch to tab 0.
    const Temporarily silence(isRendering, true); // nobody hears of a change
    // A tab that is also in the new list stays open; otherwise the first one opens.
    if (IndexOf(currentlyShowing) < 0)
        currentlyShowing = tabs.front();
    for (const Ref<BaseTab>& tab : tabs) {
        // Runs at each rendering, for hidden tabs as well, so an override must bear being called
        // more than once.
        tab->Subscribe();
        tab->SetTabActive(tab == currentlyShowing);
        if (tab->Parent() != contentGroup)
            tab->SetParent(contentGroup);
    }
    // The contents get their sizes after all tabs have their parent and visibility.
    contentGroup->ForceResize();
    InstantiateTabButtons();
    UpdateTabButtonsWhenTabChanges();
}

void BaseTabController::UnsubscribeTabs() {
    for (const Ref<BaseTab>& tab : tabs)
        if (tab)
            tab->Unsubscribe();
}

void BaseTabController::InstantiateTabButtons() {
    buttonList->SetDataProvider(tabs);
    buttonList->SetSelectedIndex(0);
}

void BaseTabController::UpdateTabButtonsWhenTabChanges() {
    // Corrects the provisional 0 from InstantiateTabButtons while rendering, and follows the new
    // tab after a change by code.
    buttonList->SetSelectedIndex(IndexOf(currentlyShowing));
    for (int i = 0; i < buttonList->Count(); ++i) {
        const Ref<TabButtonRenderer> button = buttonList->GetRenderer<TabButtonRenderer>(i);
        // A renderer of another type is logged and passed over; the remaining buttons still get
        // their look.
        if (!button) {
            Logger.FatalError("Tab is not of type TabButtonRenderer!", this);
            continue;
        }
        if (TabLabelFontSize > 0)
            button->SetLabelFontSize(TabLabelFontSize);
        button->SetWidth(TabWidth);
        button->UpdateVisualsAndStates(activeTabColor);
    }
    buttonList->ForceResize();
}

// A null tab is allowed: the open one is hidden, nothing takes its place and CurrentTabIndex
// becomes -1.
void BaseTabController::ChangeCurrentlyShowingTab(const Ref<BaseTab>& tab) {
    if (tab == currentlyShowing)
        return;
    if (currentlyShowing)
        currentlyShowing->Hide();
    // Stored before the list is touched, so a selection event for this same tab ends at the
    // comparison above instead of switching again.
    currentlyShowing = tab;
    if (tab)
        tab->Show();
    CurrentTabIndex = IndexOf(tab);
    UpdateTabButtonsWhenTabChanges();
    contentGroup->ForceResize();
}

void BaseTabController::SetCurrentlyShowingTab(int tabType) {
    // TabType throws for a tab that doesn't override it, so the tabs ahead of the match need one
    // too. Without a match the open tab stays.
    const auto found =
        std::find_if(tabs.begin(), tabs.end(), [tabType](const Ref<BaseTab>& tab) { return tab->TabType() == tabType; });
    if (found != tabs.end())
        ChangeCurrentlyShowingTab(Ref<BaseTab>(*found));
}

void BaseTabController::OnTabSelectionChanged(EventArgs& args) {
    const auto& change = dynamic_cast<NBaseList::SelectionChangedEventArgs&>(args);
    // A negative index means that nothing is selected; the upper bound guards the access to tabs
    // below.
    if (isRendering || change.NewIndex < 0 || change.NewIndex >= int(tabs.size()))
        return;
    // Passes its own reference, not the vector's element: the tab stays valid even if its Show
    // replaces the tabs.
    ChangeCurrentlyShowingTab(Ref<BaseTab>(tabs[std::size_t(change.NewIndex)]));
    // Sent after the switch, so listeners already find the new tab in CurrentlyShowing. It neither
    // bubbles nor can be cancelled.
    TabChangedEventArgs told(Ref<IEventDispatcher>(this), change.OldIndex, change.NewIndex, false, false);
    Dispatch(TabChanged, told);
}

void BaseTabController::OnTabButtonPress() {
    GuiAudioSettings::Instance().PlaySound(GuiAudioSettings::Instance().TabPressSound);
}

void BaseTabController::OnTabButtonClick() {
    GuiAudioSettings::Instance().PlaySound(GuiAudioSettings::Instance().TabReleaseSound);
}
