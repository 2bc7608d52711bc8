#pragma once

#include "core/common/Refreshable.h"
#include "ui/components/NRenderer.h"

#include <vector>

// What a list shows, in its order. Lists that are given the same one show the same items.
using ListItems = std::vector<Value>;

// Shows items with renderers that it makes from a template, and knows which one is selected. Those who listen hear of taps by
// the item's index:
//
//     friends->SetDataProvider(rows);   // a vector of records, of Ptrs, of texts
//     SafeSubscribe(friends, NBaseList::ItemRendererClicked, Bind<&FriendsScreen::OnFriendTapped>(this));
class NBaseList : public NGroup, public Kavrin::Util::BaseLib::Refreshable {
public:
    static constexpr const char* RendererSceneObjectNameTemplate = "ItemRenderer{0:D3}";

    struct SelectionChangedEventArgs : EventArgs {
        SelectionChangedEventArgs(Ref<IEventDispatcher> target, int oldIndex, int newIndex)
            : EventArgs(std::move(target)), OldIndex(oldIndex), NewIndex(newIndex) {}

        int OldIndex;
        int NewIndex;
    };
    struct ItemRendererEventArgs : EventArgs {
        ItemRendererEventArgs(Ref<IEventDispatcher> target, int index, Ref<NBaseList> list)
            : EventArgs(std::move(target)), Index(index), List(std::move(list)) {}

        int Index;
        Ref<NBaseList> List;
    };
    struct ItemRendererClickedEventArgs : ItemRendererEventArgs {
        ItemRendererClickedEventArgs(Ref<IEventDispatcher> target, int index, Ref<NBaseList> list, bool longClick)
            : ItemRendererEventArgs(std::move(target), index, std::move(list)), LongClick(longClick) {}

        bool LongClick;
    };

    inline static const EventType SelectionChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("SelectionChanged");
    inline static const EventType ItemRendererClicked =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ItemRendererClick");
    inline static const EventType ItemRendererHold =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ItemRendererHold");
    inline static const EventType ItemRendererPressed =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ItemRendererPress");
    inline static const EventType ItemRendererHovered =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ItemRendererHover");

    // Nothing is selected afterwards, and nobody is told.
    virtual const Ptr<ListItems>& DataProvider() const { return dataProvider; }
    virtual void SetDataProvider(Ptr<ListItems> value);
    template <class T>
        requires(!std::is_same_v<T, Value>)
    void SetDataProvider(const std::vector<T>& items) {
        auto provider = MakePtr<ListItems>();
        for (const T& item : items)
            provider->push_back(Value::Of(item));
        SetDataProvider(std::move(provider));
    }
    int Count() const { return dataProvider ? int(dataProvider->size()) : 0; }
    // Writes into the list's items. An index beyond them is ignored.
    void UpdateData(int index, Value data);
    void UpdateRenderers();
    void Refresh() override;

    const Ref<NRenderer>& RendererTemplate() const { return rendererTemplate; }
    void SetRendererTemplate(const Ref<NRenderer>& value) { rendererTemplate = value; }
    // Those that show an item.
    const std::vector<Ref<NRenderer>>& Renderers() const { return activeRenderers; }
    virtual Ref<NRenderer> GetRendererForIndex(int index) const = 0;
    template <class T>
    Ref<T> GetRenderer(int index) const {
        return GetRendererForIndex(index).template As<T>();
    }

    int SelectedIndex() const { return selectedIndex; } // -1: none
    void SetSelectedIndex(int value);
    // None without one.
    Value SelectedItem() const;
    void SetSelectedItem(const Value& value);
    void Select();
    // Tells nobody.
    void Deselect();
    // Only code selects.
    bool UseManualSelection() const { return useManualSelection; }
    void SetUseManualSelection(bool value) { useManualSelection = value; }
    // A second tap takes the selection back.
    bool DeselectOnDoubleSelect() const { return deselectOnDoubleSelect; }
    void SetDeselectOnDoubleSelect(bool value) { deselectOnDoubleSelect = value; }

    Ref<NRenderer> InstantiateRenderer(const Ref<NGroup>& parent, const Ref<NRenderer>& original);
    virtual void SyncStateWithRendererFromOtherList(const Ref<NRenderer>& renderer);
    virtual void SetRendererState(int index, UIState state);

protected:
    virtual void BeforeDataProviderChanged([[maybe_unused]] const Ptr<ListItems>& oldItems,
                                           [[maybe_unused]] const Ptr<ListItems>& newItems) {}
    virtual void OnDataProviderChanged() {}
    virtual Ref<NRenderer> CreateRenderer() { return InstantiateRenderer(Ref<NGroup>(this), rendererTemplate); }
    virtual void ActivateRenderer(const Ref<NRenderer>& renderer);
    virtual void DeactivateRenderer(const Ref<NRenderer>& renderer);
    virtual void OnClicked(EventArgs& args);
    virtual void OnPressed(EventArgs& args);
    virtual void OnHovered(EventArgs& args);

    void OnAwake() override;
    static std::string RendererName(int index);

    std::vector<Ref<NRenderer>> activeRenderers;

private:
    void OnHold(EventArgs& args);
    void OnRendererStateChanged(EventArgs& args);
    // The one that the event passed; none for one of another list.
    Ref<NRenderer> RendererOf(const EventArgs& args) const;

    Ref<NRenderer> rendererTemplate;
    Ptr<ListItems> dataProvider;
    int selectedIndex = -1;
    bool useManualSelection = false;
    bool deselectOnDoubleSelect = false;
    bool changeSelectionOnHold = true;
    bool doubleSelectInProgress = false;

    REFLECTED(NBaseList);
};
