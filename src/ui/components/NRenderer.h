#pragma once

#include "core/common/Refreshable.h"
#include "ui/components/NGroup.h"

class NBaseList;

// Shows one item of a list. See NRendererOf for one that knows what its items are.
class NRenderer : public NGroup, public Kavrin::Util::BaseLib::Refreshable {
public:
    const Ref<NBaseList>& List() const { return list; }
    void SetList(const Ref<NBaseList>& value) { list = value; }
    // Of its item; -1 while it shows none.
    int Index() const { return index; }
    void SetIndex(int value) { index = value; }
    bool IsFirst() const { return index == 0; }
    bool IsLast() const;
    virtual bool IsSelected() const;

    const Value& Data() const { return data; }
    // Runs both hooks, also with the item that it has. What they throw is reported and stays here.
    void SetData(Value value);
    template <class T>
        requires(!std::is_same_v<T, Value>)
    void SetData(T item) {
        SetData(Value::Of(std::move(item)));
    }

    // Shows its item again.
    void Refresh() override { DataChanged(); }

    // What the list tells it.
    virtual void Select() {}
    virtual void Deselect() {}
    virtual void Highlight() {}
    virtual void Unhighlight() {}

protected:
    virtual void BeforeDataChanged([[maybe_unused]] const Value& oldItem, [[maybe_unused]] const Value& newItem) {}
    virtual void DataChanged() {}

private:
    void ForgetPress();
    void ReportException(const char* hook, const Value& item) const;

    int index = 0;
    Value data;
    Ref<NBaseList> list;

    REFLECTED(NRenderer);
};
