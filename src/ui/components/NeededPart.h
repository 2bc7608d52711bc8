#pragma once

#include "ui/components/NComponent.h"

#include <string_view>

[[noreturn]] void ThrowMissingPart(std::string_view field, const NComponent& control);

// For what a control's template has to bring. When it is missing, the log names both.
template <class T>
const Ref<T>& NeededPart(const Ref<T>& part, std::string_view field, const NComponent& control) {
    if (!part)
        ThrowMissingPart(field, control);
    return part;
}
