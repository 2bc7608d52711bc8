#pragma once

#include "ui/components/NRenderer.h"

// Base of renderers whose items are all a T: a Ptr to shared data, a record, a text. They see a T or nothing.
template <class T>
class NRendererOf : public NRenderer {
public:
    // Nullptr without an item. Throws when it is something else.
    const T* Item() const { return Cast(Data()); }

protected:
    // Shows the item.
    virtual void DataChanged(const T* item) = 0;
    virtual void BeforeDataChanged([[maybe_unused]] const T* oldItem, [[maybe_unused]] const T* newItem) {}

    void DataChanged() final { DataChanged(Item()); }
    void BeforeDataChanged(const Value& oldItem, const Value& newItem) final {
        BeforeDataChanged(Cast(oldItem), Cast(newItem));
    }

private:
    static const T* Cast(const Value& item) { return item.IsNone() ? nullptr : &item.As<T>(); }

public:
    static void DescribeOwnType(TypeBuilder<NRendererOf>& type) { type.template Base<NRenderer>(); }
};
