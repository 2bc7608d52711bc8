/*
 * Declares a picker for values of any reflected type, the row that shows one of them, and the
 * dummy that fills the wheel at both ends. Owners hand over a list, select by index or by value,
 * and listen for SelectionChangedEvent. Derived classes adapt the text of a row, the comparison of
 * values and the reaction to a new index. SelectedIndex refers to the values as handed over,
 * without dummies.
 */
#pragma once

#include "ui/lists/NBaseList.h"

class NScrollableList;

// A row of a picker's wheel.
class NListPickerRenderer : public NRenderer {
public:
    void Select() override;
    void Deselect() override;

protected:
    virtual std::string FormatDummyData() const { return {}; }
    virtual std::string FormatData() const { return Data().ToString(); }
    void DataChanged() override;

private:
    Ref<NLabel> valueLabel;

    REFLECTED(NListPickerRenderer);
};

// A wheel of values: the one in its middle is selected.
class NListPicker : public NGroup {
public:
    using SelectionChangedEventArgs = NBaseList::SelectionChangedEventArgs;
    inline static const EventType SelectionChangedEvent =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("SelectionChangedEvent");

    static constexpr int NumOfItemsToShowOnMobile = 3;

    // Stands before the first and after the last value, so that these come to the middle, too.
    struct DummyPickerData {
        REFLECT(DummyPickerData);
    };
    static const Value& DummyData();
    // Looks at the type and not at the content; an empty Value has no type to ask for and is not a
    // dummy.
    static bool IsDummy(const Value& item) { return !item.IsNone() && &item.GetType() == &TypeOf<DummyPickerData>(); }

    const ListItems& DataProvider() const { return dataProvider; }
    void SetDataProvider(ListItems value);
    template <class T>
        requires(!std::is_same_v<T, Value>)
    void SetDataProvider(const std::vector<T>& items) {
        ListItems values;
        for (const T& item : items)
            values.push_back(Value::Of(item));
        SetDataProvider(std::move(values));
    }
    int SelectedIndex() const { return selectedIndex; }
    void SetSelectedIndex(int value);
    Value SelectedItem();
    void SetSelectedItem(const Value& value);

    // Only for devices without a touch screen.
    bool ShouldShowButtons() const;
    // Added to the index of a value to get its row: on touch devices value 0 stands in row 1,
    // below the leading dummy.
    int IndexOfTheSelectedElementRelativeToFirstVisibleElement() const { return ShouldShowButtons() ? 0 : 1; }
    const Ref<NScrollableList>& PickerList() const { return pickerList; }
    void UpdatePanelDepths(int depth);
    void UpdateButtonlDepths(int depth);

protected:
    void CreateContent() override;
    void OnStart() override;
    void SizeChanged() override;
    void HeightChanged() override;
    // Called also when both indexes are the same. An override has to call this one, or the button
    // states, the highlight and the event are lost.
    virtual void OnSelectedIndexSet(int oldIndex, int newIndex);
    virtual bool AreEqual(const Value& left, const Value& right) const { return left == right; }

private:
    void UpdateRowHeight();
    void OnPickerListMoved();
    void OnButtonPressed(EventArgs& args);
    void OnButtonClicked(EventArgs& args);
    void PlaySound();

    // Set by changes from code and cleared by a drag; decides on touch devices whether the wheel
    // scrolls to a new index.
    bool shouldFocusOnSelectedIndex = false;
    Ref<NScrollableList> pickerList;
    Ref<NGroup> increaseButton;
    Ref<NGroup> decreaseButton;
    ListItems dataProvider;
    int selectedIndex = 0;
    int lastSoundIndex = 0;
    // True while the code itself moves the list, so that OnPickerListMoved does nothing.
    bool ignoresMovement = false;

    REFLECTED(NListPicker);
};
