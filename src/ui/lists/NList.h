#pragma once

#include "ui/lists/NBaseList.h"

// A renderer for each item, placed by the list's own layout. For short lists.
class NList : public NBaseList {
public:
    Ref<NRenderer> GetRendererForIndex(int index) const override;
    const std::vector<Ref<NRenderer>>& AllRenderersIncludingDisabled() const { return allRenderers; }

protected:
    void OnStart() override;
    void OnDataProviderChanged() override;

private:
    void SetupRenderersCount();

    std::vector<Ref<NRenderer>> allRenderers; // those that are left over wait for more items

    REFLECTED(NList);
};

// The renderers of its template, filled with the items.
class NFixedList : public NBaseList {
public:
    Ref<NRenderer> GetRendererForIndex(int index) const override;

protected:
    void OnStart() override;
    void OnDataProviderChanged() override { UpdateRenderers(); }

private:
    std::vector<Ref<NRenderer>> allRenderers;

    REFLECTED(NFixedList);
};
