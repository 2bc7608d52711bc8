/*
 * Keeps items, the renderers that show them and one selected index in step, and turns mouse events
 * into events about items. Items and renderers are matched by index, and an item without a
 * renderer still keeps its data and can be selected. Mouse events are caught on the list itself
 * and traced back to one of its renderers. Clicks and holds then change the selection, unless
 * useManualSelection is set, before the list dispatches its own event.
 */
#include "ui/lists/NBaseList.h"

#include "platform/base/Format.h"
#include "platform/base/Log.h"
#include "ui/components/GuiUtil.h"
#include "ui/input/MouseEvents.h"

using Kavrin::Events::ClickArgs;
using Kavrin::Events::HoverArgs;
using Kavrin::Events::PressArgs;

DESCRIBE(NBaseList) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(NBaseList, rendererTemplate, useManualSelection, deselectOnDoubleSelect, changeSelectionOnHold);
}

std::string NBaseList::RendererName(int index) { return FormatInvariant(RendererSceneObjectNameTemplate, index); }

void NBaseList::OnAwake() {
    NGroup::OnAwake();
    selectedIndex = -1;
    const Ref<IEventDispatcher> self(this);
    SafeSubscribe(self, MouseEvents::OnClick, Bind<&NBaseList::OnClicked>(this));
    SafeSubscribe(self, MouseEvents::OnHold, Bind<&NBaseList::OnHold>(this));
    SafeSubscribe(self, MouseEvents::OnPress, Bind<&NBaseList::OnPressed>(this));
    SafeSubscribe(self, MouseEvents::OnHover, Bind<&NBaseList::OnHovered>(this));
}

// --- Items ---

void NBaseList::SetDataProvider(Ptr<ListItems> value) {
    // Runs while the old items are still in place, so that both sets can be compared.
    BeforeDataProviderChanged(dataProvider, value);
    dataProvider = std::move(value);
    // Clears the selection without a SelectionChanged event, since an index into the old items
    // means nothing in the new ones.
    Deselect();
    OnDataProviderChanged();
}

void NBaseList::UpdateData(int index, Value data) {
    if (index < 0 || index >= Count()) {
        EngineLog::Warning(FormatInvariant("UpdateData called with invalid index {0}, ignoring.", index), this);
        return;
    }
    (*dataProvider)[std::size_t(index)] = data;
    // An item that no active renderer shows at the moment only has its data stored.
    const auto shown = std::find_if(activeRenderers.begin(), activeRenderers.end(), [&](const Ref<NRenderer>& renderer) {
        return renderer && renderer->Index() == index;
    });
    if (shown != activeRenderers.end())
        (*shown)->SetData(std::move(data));
}

void NBaseList::UpdateRenderers() {
    for (int i = 0; i < Count(); ++i)
        if (const Ref<NRenderer> renderer = GetRendererForIndex(i))
            renderer->SetData((*dataProvider)[std::size_t(i)]);
}

void NBaseList::Refresh() {
    // Goes through a copy, so that a Refresh that changes activeRenderers can't upset the loop.
    for (const Ref<NRenderer>& renderer : std::vector(activeRenderers))
        if (renderer)
            renderer->Refresh();
}

// --- Renderers ---

Ref<NRenderer> NBaseList::InstantiateRenderer(const Ref<NGroup>& parent, const Ref<NRenderer>& original) {
    const Ref<NRenderer> renderer = GuiUtil::InstantiateNComponent<NRenderer>(parent, original);
    if (!renderer)
        return nullptr;
    renderer->SetList(this);
    // Belongs to no item until it is given an index.
    renderer->SetIndex(-1);
    SafeSubscribe(renderer, UIStateChanged, Bind<&NBaseList::OnRendererStateChanged>(this));
    return renderer;
}

void NBaseList::OnRendererStateChanged(EventArgs& args) {
    // Goes to the list that the renderer belongs to now. The subscription stays with the list that
    // created it, but ActivateRenderer may have handed it to another one since.
    if (const Ref<NRenderer> renderer = args.CurrentTarget().As<NRenderer>(); renderer && renderer->List())
        renderer->List()->Dispatch(UIStateChanged, args);
}

void NBaseList::ActivateRenderer(const Ref<NRenderer>& renderer) {
    renderer->SetList(this);
    renderer->SetVisibleEnabledAndIncludeInLayout(true);
    renderer->Resize();
}

// Only hides it: its list, index and subscription stay for the next use.
void NBaseList::DeactivateRenderer(const Ref<NRenderer>& renderer) { renderer->SetVisibleEnabledAndIncludeInLayout(false); }

void NBaseList::SyncStateWithRendererFromOtherList(const Ref<NRenderer>& renderer) {
    // Items are matched by index alone, so both lists have to hold them in the same order.
    SetRendererState(renderer->Index(), renderer->CurrentUIState());
}

void NBaseList::SetRendererState(int index, UIState state) {
    if (const Ref<NRenderer> renderer = GetRendererForIndex(index))
        renderer->SetCurrentUIState(state);
}

// --- Selection ---

void NBaseList::SetSelectedIndex(int value) {
    // Selecting the same index again sends no event.
    if (value == selectedIndex || !dataProvider)
        return;
    // Has to be built before Deselect, which resets selectedIndex to -1: going from 2 to 5, the
    // old index would be lost.
    SelectionChangedEventArgs args(Ref<IEventDispatcher>(this), selectedIndex, value);
    Deselect();
    selectedIndex = value;
    Select();
    // Comes last, so that listeners already find the new selection in place.
    Dispatch(SelectionChanged, args);
}

Value NBaseList::SelectedItem() const {
    return selectedIndex < 0 || selectedIndex >= Count() ? Value() : (*dataProvider)[std::size_t(selectedIndex)];
}

void NBaseList::SetSelectedItem(const Value& value) {
    if (!dataProvider) {
        SetSelectedIndex(-1);
        return;
    }
    // Of several equal items the first is selected; an item that isn't there clears the selection.
    const auto found = std::find(dataProvider->begin(), dataProvider->end(), value);
    SetSelectedIndex(found == dataProvider->end() ? -1 : int(found - dataProvider->begin()));
}

void NBaseList::Select() {
    // Without a renderer for the item, only the index records the selection.
    if (const Ref<NRenderer> renderer = GetRendererForIndex(selectedIndex))
        renderer->Select();
}

void NBaseList::Deselect() {
    // Looked up before the index is reset, as it couldn't be found afterwards.
    const Ref<NRenderer> renderer = GetRendererForIndex(selectedIndex);
    selectedIndex = -1;
    if (renderer)
        renderer->Deselect();
}

// --- The finger ---

Ref<NRenderer> NBaseList::RendererOf(const EventArgs& args) const {
    // Renderers of other lists are passed over, so a click inside a list nested in an item still
    // finds the item of this one.
    return args.GetFirstInPropagationChain<NRenderer>(
        [this](NRenderer& renderer) { return renderer.List() == Ref<const NBaseList>(this); });
}

void NBaseList::OnClicked(EventArgs& args) {
    const Ref<NRenderer> renderer = RendererOf(args);
    if (!renderer)
        return;
    // With deselectOnDoubleSelect, pressing and clicking the selected item 3 ends with -1, while
    // any other item gets selected as usual.
    if (!useManualSelection)
        SetSelectedIndex(deselectOnDoubleSelect && doubleSelectInProgress ? -1 : renderer->Index());
    const auto* const click = dynamic_cast<ClickArgs*>(&args);
    ItemRendererClickedEventArgs clicked(Ref<IEventDispatcher>(renderer), renderer->Index(), this, click && click->LongClick);
    Dispatch(ItemRendererClicked, clicked);
}

void NBaseList::OnHold(EventArgs& args) {
    const Ref<NRenderer> renderer = changeSelectionOnHold ? RendererOf(args) : nullptr;
    if (!renderer)
        return;
    if (!useManualSelection)
        SetSelectedIndex(renderer->Index());
    // Carries the original target of the hold, where the other item events carry the renderer.
    ItemRendererEventArgs held(args.OriginalTarget(), renderer->Index(), this);
    Dispatch(ItemRendererHold, held);
}

void NBaseList::OnPressed(EventArgs& args) {
    const auto* const press = dynamic_cast<PressArgs*>(&args);
    const Ref<NRenderer> renderer = press && press->IsDown ? RendererOf(args) : nullptr;
    if (!renderer)
        return;
    ItemRendererEventArgs pressed(Ref<IEventDispatcher>(renderer), renderer->Index(), this);
    Dispatch(ItemRendererPressed, pressed);
    // Noted at the press, not at the click: a hold in between may select the item, and the click
    // that ends it must not take that for a second selection.
    doubleSelectInProgress = selectedIndex == renderer->Index();
}

void NBaseList::OnHovered(EventArgs& args) {
    const auto* const hover = dynamic_cast<HoverArgs*>(&args);
    // Only entering an item counts; leaving it sends nothing.
    const Ref<NRenderer> renderer = hover && hover->IsOver ? RendererOf(args) : nullptr;
    if (!renderer)
        return;
    ItemRendererEventArgs hovered(Ref<IEventDispatcher>(renderer), renderer->Index(), this);
    Dispatch(ItemRendererHovered, hovered);
}
