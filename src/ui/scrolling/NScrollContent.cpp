/*
 * Fits the group's height to its rows whenever its size changes, then lets the holder around it
 * adjust.
 */
#include "ui/scrolling/NScrollContent.h"

#include "platform/base/Temporarily.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/scrolling/NDraggableContentHolder.h"

DESCRIBE(NScrollContent) {
    type.Base<NGroup>();
}

void NScrollContent::SizeChanged() {
    NGroup::SizeChanged();
    if (isFitting)
        return;
    {
        // Fitting can change this group's size and lead back into SizeChanged. The flag ends that
        // inner call early, and the holder hears of the change once, after the fit.
        const Temporarily fitting(isFitting, true);
        AutofitUtil::FitToVerticalLayout(Ref<NGroup>(this));
    }
    if (const Ref<NDraggableContentHolder> holder = Parent().As<NDraggableContentHolder>(); holder && holder->ContentGroup())
        holder->ContentChanged(true);
}
