#include "ui/controls/NStrikethroughLabel.h"

DESCRIBE(NStrikethroughLabel) {
    type.Base<NLabel>()
        PRIVATE_FIELDS(NStrikethroughLabel, strikethroughComponent, lineHorizontalOffset, lineVerticalOffset);
}

void NStrikethroughLabel::OnStart() {
    NLabel::OnStart();
    UpdateStrikethrough();
}

void NStrikethroughLabel::UpdateStrikethrough() {
    if (!strikethroughComponent)
        return;
    // The line may lie beside the label or in it.
    const bool isBeside = strikethroughComponent->Parent() != Ref<NGroup>(this);
    strikethroughComponent->MoveTo(
        (isBeside ? X() : 0) - lineHorizontalOffset,
        (isBeside ? Y() : 0) + (Height() - strikethroughComponent->Height()) * 0.5f - lineVerticalOffset);
    strikethroughComponent->SetWidth(Width() + 2 * lineHorizontalOffset.ActualValue());
}

void NStrikethroughLabel::OnMove() {
    NLabel::OnMove();
    UpdateStrikethrough();
}

void NStrikethroughLabel::SizeChanged() {
    NLabel::SizeChanged();
    UpdateStrikethrough();
}

void NStrikethroughLabel::SetGlobalVisible(bool value) {
    NLabel::SetGlobalVisible(value);
    if (strikethroughComponent)
        strikethroughComponent->SetVisible(value);
}
