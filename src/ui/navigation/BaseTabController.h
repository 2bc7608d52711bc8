/*
 * Splits a tabbed view into content, button and controller. The controller owns the choice of the
 * open tab; a tab only knows whether it is active, and a button only draws what it is given.
 * Subclasses hook in through the virtual methods: Show and Hide for content,
 * UpdateVisualsAndStates for the look of a button, and the On... methods for the reaction to the
 * list.
 */
#pragma once

#include "ui/lists/NBaseList.h"

// One of several contents that share a place. Its title stands on its button: a key, when the button is localized.
class BaseTab : public NGroup {
public:
    const std::string& Title() const { return tabTitle; }
    void SetTitle(const std::string& value) { tabTitle = value; }
    bool UseAlternativeStringIfKeyDontFit() const { return useAlternativeKeyIfStringDontFit; }
    void SetUseAlternativeStringIfKeyDontFit(bool value) { useAlternativeKeyIfStringDontFit = value; }
    bool TabActive() const { return tabActive; }
    // Goes through the virtual Show and Hide without comparing, so their overrides also run when
    // the state stays the same.
    void SetTabActive(bool value) { value ? Show() : Hide(); }

    // A value of the owner's enumeration, by which code finds the tab.
    virtual int TabType() const;
    // RenderTabs calls this for each tab, open or not. Unsubscribe is its counterpart and also
    // runs when the tab is destroyed, possibly without a Subscribe before it.
    virtual void Subscribe() {}
    virtual void Unsubscribe() {}
    // An override of Show or Hide should call the base, which keeps tabActive and the visibility
    // together.
    virtual void Show();
    virtual void Hide();
    using NGroup::Subscribe;
    using NGroup::Unsubscribe;

protected:
    void HandleDestroy() override;

private:
    std::string tabTitle;
    bool useAlternativeKeyIfStringDontFit = false;
    bool tabActive = false;

    REFLECTED(BaseTab);
};

// The button of a tab.
class TabButtonRenderer : public NRenderer {
public:
    enum class ColorScheme { White = 0, Gray = 1, Black = 2 };

    void SetWidth(float newWidth);
    void SetLabelFontSize(int labelFontSize);
    // Does nothing here. The controller calls it for each button after every change of tab, once
    // font size and width are set, so an override can rely on both.
    virtual void UpdateVisualsAndStates([[maybe_unused]] ColorScheme colorScheme) {}
    virtual void FillWithTab(const Ref<BaseTab>& tab);
    void Select() override;
    void Deselect() override;

protected:
    void DataChanged() override;

private:
    // SetWidth and SetLabelFontSize need it, the latter with a main label; FillWithTab does
    // without.
    Ref<NGroup> tabButton;
    Ref<NComponent> selectedGround; // behind the words of the open one

    REFLECT_NESTED_ENUM(ColorScheme, White, Gray, Black);
    REFLECTED(TabButtonRenderer);
};

// A row of buttons and the contents below it, one of which is shown.
class BaseTabController : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher {
public:
    using EventArgs = Kavrin::Util::EventManagement::EventManager::EventArgs;

    // The old index comes before the new one, both as positions in Tabs(), not as values of
    // TabType.
    struct TabChangedEventArgs : EventArgs {
        TabChangedEventArgs(Ref<IEventDispatcher> target, int oldTabIndex, int newTabIndex, bool bubbles, bool cancelable)
            : EventArgs(std::move(target), bubbles, cancelable), OldTabIndex(oldTabIndex), NewTabIndex(newTabIndex) {}

        int OldTabIndex;
        int NewTabIndex;
    };
    inline static const EventType TabChanged = Kavrin::Util::EventManagement::EventManager::CreateEventType("Tab Changed");

    Dimension TabWidth;       // of each button; 0: as its template has it
    int TabLabelFontSize = 0; // the same
    // A result of ChangeCurrentlyShowingTab: writing to it doesn't switch the tab.
    int CurrentTabIndex = 0;

    const std::vector<Ref<BaseTab>>& Tabs() const { return tabs; }
    // Draws at once, and throws when the list is empty.
    void SetTabs(std::vector<Ref<BaseTab>> value);
    // Null until the tabs have been rendered or one has been chosen.
    const Ref<BaseTab>& CurrentlyShowing() const { return currentlyShowing; }
    const Ref<NBaseList>& ButtonList() const { return buttonList; }
    const Ref<NGroup>& ContentGroup() const { return contentGroup; }
    TabButtonRenderer::ColorScheme ActiveTabColor() const { return activeTabColor; }
    // Only stores the scheme; the buttons take it on at their next update.
    void SetActiveTabColor(TabButtonRenderer::ColorScheme value) { activeTabColor = value; }

    void RenderTabs();
    // Passes over null tabs. A later RenderTabs subscribes them again.
    void UnsubscribeTabs();
    virtual void ChangeCurrentlyShowingTab(const Ref<BaseTab>& tab);
    virtual void SetCurrentlyShowingTab(int tabType);

protected:
    virtual void OnTabButtonPress();
    virtual void OnTabButtonClick();
    virtual void OnTabSelectionChanged(EventArgs& args);
    virtual void UpdateTabButtonsWhenTabChanges();
    // Called by RenderTabs before the right button is selected, while selection events are
    // ignored. An override must leave the list filled, since UpdateTabButtonsWhenTabChanges goes
    // through its renderers next.
    virtual void InstantiateTabButtons();
    void HandleStart() override;

private:
    int IndexOf(const Ref<BaseTab>& tab) const;

    std::vector<Ref<BaseTab>> tabs;
    Ref<BaseTab> currentlyShowing;
    Ref<NBaseList> buttonList;
    Ref<NGroup> contentGroup;
    TabButtonRenderer::ColorScheme activeTabColor = TabButtonRenderer::ColorScheme::Gray;
    // True only during RenderTabs; tells selections made by code from those made by the user.
    bool isRendering = false;

    REFLECTED(BaseTabController);
};
