/*
 * Separates where pages lie from which page is current. A strategy measures and moves the content
 * and knows nothing of the bar; a controller holds the index and works with any strategy, or with
 * none, when just the bar and the events remain. The sliding controller builds on this and
 * additionally needs both a strategy and a panel.
 */
#pragma once

#include "engine/components/BehaviourProxy.h"
#include "engine/scenes/Navigation.h"
#include "ui/lists/NBaseList.h"
#include "ui/scrolling/NDraggableContentHolder.h"

// How one of several pages that lie side by side comes into view.
class NavigationStrategy : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    // Visibility runs from 0, touching the edge, to 1, fully in view.
    struct TabInfo {
        int TabIndex = 0;
        float Visibility = 0; // the share of its width
    };

    virtual void NavigateTo(int tab) = 0;
    // Strategies without positions report zero.
    virtual Vector3 TabOffset(int) const { return {}; }
    // Those that can be seen now.
    virtual std::vector<TabInfo> GetVisibleTabs() const = 0;
    // For a strategy with no faster way; the animated one overrides it so as not to scroll.
    virtual void InstantNavigateTo(int tab) { NavigateTo(tab); }

protected:
    virtual void OnStart() {}
    virtual void OnAwake() {}
    void HandleWake() override { OnAwake(); }
    void HandleStart() override { OnStart(); }

    REFLECTED(NavigationStrategy);
};

// Scrolls there. The pages are the children of the holder's content.
class AnimatedNavigationStrategy : public NavigationStrategy {
public:
    const Ref<NDraggableContentHolder>& DraggablePanel() const { return draggablePanel; }
    // The drag effect is switched off in OnStart, so a panel set later keeps its own.
    void SetDraggablePanel(const Ref<NDraggableContentHolder>& value) { draggablePanel = value; }

    void NavigateTo(int tab) override;
    Vector3 TabOffset(int tab) const override;
    std::vector<TabInfo> GetVisibleTabs() const override;
    void InstantNavigateTo(int tab) override;

protected:
    void OnStart() override;
    virtual int GetTabCount() const;
    // GetVisibleTabs measures through this and GetTabWidth. TabOffset reads the page itself, so an
    // override here changes the shares but not the scroll target.
    virtual float GetTabX(int tabId) const { return Page(tabId)->X(); }
    virtual float GetTabWidth(int tabId) const { return Page(tabId)->Width(); }
    // The one step that decides how the content covers the way; the distance is relative to where
    // it is now.
    virtual void AnimateContentSwitch(NDraggableContentHolder& holder, const Vector3& distance);

private:
    Ref<NComponent> Page(int tabId) const;

    // Required for navigating and measuring; only OnStart does without it.
    Ref<NDraggableContentHolder> draggablePanel;

    REFLECTED(AnimatedNavigationStrategy);
};

// Puts the page in place at once where its base would animate.
class InstantNavigationStrategy final : public AnimatedNavigationStrategy {
protected:
    void AnimateContentSwitch(NDraggableContentHolder& holder, const Vector3& distance) override;

    REFLECTED(InstantNavigationStrategy);
};

// Keeps the shown page and the bar of their buttons in step.
class WindowNavigationController : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher {
public:
    using EventArgs = Kavrin::Util::EventManagement::EventManager::EventArgs;

    // The new index comes first here, the old one second. The old one is -1 at the first change.
    struct TabChangedEventArgs : EventArgs {
        TabChangedEventArgs(Ref<IEventDispatcher> target, int newTabIndex, int oldTabIndex)
            : EventArgs(std::move(target)), NewTabIndex(newTabIndex), OldTabIndex(oldTabIndex) {}

        int NewTabIndex;
        int OldTabIndex;
    };
    inline static const EventType TabChanged = Kavrin::Util::EventManagement::EventManager::CreateEventType("Tab changed");

    int CurrentTab() const { return currentTab; } // -1 before the first one
    // The index isn't compared with the number of pages: scrolling clamps it, but CurrentTab()
    // returns it as given, so callers keep it in range.
    void SetCurrentTab(int value);
    void SetCurrentTabWithoutSound(int value);
    void InstantNavigateToWithoutSound(int tab);
    void NavigateTo(int tab);
    // Fills the bar, and shows the first page at the next update.
    void SetupNavigation(Ptr<ListItems> tabs);

    const Ref<NBaseList>& NavigationList() const { return navigationList; }
    bool NavigationVisibleAndEnabled() const { return navigationList && navigationList->VisibleAndEnabled(); }
    // Touches only the bar; the pages stay as they are.
    void ShowNavigation(bool show);
    const Ref<::NavigationStrategy>& NavigationStrategy() const { return navigationStrategy; }
    int StartingTabIndex() const { return startingTabIndex; }
    // Has an effect until the call queued by SetupNavigation has run. A tab from a navigation
    // instruction replaces it.
    void SetStartingTabIndex(int value) { startingTabIndex = value; }

protected:
    // Runs at the end of SetupNavigation, when the bar is filled but the queued jump to the first
    // page may still be ahead.
    virtual void OnSetupNavigation() {}
    virtual void OnAwake() {}
    void HandleWake() override;

private:
    void ChooseStartingPage();
    void OnSelectionChanged(EventArgs& args);
    void OnChangeTab(EventArgs& args);

    Ref<NBaseList> navigationList;
    int currentTab = -1;
    Ref<::NavigationStrategy> navigationStrategy;
    int startingTabIndex = 0;
    // When true, the starting page is startingTabIndex, whatever the last navigation asked for.
    bool shouldIgnoreNavigationInstruction = false;

    REFLECTED(WindowNavigationController);
};

// The finger turns the pages, too: by a quick flick, by a long way, or when the next one is mostly seen.
class SlidingNavigationController : public WindowNavigationController {
public:
    using TabInfo = ::NavigationStrategy::TabInfo;

    // Carries the share of each page in view during a drag, so a listener can follow the finger
    // before any page is chosen.
    struct MovedContentArgs : EventArgs {
        MovedContentArgs(Ref<IEventDispatcher> target, std::vector<TabInfo> tabInfos)
            : EventArgs(std::move(target), false, false), TabInfos(std::move(tabInfos)) {}

        std::vector<TabInfo> TabInfos;
    };
    inline static const EventType UserMovedContent =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("Tab changed");
    // Compared with the time from press to the end of the drag, in the unit of Time::Now(). A drag
    // below it is decisive, however short its way.
    static constexpr double MinTimeToSnap = 0.4;

    const Ref<NDraggableContentHolder>& DraggableContentHolder() const { return draggablePanel; }
    float MinVisibilityToSnapTab() const { return minimumVisibilityToSnapTab; }
    void SetMinVisibilityToSnapTab(float value) { minimumVisibilityToSnapTab = value; }
    float MinimumMillimetersToSnapTab() const { return minimumMillimetersToSnapTab; }
    void SetMinimumMillimetersToSnapTab(float value) { minimumMillimetersToSnapTab = value; }

protected:
    void HandleStart() override;

private:
    void OnPressed(EventArgs& args);
    void OnDrag(EventArgs& args);
    void OnDragFinished(EventArgs& args);
    int LastTab() const;

    // The controller listens to this panel while the strategy moves its own, so both must refer to
    // the same one.
    Ref<NDraggableContentHolder> draggablePanel;
    // A share from 0 to 1; a page that shows exactly this much counts.
    float minimumVisibilityToSnapTab = 0.4f;
    float minimumMillimetersToSnapTab = 25;
    // Set when the finger goes down, not when it is lifted, so it covers the whole gesture.
    double slidingStartedTime = 0;

    REFLECTED(SlidingNavigationController);
};
