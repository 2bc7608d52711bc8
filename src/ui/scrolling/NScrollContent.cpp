#include "ui/scrolling/NScrollContent.h"

#include "ui/layout/AutofitUtil.h"
#include "ui/scrolling/NDraggableContentHolder.h"

DESCRIBE(NScrollContent) {
    type.Base<NGroup>();
}

void NScrollContent::SizeChanged() {
    NGroup::SizeChanged();
    if (std::exchange(isFitting, true))
        return;
    AutofitUtil::FitToVerticalLayout(Ref<NGroup>(this));
    isFitting = false;
    if (const Ref<NDraggableContentHolder> holder = Parent().As<NDraggableContentHolder>(); holder && holder->ContentGroup())
        holder->ContentChanged(true);
}
