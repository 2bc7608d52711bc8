#pragma once

#include "ui/components/Addon.h"
#include "ui/components/Dimension.h"
#include "ui/components/NGroup.h"
#include "ui/controls/bars/NScrollBar.h"

class NDraggableContentHolder;

// On a group with a holder and one or two scroll bars beside it: the bars follow the content, and the content the bars.
class ScrollViewAddon : public Addon<NGroup> {
public:
    // Those that the group has, unless others are set. Throws when it has two of a kind.
    Ref<NScrollBar> HorizontalBar();
    void SetHorizontalBar(const Ref<NScrollBar>& value);
    Ref<NScrollBar> VerticalBar();
    void SetVerticalBar(const Ref<NScrollBar>& value);
    Ref<NDraggableContentHolder> DraggableContentHolder();
    void SetDraggableContentHolder(const Ref<NDraggableContentHolder>& value);
    // A bar whose slider takes up that much of it is hidden.
    float ScrollBarVisibilityLimit() const { return scrollBarVisibilityLimit; }
    void SetScrollBarVisibilityLimit(float value) { scrollBarVisibilityLimit = value; }

    // How far the content is scrolled, from 0 to 1.
    virtual float RelativeHorizontalPosition() { return RelativePosition(0); }
    virtual void SetRelativeHorizontalPosition(float value) { SetRelativePosition(0, value); }
    virtual float RelativeVerticalPosition() { return RelativePosition(1); }
    virtual void SetRelativeVerticalPosition(float value) { SetRelativePosition(1, value); }
    virtual void RecalculateContentBounds();
    virtual void Subscribe();
    virtual void Unsubscribe();
    virtual void CalculateVerticalSliderSize() { CalculateSliderSize(1); }
    virtual void CalculateHorizontalSliderSize() { CalculateSliderSize(0); }

protected:
    void HandleStart() override;

private:
    using EventArgs = Kavrin::Util::EventManagement::EventManager::EventArgs;

    Ref<NScrollBar> Bar(int axis) { return axis == 0 ? HorizontalBar() : VerticalBar(); }
    Ref<NScrollBar> FindBar(Ref<NScrollBar>& bar, bool& wasSearched, NBaseBar::BarOrientation orientation, const char* name);
    float RelativePosition(int axis);
    void SetRelativePosition(int axis, float value);
    void CalculateSliderSize(int axis);
    void FollowContent(int axis);
    void OnContentMoved(EventArgs& args);
    void OnBarMoved(EventArgs& args);
    void OnWheel(EventArgs& args);

    Ref<NScrollBar> horizontalBar;
    Ref<NScrollBar> verticalBar;
    Ref<NDraggableContentHolder> draggableContentHolder;
    bool wasHorizontalBarSearched = false;
    bool wasVerticalBarSearched = false;
    bool wasHolderSearched = false;
    float scrollBarVisibilityLimit = 1;
    bool isSyncing = false; // what moves now is our own doing

    REFLECTED(ScrollViewAddon);
};

// Thin bars over the margin, which appear while the content is dragged and fade out after it.
class ScrollViewDynamicAddon : public ScrollViewAddon {
public:
    using NAnimation = Kavrin::Util::EngineLib::NAnimation;

    void ShowScrollBars();
    void FlashScrollBars();
    void SetupScrollBarForInputType();

    void RecalculateContentBounds() override;
    void Subscribe() override;

protected:
    void HandleStart() override;

private:
    using EventArgs = Kavrin::Util::EventManagement::EventManager::EventArgs;

    void PlaceBar(const Ref<NScrollBar>& bar, bool isVertical);
    void FlashScrollBar(const Ref<NScrollBar>& bar, Ptr<NAnimation>& animation);
    static void SetBarAlpha(const Ref<NScrollBar>& bar, float alpha);
    void StopCurrentScrollBarAnimation();
    void OnDragged(EventArgs& args);
    void OnPressed(EventArgs& args);
    void OnDragFinished();
    void OnDraggingEnabled(EventArgs& args);

    Dimension touchModeScrollBarSize{5, 0};
    Dimension touchModeMinScrollBarEdgeOffset;
    Ref<NComponent> header;
    bool reorganizeLayoutsForTouchDevices = true;
    Ptr<NAnimation> currentHorizontalBarAnimation;
    Ptr<NAnimation> currentVerticalBarAnimation;

    REFLECTED(ScrollViewDynamicAddon);
};

namespace NDraggableContentHolderWithScrollbars {

// A group with a holder and both bars.
Ref<NGroup> CreateContent(const Ref<NGroup>& parent, const std::string& objectName);

} // namespace NDraggableContentHolderWithScrollbars
