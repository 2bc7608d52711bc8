#pragma once

#include "ui/components/DimensionVector2.h"
#include "ui/lists/NList.h"
#include "ui/lists/NScrollableList.h"

class NDropDownMenu;
class NScrollBar;

// A value of a drop-down: its header, or a row of its list. Texts are keys where the label is localized. The header is
// active while the list is open, a row when it is the chosen one.
class NDropDownButtonRenderer : public NRenderer {
public:
    void SetActive(bool isActive);
    void SetStringData(const std::string& value);
    void Select() override { SetActive(true); }
    void Deselect() override { SetActive(false); }

protected:
    void DataChanged() override;

private:
    Ref<NComponent> activeSprite;
    Ref<NComponent> inactiveSprite;

    REFLECTED(NDropDownButtonRenderer);
};

// The list of an open drop-down, above everything else: below its header, above it, or in the middle of the screen.
class NPopupForDropDown : public NGroup {
public:
    static constexpr Dimension MinItemHeight{54, 5.4f};
    static constexpr Dimension MinItemWidth{200, 22};
    static constexpr float OpenAnimationDuration = 0.3f;
    static constexpr float PopupMinAlpha = 0;
    static constexpr float PopupMaxAlpha = 1;

    // Throws when its template is missing.
    static Ref<NPopupForDropDown> ShowPopup(const Ref<NDropDownMenu>& menu);

    const Ref<NDropDownMenu>& DropDownMenu() const { return dropDownMenu; }
    const Ref<NScrollableList>& ScrollableList() const { return scrollableList; }
    float ElementHeight() const;
    float ElementWidth() const;
    float ListWidth() const;
    float ListHeight() const;
    // Of the header, in this popup's own units.
    Rect DropdownMenuScreenPosition() const;

    virtual int CurrentlySelectedDataIndex() const;
    virtual void SetCurrentlySelectedDataIndex(int value);
    virtual int CurrentlySelectedInList() const { return CurrentlySelectedDataIndex(); }
    virtual void SetCurrentlySelectedInList(int value) { SetCurrentlySelectedDataIndex(value); }
    virtual void SetupListDataProvider();

protected:
    void HandleDestroy() override;

private:
    void Open();
    void ShowHeader(const Rect& place);
    void ExpandList();
    void SetRoomForScrollBar(float width);
    void Choose();
    void Dismiss();

    Ref<NScrollableList> scrollableList;
    Ref<NScrollBar> scrollBar;
    Ref<NGroup> dropDownButtonCover;
    Ref<NDropDownMenu> dropDownMenu;

    REFLECTED(NPopupForDropDown);
};

// Shows one of several values, and all of them when it is tapped.
class NDropDownMenu : public NGroup {
public:
    using SelectionChangedEventArgs = NBaseList::SelectionChangedEventArgs;
    inline static const EventType SelectionChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("NDropDownSelectionChanged");
    inline static const EventType DropDownChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("NDropDownStateChanged");
    static constexpr float IgnoreZValue = -1000;

    bool DroppedDown() const { return droppedDown; }
    void SetDroppedDown(bool value);
    int CurrentlySelectedDataIndex() const { return currentSelectionIndex; }
    // Told also when it is the same one.
    void SetCurrentlySelectedDataIndex(int value);
    Value CurrentlySelectedData() const;
    void ValidateSelectionIndex();

    // The selection is shown at the next open or change.
    const Ptr<ListItems>& DataProvider() const { return dataProvider; }
    void SetDataProvider(Ptr<ListItems> value) { dataProvider = std::move(value); }
    template <class T>
        requires(!std::is_same_v<T, Value>)
    void SetDataProvider(const std::vector<T>& items) {
        dataProvider = MakePtr<ListItems>();
        for (const T& item : items)
            dataProvider->push_back(Value::Of(item));
    }
    Vector2 DesiredListRendererSize() const { return desiredListRendererSize; }
    void SetDesiredListRendererSize(const Vector2& value);
    Vector2 ListRendererGap() const { return listRendererGap; }
    void SetListRendererGap(const Vector2& value);
    const Ref<NRenderer>& ExpandButtonRenderer() const { return expandButtonRenderer; }
    void SetExpandButtonRenderer(const Ref<NRenderer>& value) { expandButtonRenderer = value; }
    const Ref<NComponent>& ListHeader() const { return listHeader; }
    const Ref<NRenderer>& ListRendererTemplate() const { return listRendererTemplate; }
    void SetListRendererTemplate(const Ref<NRenderer>& value) { listRendererTemplate = value; }
    float ZPositionOfPopupForDropDown() const { return zPositionOfPopupForDropDown; }
    void SetZPositionOfPopupForDropDown(float value) { zPositionOfPopupForDropDown = value; }
    int NumberOfRenderersVisibleOnWeb() const { return numberOfRenderersVisibleOnWeb; }
    void SetNumberOfRenderersVisibleOnWeb(int value) { numberOfRenderersVisibleOnWeb = value; }

protected:
    void CreateContent() override;
    void OnAwake() override;
    void OnStart() override;
    virtual void OnDroppedDownChanged(bool isDroppedDown);
    virtual void SetActive(bool state);

private:
    void OnHeaderClick(EventArgs& args);
    void OnFocusChange(EventArgs& args);

    int initialWidth = 250;
    int initialHeight = 50;
    Ref<NRenderer> expandButtonRenderer;
    Ref<NComponent> listHeader;
    bool droppedDown = false;
    Ref<NScrollableList> list;
    int currentSelectionIndex = 0;
    float zPositionOfPopupForDropDown = IgnoreZValue;
    Ref<NRenderer> listRendererTemplate;
    DimensionVector2 desiredListRendererSize{Dimension{100, 8}, Dimension{50, 4}};
    DimensionVector2 listRendererGap{Dimension{5, 0.3f}, Dimension{5, 0.3f}};
    int numberOfRenderersVisibleOnWeb = 0;
    Ptr<ListItems> dataProvider;

    REFLECTED(NDropDownMenu);
};

// The same with a list of its own that lies below its header in the page.
class NDropDownList : public NList {
public:
    bool DroppedDown() const { return droppedDown; }
    void SetDroppedDown(bool value);

protected:
    void OnStart() override;
    void OnDataProviderChanged() override;

private:
    void SetActive(bool state);
    void ShowSelected(int index);
    void OnListHeaderClick(EventArgs& args);
    void OnFocusChange(EventArgs& args);

    Ref<NDropDownButtonRenderer> expandButtonRenderer;
    bool droppedDown = false;

    REFLECTED(NDropDownList);
};
