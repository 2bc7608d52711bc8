/*
 * Keeps a row of dots in step with another list: Show makes one dot for each of its items, and
 * Follow marks the dot of the item nearest to the middle whenever the content moves.
 */
#include "ui/lists/ListDots.h"

#include "ui/lists/NScrollableList.h"
#include "ui/render/images/UISprite.h"
#include "ui/scrolling/NDraggableContentHolder.h"

DESCRIBE(ListDots) { type.Base<NList>().PrivateField("list", &ListDots::list); }
DESCRIBE(ListDot) { type.Base<NRendererOf<ListDotItem>>() PRIVATE_FIELDS(ListDot, here, elsewhere); }

void ListDots::OnStart() {
    NList::OnStart();
    if (list)
        SafeSubscribe(list->MainPanel(), NDraggableContentHolder::OnDraggableContentMoved, Bind<&ListDots::Follow>(this));
}

void ListDots::Show(int open) {
    std::vector<ListDotItem> items(std::size_t(list->Count()));
    // An open count beyond the end of the list just opens every dot.
    for (int i = 0; i < open && i < list->Count(); ++i)
        items[std::size_t(i)].IsOpen = true;
    SetDataProvider(items);
    // New items start with no dot marked, so the present one has to be found at once.
    Follow();
}

void ListDots::Follow() {
    const float middle = (list->PositionOfClippingStart() + list->PositionOfClippingEnd()) / 2;
    const auto distance = [&](int i) {
        return std::abs(list->RendererPrimaryPosition(i) + list->RendererPrimarySize(i) / 2 - middle);
    };
    int nearest = 0;
    // Compares the middles of the items; on a tie the earlier one stays.
    for (int i = 1; i < list->Count(); ++i)
        if (distance(i) < distance(nearest))
            nearest = i;
    // This runs on every movement, so only dots whose mark changes get new data.
    for (int i = 0; i < Count(); ++i)
        if (ListDotItem item = (*DataProvider())[std::size_t(i)].As<ListDotItem>(); item.IsHere != (i == nearest)) {
            item.IsHere = i == nearest;
            UpdateData(i, Value::Of(item));
        }
}

void ListDot::DataChanged(const ListDotItem* item) {
    if (!item)
        return;
    here->SetVisible(item->IsHere);
    elsewhere->SetVisible(!item->IsHere);
    elsewhere->Sprite()->SetColor(item->IsOpen ? Color::White : Color(0.353f, 0.486f, 0.796f));
}
