#pragma once

#include "ui/components/NRendererOf.h"
#include "ui/lists/NList.h"

class NScrollableList;

struct ListDotItem {
    bool IsOpen = false;
    bool IsHere = false;

    REFLECT(ListDotItem, IsOpen, IsHere);
};

class ListDot final : public NRendererOf<ListDotItem> {
protected:
    void DataChanged(const ListDotItem* item) override;

private:
    Ref<NComponent> here;
    Ref<NComponent> elsewhere;

    REFLECTED(ListDot);
};

// A dot for each item of a list that turns sideways: that of the item in the middle is large and golden.
class ListDots final : public NList {
public:
    // Once the list has its items. Dots beyond the open ones are dim.
    void Show(int open);

protected:
    void OnStart() override;

private:
    void Follow();

    Ref<NScrollableList> list;

    REFLECTED(ListDots);
};
