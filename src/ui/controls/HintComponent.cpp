/*
 * Describes both halves for reflection under names that begin with capitals.
 */
#include "ui/controls/HintComponent.h"

DESCRIBE(HintComponent) {
    type.Base<NGroup>()
        .PrivateField("FirstHalf", &HintComponent::firstHalf)
        .PrivateField("SecondHalf", &HintComponent::secondHalf);
}
